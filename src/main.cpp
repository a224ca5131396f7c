#include "finance/database.h"
#include "finance/w_login.h"
#include "runtime/application.h"
#include "runtime/sqlca.h"

int main(int argc, char **argv)
{
    Application application(argc, argv);
    if (!connectDatabase())
        return EXIT_FAILURE;
    openWindow<w_login>();
    const int status = application.exec(); // until the last window has closed
    SQLCA.disconnect();
    return status;
}

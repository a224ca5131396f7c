#include "finance/database.h"
#include "finance/w_login.h"
#include "runtime/application.h"
#include "runtime/sqlca.h"
#include <QTimer>

int main(int argc, char **argv)
{
    Application application(argc, argv);
    if (!connectDatabase())
        return EXIT_FAILURE;
    // The login opens inside exec(), where errors are shown to the operator.
    QTimer::singleShot(0, &application, [] { openWindow<w_login>(); });
    const int status = application.exec(); // returns when the last window has closed
    SQLCA.disconnect();
    return status;
}

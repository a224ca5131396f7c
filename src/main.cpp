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
    QTimer::singleShot(0, &application, [] { openWindow<w_login>(); }); // in there, an error is told
    const int status = application.exec();                              // until the last window has closed
    SQLCA.disconnect();
    return status;
}

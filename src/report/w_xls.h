#pragma once
#include "report/reportwindow.h"

/** The directory of customers and suppliers, for use in other programs. */
class w_xls : public ReportWindow
{
    Q_OBJECT
public:
    w_xls();
};

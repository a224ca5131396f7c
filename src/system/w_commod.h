#pragma once
#include "system/cataloguewindow.h"

/** The product catalogue. Products come from their editor; what isn't their name can also be changed here. */
class w_commod : public CatalogueWindow
{
    Q_OBJECT
public:
    w_commod();

protected:
    void write() override;

private:
    void cleanUp();
};

#include "system/rightsboxes.h"
#include <QCheckBox>
#include <QGroupBox>
#include <QHBoxLayout>

using namespace Qt::StringLiterals;

RightsBoxes::RightsBoxes(QWidget *parent) : QWidget(parent)
{
    auto *groups = new QHBoxLayout(this);
    groups->setContentsMargins({});
    for (const auto &[name, caption] : {std::pair("gb_1"_L1, u"日常业务"_s), std::pair("gb_2"_L1, u"查询和报表"_s),
                                        std::pair("gb_3"_L1, u"系统设置"_s)}) {
        auto *group = new QGroupBox(caption);
        group->setObjectName(name);
        groups->addWidget(group);
        auto *grid = new QGridLayout(group);
        for (size_t i = 0; i < rights.size(); ++i) {
            if (rights[i].groupBox != name)
                continue;
            boxes[i] = new QCheckBox(rights[i].caption);
            boxes[i]->setObjectName(QLatin1StringView(rights[i].checkBox));
            const int place = grid->count();
            grid->addWidget(boxes[i], place % 7, place / 7);
        }
    }
}

void RightsBoxes::tick(const str_login &granted)
{
    for (size_t i = 0; i < rights.size(); ++i)
        boxes[i]->setChecked(granted.*rights[i].member == u"Y");
}

str_login RightsBoxes::ticked() const
{
    str_login granted;
    for (size_t i = 0; i < rights.size(); ++i)
        granted.*rights[i].member = boxes[i]->isChecked() ? u"Y"_s : u"N"_s;
    return granted;
}

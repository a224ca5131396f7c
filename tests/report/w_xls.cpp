#include "report/w_xls.h"
#include "support/fixture.h"
#include <QFileDialog>
#include <QLineEdit>
#include <QPushButton>

struct ExportWindowTest : ProgramTest {
};

TEST_F(ExportWindowTest, WritesItsListWhereTheOperatorWants)
{
    auto *window = openWindow<w_xls>();
    auto *cb_1 = control<QPushButton>(window, "cb_1");
    whenShown<QFileDialog>([](QFileDialog *dialog) { dialog->reject(); });
    cb_1->click();
    EXPECT_EQ(takeTexts(), QStringList());

    whenShown<QFileDialog>([this](QFileDialog *dialog) {
        control<QLineEdit>(dialog, "fileNameEdit")->setText(folder + u"/通讯录12.23"_s);
        static_cast<QDialog *>(dialog)->accept();
    });
    cb_1->click();
    const QString file = folder + u"/通讯录12.23.XLS"_s;
    EXPECT_EQ(takeTexts(), QStringList{u"报表已成功导出!文件路径为："_s + file});
    EXPECT_TRUE(QFile::exists(file));
}

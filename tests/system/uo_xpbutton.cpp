#include "system/uo_xpbutton.h"
#include "support/fixture.h"
#include <QTemporaryDir>

static QColor faceOf(uo_xpbutton &button) { return button.grab().toImage().pixelColor(12, 8); }

static QColor inSkin(const QString &name, int face, int faceWidth)
{
    return QImage(u":/skins/%1.svg"_s.arg(name)).pixelColor(face * faceWidth + faceWidth / 2, 8);
}

TEST(DrawnButton, ShowsTheFaceOfItsState)
{
    uo_xpbutton button(u"保存"_s);
    QObject::connect(&button, &uo_xpbutton::ue_init, [&button] { button.ii_theme = 5; });
    button.resize(120, 40);
    EXPECT_EQ(faceOf(button), inSkin(u"xp_button"_s, 0, 40));
    button.setDefault(true);
    EXPECT_EQ(faceOf(button), inSkin(u"xp_button"_s, 4, 40));
    button.setDown(true);
    EXPECT_EQ(faceOf(button), inSkin(u"xp_button"_s, 1, 40));
    button.setEnabled(false);
    EXPECT_EQ(faceOf(button), inSkin(u"xp_button"_s, 2, 40));
    button.setEnabled(true);
    button.setDown(false);

    const QColor plain = button.palette().color(QPalette::Window);
    button.ii_theme = 11;
    button.ue_refresh();
    EXPECT_EQ(faceOf(button), plain);
    button.of_set_checked(true);
    EXPECT_EQ(faceOf(button), inSkin(u"xp_toolbar"_s, 2, 39));
    button.ii_theme = 12; // there is no such theme
    button.ue_refresh();
    EXPECT_EQ(faceOf(button), plain);
}

TEST(DrawnButton, ShowsAPictureWithoutItsFirstColour)
{
    const QTemporaryDir folder;
    QImage picture(16, 16, QImage::Format_RGB32);
    picture.fill(Qt::red);
    picture.setPixelColor(0, 0, Qt::green);
    picture.setPixelColor(0, 1, Qt::green);
    uo_xpbutton button;
    button.resize(75, 24);
    button.is_picture = folder.filePath(u"new!.BMP"_s);
    ASSERT_TRUE(picture.save(button.is_picture));
    const QImage shown = button.grab().toImage();
    EXPECT_EQ(shown.pixelColor(29, 5), shown.pixelColor(29, 4));
    EXPECT_EQ(shown.pixelColor(29, 6), shown.pixelColor(29, 4));
    EXPECT_EQ(shown.pixelColor(30, 5), QColor(Qt::red));
}

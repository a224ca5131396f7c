#pragma once
#include <QPushButton>

/**
 * A push button that is drawn from a skin. Its window sets the members before the button is shown, or when the button
 * emits ue_init(), and calls ue_refresh() after a later change.
 */
class uo_xpbutton : public QPushButton
{
    Q_OBJECT
public:
    using QPushButton::QPushButton;

    int ii_theme = 9;           // the index in the table `skins` of uo_xpbutton.cpp; 9: no skin
    int ii_tip_style = 0;       // 1 or 2: shows the tool tip
    bool ib_focus_rect = false; // whether a rectangle marks the keyboard focus; with theme 1 always
    QString is_picture;         // a picture's file, or one of the program's icons: "save!"
    int ii_picture_size = 16;

    void of_set_checked(bool checked); // only theme 11 has a face for checked buttons
    void ue_refresh();

signals:
    void ue_init();

protected:
    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *) override;

private:
    bool isHot() const { return isEnabled() && underMouse(); }
    int face() const; // index of the face to draw; -1: none, the button is flat
    void drawFace(QPainter &painter) const;

    QPixmap skin, picture;
    bool ib_checked = false;
};

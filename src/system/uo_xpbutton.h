#pragma once
#include <QPushButton>

/**
 * A push button that is drawn from a skin. Its window sets the members before the button is shown, or when ue_init()
 * asks for them; after a later change it calls ue_refresh().
 */
class uo_xpbutton : public QPushButton
{
    Q_OBJECT
public:
    using QPushButton::QPushButton;

    int ii_theme = 9;           // 0 to 11, see the table of skins; 9: none
    int ii_tip_style = 0;       // the tool tip shows with 1 and 2
    bool ib_focus_rect = false; // also marks the keyboard focus
    QString is_picture;         // a picture's file, or "save!" for one of the program's own
    int ii_picture_size = 16;

    void of_set_checked(bool checked); // a button of theme 11 stays down
    void ue_refresh();

signals:
    void ue_init();

protected:
    bool event(QEvent *event) override;
    void paintEvent(QPaintEvent *) override;

private:
    bool isHot() const { return isEnabled() && underMouse(); }
    int face() const; // its place in the skin; -1: a flat one
    void drawFace(QPainter &painter) const;

    QPixmap skin, picture;
    bool ib_checked = false;
};

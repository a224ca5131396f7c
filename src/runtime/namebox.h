#pragma once
#include <QComboBox>

class QInputMethodQueryEvent;
class QListView;

/** Returns the texts in the order in which people look them up: Chinese ones by their pinyin. */
QStringList inNameOrder(const QStringList &texts);

/**
 * A field for a name, with a drop-down list of the known names, of which there may be thousands. While the operator
 * types, the list shows the names that contain the typed text. He may also type a name that isn't in the list.
 */
class NameBox : public QComboBox
{
    Q_OBJECT
public:
    explicit NameBox(QWidget *parent = nullptr);
    ~NameBox() override;
    // Both functions replace the offered names and keep the text of the field.
    void offer(const QStringList &names);
    void offer(QAbstractItemModel *names, int column); // in the order of the model

    void showPopup() override; // lists all names; further typing still goes into the field

protected:
    bool eventFilter(QObject *list, QEvent *event) override;
    void inputMethodEvent(QInputMethodEvent *) override;
    void keyPressEvent(QKeyEvent *) override;
    void wheelEvent(QWheelEvent *) override;

private:
    void placeCursor(QInputMethodQueryEvent &query) const;
    void passOn(const QMouseEvent &click);
    void fitList();
    QListView *list;
};

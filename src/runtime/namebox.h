#pragma once
#include <QComboBox>

class QInputMethodQueryEvent;
class QListView;

/** The texts as people look them up: Chinese by its pinyin. */
QStringList inNameOrder(const QStringList &texts);

/**
 * A field for a name. It offers the known ones, even thousands; while the operator types, those that hold what he has
 * typed. Any other text is taken as it stands.
 */
class NameBox : public QComboBox
{
    Q_OBJECT
public:
    explicit NameBox(QWidget *parent = nullptr);
    ~NameBox() override;
    // In place of the names before; the field keeps its text.
    void offer(const QStringList &names);
    void offer(QAbstractItemModel *names, int column); // as they are ordered there

    void showPopup() override; // all names. Typing goes on in the field, and narrows them

protected:
    bool eventFilter(QObject *list, QEvent *event) override;
    void inputMethodEvent(QInputMethodEvent *) override;
    void keyPressEvent(QKeyEvent *) override;
    void wheelEvent(QWheelEvent *) override;

private:
    void placeCursor(QInputMethodQueryEvent &query) const;
    QListView *list;
};

#pragma once
#include <QComboBox>
#include <QWheelEvent>

namespace KestGUIToolkit {

class CComboBox : public QComboBox { // a text that is too long ends in an ellipsis, the list has all of it
    Q_OBJECT

public:
    explicit CComboBox(QWidget* parent = nullptr);
    void AddItem(const QString& text, const QString& toolTip, const QVariant& data);
    void showPopup() override;

protected:
    void paintEvent(QPaintEvent* event) override;
    void wheelEvent(QWheelEvent* event) override { event->ignore(); } // whoever scrolls past chooses nothing
    bool eventFilter(QObject* list, QEvent* event) override;
};

} // namespace KestGUIToolkit

#pragma once
#include <QComboBox>

namespace KestGUIToolkit {

class CComboBox : public QComboBox { // a text that is too long ends in an ellipsis, the list has all of it
    Q_OBJECT

public:
    explicit CComboBox(QWidget* parent = nullptr);
    void AddItem(const QString& text, const QString& toolTip, const QVariant& data);
    void showPopup() override;

protected:
    void paintEvent(QPaintEvent* event) override;
    bool eventFilter(QObject* list, QEvent* event) override;
};

} // namespace KestGUIToolkit

#pragma once
#include <QLabel>

namespace KestGUIToolkit {

class CLabel : public QLabel { // plain text; a line that is too long ends in an ellipsis, the tool tip has all of it
    Q_OBJECT

public:
    explicit CLabel(QWidget* parent = nullptr);
    QSize minimumSizeHint() const override;

protected:
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    QString ShownText() const;
};

} // namespace KestGUIToolkit

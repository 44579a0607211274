// What stands in the place of a strip without cards.
#pragma once
#include <QWidget>

class QLabel;

namespace quorvex {

class NoDataPanel : public QWidget {
protected:
    explicit NoDataPanel(QWidget* parent);
    void ShowText(QLabel* label, const QString& text);
    void resizeEvent(QResizeEvent* event) override;

private:
    QLabel* m_corner; // lies in the lower right corner
};

class CNoDataColPanel : public NoDataPanel {
    Q_OBJECT

public:
    explicit CNoDataColPanel(QWidget* parent);
};

class CNoDataRowPanel : public NoDataPanel {
    Q_OBJECT

public:
    explicit CNoDataRowPanel(QWidget* parent);
};

} // namespace quorvex

// What stands in the place of a strip without cards.
#pragma once
#include <QWidget>

class QLabel;

namespace quorvex {

class NoDataPanel : public QWidget {
protected:
    NoDataPanel(QWidget* parent, const QString& text);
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

#pragma once
#include <QLayout>

namespace KestGUIToolkit {

class QFlowLayout : public QLayout { // rows from left to right, as many as the width needs; hidden widgets take no room
    Q_OBJECT

public:
    QFlowLayout(QWidget* parent, int margin, int horizontalSpacing, int verticalSpacing); // margin -1: the style's
    ~QFlowLayout() override;

    void addItem(QLayoutItem* item) override { m_items.append(item); }
    int count() const override { return m_items.size(); }
    QLayoutItem* itemAt(int index) const override { return m_items.value(index); }
    QLayoutItem* takeAt(int index) override;
    Qt::Orientations expandingDirections() const override { return {}; }
    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int width) const override { return Arrange({0, 0, width, 0}, false); }
    QSize minimumSize() const override; // the largest widget's
    QSize sizeHint() const override { return minimumSize(); }
    void setGeometry(const QRect& rect) override;

private:
    int Arrange(const QRect& rect, bool move) const; // the height that is needed

    QList<QLayoutItem*> m_items;
    const int m_horizontalSpacing, m_verticalSpacing;
};

} // namespace KestGUIToolkit

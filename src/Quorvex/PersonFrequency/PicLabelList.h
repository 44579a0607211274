// Base of the grids of persons and of their captures: one page of them, in rows of five. A click chooses one, and so do
// the arrow keys, for which the window turns the pages.
#pragma once
#include "Quorvex/Pictures/DevicePictures.h"
#include <QColor>
#include <QVector>
#include <QWidget>

namespace quorvex {

class PicLabelList : public QWidget {
    Q_OBJECT
    Q_PROPERTY(QColor m_colorBoxSel MEMBER m_colorBoxSel) // of the frames around what is selected

public:
    explicit PicLabelList(QWidget* parent);
    void SetPicture(int position, const DevicePictures::Picture& picture);
    void SelectLabel(int position);           // none, if there is no such one
    int FindStep(const QKeyEvent& key) const; // on which it leads; 0: it is another key
    void ShowText(const QString& text);       // instead of them

signals:
    void SignalPicLabelClicked(int position);

protected:
    void SetLabels(const QList<QWidget*>& labels); // instead of those that it has; each with a CPictureWidget
    int FindLabel(QPoint place) const;             // -1 when there is none
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent*) override {} // the first click counts

    QList<QWidget*> m_labels;
    QVector<bool> m_selected;

private:
    static constexpr int columns = 5;
    QColor m_colorBoxSel = Qt::yellow;
};

} // namespace quorvex

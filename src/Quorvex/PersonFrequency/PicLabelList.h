// Base of the grids of persons and of their captures: one page of them, in rows of five. A click chooses one, and so do
// the arrow keys, for which the window turns the pages.
#pragma once
#include "Quorvex/Pictures/DevicePictures.h"
#include <QColor>
#include <QVector>
#include <QWidget>

class QCheckBox;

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
    void SetPicTips(const QStringList& tips);

    // Several of them; an Lsh is a position.
    void SelectAll();
    void SetLabelSelected(int position, bool isSelected);
    QVector<int> GetSelectedLshs() const;
    void SetCheckBoxVisible(bool isVisible);
    void SetCheckStateByLsh(int position, bool isChecked);
    void SetAllCheckState(bool isChecked);
    QVector<int> GetChckLshs() const;

signals:
    void SignalPicLabelClickedWithLsh(int position);
    void SignalLabelDbClicked(int position);
    void SignalPicSelectChanged(); // by the user
    void SignalPicCheckStateChanged();

protected:
    // Instead of those that it has, of which some may stay; each with a CPictureWidget.
    void SetLabels(const QList<QWidget*>& labels);
    int FindLabel(QPoint place) const; // -1 when there is none
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override; // its first click has chosen one already

    QList<QWidget*> m_labels;
    QVector<bool> m_selected;

private:
    QCheckBox* BoxOf(QWidget* label) const; // hidden until somebody wants to see it

    static constexpr int columns = 5;
    QColor m_colorBoxSel = Qt::yellow;
};

} // namespace quorvex

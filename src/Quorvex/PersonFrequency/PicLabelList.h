// Base of the grids of persons and of their captures. A click chooses one, and so do the arrow keys. Our windows turn
// the pages themselves, and give the grid only one, in rows of five.
#pragma once
#include "Quorvex/Pictures/DevicePictures.h"
#include "Quorvex/Public/TargetPageController.h"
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

    // Whoever gives it more has pages. Positions count through all of them.
    void SetItemSize(QSize size); // a page has as many as there is room for
    void SetSpacing(int pixels);
    void OnShowPage(uint page); // the pages count from 1

    // Several of them; an Lsh is a position.
    void SelectAll();
    void SetLabelSelected(int position, bool isSelected);
    QVector<int> GetSelectedLshs() const;
    void SetCheckBoxVisible(bool isVisible);
    void SetCheckStateByLsh(int position, bool isChecked);
    void SetAllCheckState(bool isChecked);
    QVector<int> GetChckLshs() const;

signals:
    void SignalSetPageInfo(uint pages, uint page); // how many there are, and which one is shown; 0 when it is empty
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
    void resizeEvent(QResizeEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override; // its first click has chosen one already

    QList<QWidget*> m_labels;
    QVector<bool> m_selected; // only on the page that is shown
    Page m_shown{0, 0};
    QColor m_colorBoxSel = Qt::yellow;

private:
    QCheckBox* BoxOf(QWidget* label) const; // hidden until somebody wants to see it
    QSize FindGrid() const;                 // columns and rows of a page
    int CountPages() const { return quorvex::CountPages(m_labels.size(), m_grid.width() * m_grid.height()); }
    void CutPages();
    void ShowPage();

    QSize m_itemSize, m_grid;
    int m_page = 1;
};

} // namespace quorvex

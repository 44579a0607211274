// The captures of a person: each with its camera, its time, and the way into a face library. The user selects several
// with Ctrl or by dragging; the first of them counts.
#pragma once
#include "Quorvex/PersonFrequency/PicLabelList.h"
#include <QRubberBand>

namespace quorvex {

struct PicTexts {
    QString camera, time;
};

class CHFPDPicLabelList : public PicLabelList {
    Q_OBJECT

public:
    using PicLabelList::PicLabelList;
    void AddPictures(const std::vector<PicTexts>& pictures); // a new page; the pictures themselves follow
    // For grids of a host's own: our windows know captures by their place. Before the one there, or behind the last.
    void InsertPicture(int position, const PicTexts& texts);
    void RemovePicture(int position) { RemovePictures({position}); }
    void RemovePictures(const QVector<int>& positions);
    void SetPicTexts(int position, const PicTexts& texts);
    void SetNoAddButton(bool isMissing) { m_hasNoAddButton = isMissing; } // of those that follow

signals:
    void SignalHFPDAddFDLibClicked(int position);

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;

private:
    QWidget* MakeLabel(const PicTexts& texts);
    void Show(const QList<QWidget*>& labels);

    QVector<bool> m_before; // selected before the mouse was pressed
    QPoint m_press;
    int m_pressed = -1;                                  // the label that the drag began on
    QRubberBand m_dragged{QRubberBand::Rectangle, this}; // seen where there are no buttons
    bool m_hasNoAddButton = false;
};

} // namespace quorvex

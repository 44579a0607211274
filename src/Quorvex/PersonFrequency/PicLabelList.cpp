#include "Quorvex/PersonFrequency/PicLabelList.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/Pictures/PictureWidget.h"
#include <QCheckBox>
#include <QGridLayout>
#include <QKeyEvent>
#include <QPainter>
#include <algorithm>

namespace quorvex {

PicLabelList::PicLabelList(QWidget* parent) : QWidget(parent)
{
    setFocusPolicy(Qt::StrongFocus);
    auto* places = new QGridLayout(this);
    places->setContentsMargins(2, 2, 2, 2); // for the frame of a selected one
    places->setSpacing(6);
    m_grid = FindGrid();
}

void PicLabelList::SetLabels(const QList<QWidget*>& labels)
{
    QVector<bool> selected;
    bool isNew = true;
    for (int i = 0; i < labels.size(); ++i) {
        const int before = m_labels.indexOf(labels[i]);
        selected += m_selected.value(before);
        if (before >= 0) {
            isNew = false;
            continue;
        }
        labels[i]->setCursor(Qt::PointingHandCursor);
        SizeRoom(labels[i]);
    }
    for (QWidget* label : m_labels)
        if (!labels.contains(label)) delete label;
    m_labels = labels;
    m_selected = selected;
    if (isNew) m_page = 1;
    setAccessibleDescription({});
    CutPages();
}

QSize PicLabelList::FindGrid() const
{
    if (m_itemSize.isEmpty()) return {5, s_pageSize / 5};
    const int gap = layout()->spacing();
    const QSize room = rect().marginsRemoved(layout()->contentsMargins()).size() + QSize(gap, gap);
    return {qMax(1, room.width() / (m_itemSize.width() + gap)), qMax(1, room.height() / (m_itemSize.height() + gap))};
}

void PicLabelList::CutPages()
{
    m_grid = FindGrid();
    const int pages = CountPages();
    m_page = qBound(1, m_page, qMax(1, pages));
    ShowPage();
    emit SignalSetPageInfo(uint(pages), pages ? uint(m_page) : 0);
}

void PicLabelList::ShowPage()
{
    auto* places = static_cast<QGridLayout*>(layout());
    const int columns = m_grid.width(), rows = m_grid.height();
    m_shown = CutPage(m_page, m_labels.size(), columns * rows);
    for (int i = 0; i < m_labels.size(); ++i) {
        QWidget* label = m_labels[i];
        const int place = i - m_shown.first;
        const bool isShown = place >= 0 && i < m_shown.end;
        if (isShown) places->addWidget(label, place / columns, place % columns);
        else places->removeWidget(label);
        if (!isShown || label->testAttribute(Qt::WA_WState_ExplicitShowHide)) label->setVisible(isShown); // else later
        if (!m_itemSize.isEmpty()) label->setMaximumSize(m_itemSize);
        m_selected[i] = m_selected[i] && isShown;
    }
    // All places have their room, also where the page ends before.
    const int height = m_labels.isEmpty() || !m_itemSize.isEmpty() ? 0 : m_labels[0]->sizeHint().height();
    for (int i = 0; i < qMax(places->columnCount(), columns); ++i) places->setColumnStretch(i, i < columns);
    for (int i = 0; i < qMax(places->rowCount(), rows); ++i) {
        places->setRowStretch(i, i < rows);
        places->setRowMinimumHeight(i, i < rows ? height : 0);
    }
    update();
}

void PicLabelList::SetItemSize(QSize size)
{
    m_itemSize = size;
    CutPages();
}

void PicLabelList::SetSpacing(int pixels)
{
    layout()->setSpacing(pixels);
    CutPages();
}

void PicLabelList::OnShowPage(uint page)
{
    if (page < 1 || page > uint(CountPages())) return;
    m_page = int(page);
    ShowPage();
}

void PicLabelList::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    if (FindGrid() != m_grid) CutPages();
}

void PicLabelList::SetPicture(int position, const DevicePictures::Picture& picture)
{
    if (const QWidget* label = m_labels.value(position))
        label->findChild<CPictureWidget*>()->ShowPictureByBuffer(picture);
}

void PicLabelList::SelectLabel(int position)
{
    for (int i = 0; i < m_selected.size(); ++i) m_selected[i] = i == position;
    update();
}

int PicLabelList::FindStep(const QKeyEvent& key) const
{
    const int forward = isRightToLeft() ? -1 : 1;
    switch (key.key()) {
    case Qt::Key_Left: return -forward;
    case Qt::Key_Right: return forward;
    case Qt::Key_Up: return -m_grid.width();
    case Qt::Key_Down: return m_grid.width();
    default: return 0;
    }
}

void PicLabelList::ShowText(const QString& text)
{
    SetLabels({});
    setAccessibleDescription(text); // it is painted
}

void PicLabelList::SetPicTips(const QStringList& tips)
{
    for (int i = 0; i < qMin(tips.size(), m_labels.size()); ++i) m_labels[i]->setToolTip(tips[i]);
}

void PicLabelList::SelectAll()
{
    std::fill(m_selected.begin() + m_shown.first, m_selected.begin() + m_shown.end, true);
    update();
}

void PicLabelList::SetLabelSelected(int position, bool isSelected)
{
    if (m_labels.value(position)) m_selected[position] = isSelected;
    update();
}

QVector<int> PicLabelList::GetSelectedLshs() const
{
    QVector<int> selected;
    for (int i = 0; i < m_selected.size(); ++i)
        if (m_selected[i]) selected += i;
    return selected;
}

QCheckBox* PicLabelList::BoxOf(QWidget* label) const
{
    if (auto* box = label->findChild<QCheckBox*>()) return box;
    auto* box = new QCheckBox(label);
    box->move(4, 4);
    box->hide();
    // Queued: whoever hears of it may remove the label, and the box with it.
    connect(box, &QCheckBox::toggled, this, &PicLabelList::SignalPicCheckStateChanged, Qt::QueuedConnection);
    return box;
}

void PicLabelList::SetCheckBoxVisible(bool isVisible)
{
    for (QWidget* label : m_labels) BoxOf(label)->setVisible(isVisible);
}

void PicLabelList::SetCheckStateByLsh(int position, bool isChecked)
{
    if (QWidget* label = m_labels.value(position)) BoxOf(label)->setChecked(isChecked);
}

void PicLabelList::SetAllCheckState(bool isChecked)
{
    for (int i = m_shown.first; i < m_shown.end; ++i) BoxOf(m_labels[i])->setChecked(isChecked);
}

QVector<int> PicLabelList::GetChckLshs() const
{
    QVector<int> checked;
    for (int i = 0; i < m_labels.size(); ++i)
        if (BoxOf(m_labels[i])->isChecked()) checked += i;
    return checked;
}

bool PicLabelList::event(QEvent* event)
{
    if (event->type() == QEvent::LayoutRequest) update(); // the frames go along
    return QWidget::event(event);
}

void PicLabelList::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    if (m_labels.isEmpty()) painter.drawText(rect(), Qt::AlignCenter | Qt::TextWordWrap, accessibleDescription());
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(m_colorBoxSel);
    const QMargins frame = layout()->contentsMargins();
    for (int i = 0; i < m_labels.size(); ++i)
        if (m_selected[i])
            painter.drawRoundedRect(m_labels[i]->geometry().marginsAdded(frame), 3 * frame.left(), 3 * frame.left());
}

int PicLabelList::FindLabel(QPoint place) const
{
    for (int i = m_shown.first; i < m_shown.end; ++i)
        if (m_labels[i]->geometry().contains(place)) return i;
    return -1;
}

void PicLabelList::mousePressEvent(QMouseEvent* event)
{
    const int pressed = FindLabel(event->pos());
    if (pressed < 0 || event->button() != Qt::LeftButton) return;
    SelectLabel(pressed);
    emit SignalPicLabelClickedWithLsh(pressed);
}

void PicLabelList::mouseDoubleClickEvent(QMouseEvent* event)
{
    const int clicked = FindLabel(event->pos());
    if (clicked >= 0) emit SignalLabelDbClicked(clicked);
}

} // namespace quorvex

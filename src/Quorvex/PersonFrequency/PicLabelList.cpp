#include "Quorvex/PersonFrequency/PicLabelList.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/Pictures/PictureWidget.h"
#include "Quorvex/Public/TargetPageController.h"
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
    for (int i = 0; i < columns; ++i) places->setColumnStretch(i, 1);
    for (int i = 0; i < s_pageSize / columns; ++i) places->setRowStretch(i, 1); // also where the page ends before
}

void PicLabelList::SetLabels(const QList<QWidget*>& labels)
{
    QVector<bool> selected;
    for (int i = 0; i < labels.size(); ++i) {
        const int before = m_labels.indexOf(labels[i]);
        selected += m_selected.value(before);
        if (before < 0) {
            labels[i]->setCursor(Qt::PointingHandCursor);
            SizeRoom(labels[i]);
        }
        static_cast<QGridLayout*>(layout())->addWidget(labels[i], i / columns, i % columns);
    }
    for (QWidget* label : m_labels)
        if (!labels.contains(label)) delete label;
    m_labels = labels;
    m_selected = selected;
    setAccessibleDescription({});
    const int height = labels.isEmpty() ? 0 : labels[0]->sizeHint().height(); // the last page has it, too
    for (int row = 0; row < s_pageSize / columns; ++row)
        static_cast<QGridLayout*>(layout())->setRowMinimumHeight(row, height);
    update();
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
    case Qt::Key_Up: return -columns;
    case Qt::Key_Down: return columns;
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
    m_selected.fill(true);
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
    for (QWidget* label : m_labels) BoxOf(label)->setChecked(isChecked);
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
    const auto isThere = [place](const QWidget* label) { return label->geometry().contains(place); };
    const auto found = std::find_if(m_labels.cbegin(), m_labels.cend(), isThere);
    return found == m_labels.cend() ? -1 : int(found - m_labels.cbegin());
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

/*
 * Shows pictures as labels with camera and time, and lets the user select them by click,
 * Ctrl+click or dragging a frame. Changes to the list build a new list of labels and pass through
 * Show, which also resets the state of the mouse. A press remembers the selection in m_before,
 * moves work from that, and the release reports only if something differs.
 */
#include "Quorvex/PersonFrequency/HFPDPicLabelList.h"
#include "ui_CHFPDPicLabel.h"
#include <QCoreApplication>
#include <QMouseEvent>
#include <QPointer>

namespace quorvex {

QWidget* CHFPDPicLabelList::MakeLabel(const PicTexts& texts)
{
    auto* label = new QFrame(this);
    Ui_CHFPDPicLabel ui;
    ui.setupUi(label);
    ui.m_pCameraLine->setText(texts.camera);
    ui.m_pTimeLine->setText(texts.time);
    ui.m_pAddBtn->setHidden(m_hasNoAddButton);
    ui.m_pAddBtn->setToolTip(QCoreApplication::translate("quorvex::CHFPDPicLabel", "AddToFacePictureLibrary"));
    // The position is looked up at the click, since inserting and removing shift the labels after
    // they are made.
    connect(ui.m_pAddBtn, &QPushButton::clicked, this,
        [this, label] { emit SignalHFPDAddFDLibClicked(m_labels.indexOf(label)); });
    return label;
}

void CHFPDPicLabelList::Show(const QList<QWidget*>& labels)
{
    SetLabels(labels);
    // Positions from before no longer fit: without this, a release after the change could report a
    // selection that nobody made.
    m_before = m_selected;
    m_pressed = -1;
}

void CHFPDPicLabelList::AddPictures(const std::vector<PicTexts>& pictures)
{
    QList<QWidget*> labels;
    for (const PicTexts& texts : pictures) labels += MakeLabel(texts);
    Show(labels);
}

void CHFPDPicLabelList::InsertPicture(int position, const PicTexts& texts)
{
    // A position equal to the size is allowed and appends.
    if (position < 0 || position > m_labels.size()) return;
    QList<QWidget*> labels = m_labels;
    labels.insert(position, MakeLabel(texts));
    Show(labels);
}

// Positions count in the list as it is before the call, so their order and duplicates don't
// matter.
void CHFPDPicLabelList::RemovePictures(const QVector<int>& positions)
{
    QList<QWidget*> labels;
    for (int i = 0; i < m_labels.size(); ++i)
        if (!positions.contains(i)) labels += m_labels[i];
    Show(labels);
}

void CHFPDPicLabelList::SetPicTexts(int position, const PicTexts& texts)
{
    // Gives null for a position outside the list, which is then ignored.
    const QWidget* label = m_labels.value(position);
    if (!label) return;
    label->findChild<QLabel*>("m_pCameraLine")->setText(texts.camera);
    label->findChild<QLabel*>("m_pTimeLine")->setText(texts.time);
}

void CHFPDPicLabelList::mousePressEvent(QMouseEvent* event)
{
    m_press = event->pos();
    m_pressed = FindLabel(m_press);
    m_before = m_selected;
    if (m_pressed < 0) return;
    // Ctrl must be the only modifier; with Shift as well, it counts as a plain click.
    if (event->modifiers() == Qt::ControlModifier) {
        m_selected[m_pressed] = !m_selected[m_pressed];
        update();
    } else {
        m_before.fill(false); // a click on the only one that is selected counts, too
        SelectLabel(m_pressed);
    }
}

void CHFPDPicLabelList::mouseMoveEvent(QMouseEvent* event)
{
    const QRect dragged = QRect(m_press, event->pos()).normalized();
    for (int i = m_shown.first; i < m_shown.end; ++i) {
        // Worked out from m_before, so a label returns to its old state when the frame shrinks
        // again. With Ctrl, if 1 and 3 were selected and the frame covers 1 and 2, then 1 goes
        // off, 2 goes on and 3 stays. The pressed label keeps what the press gave it.
        const bool inverts = event->modifiers() == Qt::ControlModifier && m_before[i];
        if (i != m_pressed) m_selected[i] = dragged.intersects(m_labels[i]->geometry()) != inverts;
    }
    if (m_hasNoAddButton) {
        QPalette colours;
        colours.setColor(QPalette::Highlight, m_colorBoxSel);
        m_dragged.setPalette(colours);
        m_dragged.setGeometry(dragged & rect());
        m_dragged.raise();
        m_dragged.show();
    }
    update();
}

void CHFPDPicLabelList::mouseReleaseEvent(QMouseEvent*)
{
    m_dragged.hide();
    if (m_selected == m_before) return;
    // A receiver may delete this list, and its members must not be read after that.
    const QPointer<QWidget> self = this;
    emit SignalPicSelectChanged();
    // Read again after the signal, as its receiver may have changed the selection. This is the
    // first selected label, not the clicked one: with 1 selected, Ctrl+click on 4 sends 1.
    const int first = self ? m_selected.indexOf(true) : -1;
    if (first >= 0) emit SignalPicLabelClickedWithLsh(first);
}

} // namespace quorvex

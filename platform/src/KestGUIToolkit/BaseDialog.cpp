/*
 * Frameless dialogs that bring their own title row, with a label and a close button, and leave
 * m_form below it for the content. CBaseDialogWithBottom appends a row of two buttons to the
 * shared m_layout. Confirm accepts, while Cancel and the close button reject.
 */
#include "KestGUIToolkit/BaseDialog.h"
#include "KestGUIToolkit/FancyTitle.h"
#include "KestGUIToolkit/Label.h"
#include "KestGUIToolkit/PushButton.h"
#include <QBitmap>
#include <QHBoxLayout>
#include <QPainter>
#include <QScreen>
#include <QVBoxLayout>

namespace KestGUIToolkit {

CBaseDialog::CBaseDialog(QWidget* parent)
    : QDialog(parent, Qt::Dialog | Qt::FramelessWindowHint), m_layout(new QVBoxLayout(this)), m_title(new CLabel(this)),
      m_form(new QWidget(this))
{
    setAttribute(Qt::WA_StyledBackground);
    m_title->setObjectName("m_pTitleLabel");
    auto* const close = new QPushButton(this);
    close->setObjectName("m_pBtnClose");
    close->setFixedSize(24, 24);
    // Push buttons in a dialog are auto-default, so Enter could otherwise press this one and
    // reject the dialog.
    close->setAutoDefault(false);
    connect(close, &QPushButton::clicked, this, &QDialog::reject);

    auto* const head = new CFancyTitle(this);
    auto* const row = new QHBoxLayout(head);
    row->setContentsMargins(16, 12, 12, 0);
    row->addWidget(m_title, 1);
    row->addWidget(close);
    m_layout->setContentsMargins(1, 1, 1, 1);
    m_layout->setSpacing(0);
    m_layout->addWidget(head);
    m_layout->addWidget(m_form, 1);
}

void CBaseDialog::resizeEvent(QResizeEvent*) // round corners, also where nobody blends windows
{
    QBitmap shape(size());
    // Zero bits are cut off from the window; the rectangle drawn with color1 is what remains
    // visible and gets the mouse.
    shape.clear();
    QPainter painter(&shape);
    painter.setPen(Qt::NoPen);
    painter.setBrush(Qt::color1);
    painter.drawRoundedRect(rect(), 8, 8); // as in the style sheets
    // The bitmap must not be in use by a painter any more when it becomes the mask.
    painter.end();
    setMask(shape);
}

// A screen 2560 wide gives 1, one of 3200 or 3840 gives 2.
int CBaseDialog::GetSizeFactor() const { return screen()->size().width() < 3200 ? 1 : 2; }

void CBaseDialog::SetTitle(const QString& title)
{
    setWindowTitle(title);
    m_title->setText(title);
}

CBaseDialogWithBottom::CBaseDialogWithBottom(QWidget* parent)
    : CBaseDialog(parent), m_cancel(new CSecondaryButton(tr("Cancel"), this)),
      m_confirm(new CCommandButton(tr("Confirm"), this))
{
    for (QPushButton* button : {m_confirm, m_cancel}) button->setFixedSize(96, 32);
    m_confirm->setDefault(true);
    connect(m_confirm, &QPushButton::clicked, this, &QDialog::accept);
    connect(m_cancel, &QPushButton::clicked, this, &QDialog::reject);

    auto* const row = new QHBoxLayout;
    row->setContentsMargins(16, 0, 16, 16);
    row->setSpacing(8);
    row->addStretch();
    row->addWidget(m_cancel);
    row->addWidget(m_confirm);
    // The base constructor has already added the head and m_form, so this row comes last.
    m_layout->addLayout(row);
}

} // namespace KestGUIToolkit

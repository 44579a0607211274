#include "KestGUIToolkit/TagEditDialog.h"
#include "KestGUIToolkit/LineEdit.h"
#include "KestGUIToolkit/RegExpValidator.h"
#include <QFormLayout>
#include <QLabel>
#include <QPushButton>

namespace KestGUIToolkit {

CTagEditDialog::CTagEditDialog(QWidget* parent)
    : CBaseDialogWithBottom(parent), m_time(new QLabel(this)), m_name(new CLineEdit(this))
{
    const int longestName = 32;
    SetTitle(tr("EditTag"));
    m_name->setValidator(new CRegExpValidator(longestName, m_name));
    m_name->setMinimumSize(QSize(280, 32) * GetSizeFactor());
    const auto follow = [this] { GetConfirmBtn()->setEnabled(!m_name->text().trimmed().isEmpty()); };
    connect(m_name, &QLineEdit::textChanged, this, follow);
    follow();

    auto* const rows = new QFormLayout(GetSetUpUiWidget());
    rows->setContentsMargins(16, 16, 16, 24);
    rows->setSpacing(16);
    rows->setLabelAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    rows->addRow(tr("Time"), m_time);
    rows->addRow(tr("TagName"), m_name);
    m_name->setFocus();
}

void CTagEditDialog::SetTagTime(const QString& time) { m_time->setText(time); }

void CTagEditDialog::SetInputText(const QString& name)
{
    m_name->setText(name);
    m_name->selectAll();
}

void CTagEditDialog::accept()
{
    CBaseDialogWithBottom::accept();
    emit SignalSaveInput(m_time->text(), m_name->text().trimmed()); // whoever hears it may delete the dialog
}

} // namespace KestGUIToolkit

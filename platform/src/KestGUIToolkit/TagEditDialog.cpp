/*
 * Asks for the name of a tag whose time is given. The setters fill the fields, the confirm button
 * follows the text, and accept sends the time and the trimmed name out by a signal.
 */
#include "KestGUIToolkit/TagEditDialog.h"
#include "KestGUIToolkit/LineEdit.h"
#include "KestGUIToolkit/RegExpValidator.h"
#include "KestGUIToolkit/ToolTip.h"
#include <QGridLayout>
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
    // The field starts empty without a textChanged, so the first state of the button is set by
    // hand.
    follow();

    connect(m_name, &QLineEdit::inputRejected, this, [=] {
        // A key may be refused for another reason than the length: below 32 letters no tip
        // appears.
        if (m_name->text().size() < longestName) return;
        CToolTip::ShowText(m_name->mapToGlobal({}), tr("AtMost%1Letters").arg(longestName), m_name);
    });

    auto* const rows = new QGridLayout(GetSetUpUiWidget()); // a form would lift its labels above the texts of fields
    rows->setContentsMargins(16, 16, 16, 24);
    rows->setSpacing(16);
    rows->addWidget(new QLabel(tr("Time"), this), 0, 0);
    rows->addWidget(m_time, 0, 1);
    rows->addWidget(new QLabel(tr("TagName"), this), 1, 0);
    rows->addWidget(m_name, 1, 1);
    m_name->setFocus();
}

void CTagEditDialog::SetTagTime(const QString& time) { m_time->setText(time); }

void CTagEditDialog::SetInputText(const QString& name)
{
    // This runs follow too, through textChanged. With all of it selected, typing replaces the old
    // name.
    m_name->setText(name);
    m_name->selectAll();
}

void CTagEditDialog::accept()
{
    CBaseDialogWithBottom::accept();
    emit SignalSaveInput(m_time->text(), m_name->text().trimmed()); // whoever hears it may delete the dialog
}

} // namespace KestGUIToolkit

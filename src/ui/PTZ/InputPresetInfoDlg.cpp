/*
 * Offers either a field for a name or a list of numbers, as isFishEye tells, and places itself
 * next to the panel. The confirmed entry goes out through ClickedOKSig, and the dialog stays open.
 */
#include "ui/PTZ/InputPresetInfoDlg.h"
#include "KestGUIToolkit/RegExpValidator.h"
#include "PlayWindow/Hints.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/VideoSheet.h"
#include "ui_InputPresetInfoDlg.h"
#include <QScreen>

CInputPresetInfoDlg::CInputPresetInfoDlg(QWidget* panel, bool isFishEye)
    : CBaseDialogWithBottom(panel->window()), // never disabled, as the panel may be
      m_ui(std::make_unique<Ui_CInputPresetInfoClass>())
{
    setStyleSheet(KestPlayWindow::VideoSheet());
    m_ui->setupUi(GetSetUpUiWidget());
    quorvex::SizeRoom(this);
    SetNameMaxLength(64);
    m_ui->labelName->setHidden(isFishEye);
    m_ui->m_pEditName->setHidden(isFishEye);
    m_ui->m_pPresetlabel->setVisible(isFishEye);
    m_ui->m_pPresetComboBox->setVisible(isFishEye);
    // The text counts from 01 but the data from 0: the first item ends in 01 and carries 0.
    for (int i = 0; i < 256; ++i)
        m_ui->m_pPresetComboBox->addItem(tr("Preset") + QString("%1").arg(i + 1, 2, 10, QChar('0')), i);
    m_ui->m_pEditName->setFocus();
    setFixedSize(QSize(324, 160) * quorvex::SizeFactor());

    const int gap = 2;
    const QRect place(panel->mapToGlobal({}), panel->size());
    // width() already has the fixed size here. If the dialog and the gap don't fit between panel
    // and screen edge, it goes to the left.
    const bool isRoomRight = panel->screen()->geometry().right() - place.right() >= width() + gap;
    move(isRoomRight ? place.right() + 1 + gap : place.left() - gap - width(), place.top());
}

CInputPresetInfoDlg::~CInputPresetInfoDlg() = default;

void CInputPresetInfoDlg::SetNameMaxLength(int length)
{
    // A field doesn't own its validator, so the former one would stay until the field goes.
    delete m_ui->m_pEditName->validator();
    m_ui->m_pEditName->setValidator(new KestGUIToolkit::CRegExpValidator(length, m_ui->m_pEditName));
}

void CInputPresetInfoDlg::SetNumber(int number)
{
    // 300 gives the last index, 255.
    m_ui->m_pPresetComboBox->setCurrentIndex(qMin(number, m_ui->m_pPresetComboBox->count()) - 1);
}

void CInputPresetInfoDlg::accept()
{
    QLineEdit* field = m_ui->m_pEditName;
    const QString name = field->text().trimmed();
    // A hidden name field may stay empty.
    if (field->isVisible() && name.isEmpty()) KestPlayWindow::Refuse(field, tr("TheNameIsRequired"));
    else emit ClickedOKSig(name, m_ui->m_pPresetComboBox->currentData().toInt());
}

/*
 * Offers a check box and a field for seconds, which is enabled while the box is checked.
 * GetParkTime reads both, and accept() keeps the dialog open until a time that counts is within 5
 * to 720.
 */
#include "ui/PTZ/LightHouseConfig.h"
#include "KestGUIToolkit/ToolTip.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/VideoSheet.h"
#include "ui_LightHouseConfig.h"
#include <QLayout>
#include <QPushButton>
#include <QRegularExpressionValidator>

namespace KestPlayWindow {

CLightHouseConfig::CLightHouseConfig(QWidget* parent)
    : CBaseDialogWithBottom(parent), m_ui(std::make_unique<Ui_CLightHouseConfig>())
{
    setStyleSheet(VideoSheet());
    m_ui->setupUi(GetSetUpUiWidget());
    quorvex::SizeRoom(this);
    SetTitle(tr("One-touchPark"));
    GetConfirmBtn()->setText(tr("Save"));
    layout()->setSizeConstraint(QLayout::SetFixedSize); // whatever its texts need
    // The alternatives cover 5 to 9, 10 to 99, 100 to 699, 700 to 719, and 720. A lone 4 can still
    // be typed, as it may become 45, so accept() has to check again.
    const QRegularExpression seconds("[5-9]|[1-9][0-9]|[1-6][0-9][0-9]|7[0-1][0-9]|720");
    QLineEdit* time = m_ui->m_pLineEditTime;
    time->setFixedSize(QSize(56, 32) * quorvex::SizeFactor());
    time->setValidator(new QRegularExpressionValidator(seconds, this));
    time->setToolTip(tr("Range%1To%2").arg(5).arg(720));
    time->setText("5");
    const auto allow = [this, time](bool isParked) {
        time->setEnabled(isParked);
        m_ui->label->setEnabled(isParked);
        time->selectAll();
        (isParked ? static_cast<QWidget*>(time) : m_ui->m_pCheckPark)->setFocus();
    };
    m_ui->m_pCheckPark->setChecked(true);
    connect(m_ui->m_pCheckPark, &QCheckBox::toggled, this, allow);
    // The box was checked before the signal was connected, so the first state has to be applied by
    // hand.
    allow(true);
}

CLightHouseConfig::~CLightHouseConfig() = default;

int CLightHouseConfig::GetParkTime() const
{
    return m_ui->m_pCheckPark->isChecked() ? m_ui->m_pLineEditTime->text().toInt() : 0;
}

void CLightHouseConfig::accept()
{
    QLineEdit* time = m_ui->m_pLineEditTime;
    // A disabled field means no parking, and then its text doesn't matter.
    if (!time->isEnabled() || time->hasAcceptableInput()) return CBaseDialogWithBottom::accept();
    KestGUIToolkit::CToolTip::ShowText(
        time->mapToGlobal({}), time->text().isEmpty() ? tr("CannotBeEmpty") : time->toolTip(), time);
}

} // namespace KestPlayWindow

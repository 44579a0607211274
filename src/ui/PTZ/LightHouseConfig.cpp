#include "ui/PTZ/LightHouseConfig.h"
#include "KestGUIToolkit/ToolTip.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/VideoSheet.h"
#include "ui_LightHouseConfig.h"
#include <QRegularExpressionValidator>

namespace KestPlayWindow {

CLightHouseConfig::CLightHouseConfig(QWidget* parent, std::optional<int> ordered)
    : CBaseDialogWithBottom(parent), m_ui(std::make_unique<Ui_CLightHouseConfig>())
{
    setStyleSheet(VideoSheet());
    m_ui->setupUi(GetSetUpUiWidget());
    quorvex::SizeRoom(this);
    SetTitle(tr("One-touchPark"));
    setFixedSize(340, 135);
    const QRegularExpression seconds("[5-9]|[1-9][0-9]|[1-6][0-9][0-9]|7[0-1][0-9]|720");
    QLineEdit* time = m_ui->m_pLineEditTime;
    time->setValidator(new QRegularExpressionValidator(seconds, this));
    time->setToolTip(tr("Range%1To%2").arg(5).arg(720));
    time->setText(QString::number(ordered.value_or(0) ? *ordered : 5));
    const auto allow = [this, time](bool isParked) {
        time->setEnabled(isParked);
        time->selectAll();
        (isParked ? static_cast<QWidget*>(time) : m_ui->m_pCheckPark)->setFocus();
    };
    m_ui->m_pCheckPark->setChecked(ordered != 0);
    connect(m_ui->m_pCheckPark, &QCheckBox::toggled, this, allow);
    allow(ordered != 0);
}

CLightHouseConfig::~CLightHouseConfig() = default;

int CLightHouseConfig::GetParkTime() const
{
    return m_ui->m_pCheckPark->isChecked() ? m_ui->m_pLineEditTime->text().toInt() : 0;
}

void CLightHouseConfig::accept()
{
    QLineEdit* time = m_ui->m_pLineEditTime;
    if (!time->isEnabled() || time->hasAcceptableInput()) return CBaseDialogWithBottom::accept();
    const QPoint above = time->mapToGlobal({0, -2 * time->height()});
    KestGUIToolkit::CToolTip::ShowText(above, time->text().isEmpty() ? tr("CannotBeEmpty") : time->toolTip(), time);
}

} // namespace KestPlayWindow

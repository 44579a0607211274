#include "ui/PTZ/LightHouseConfig.h"
#include "KestGUIToolkit/ToolTip.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/VideoSheet.h"
#include "ui_LightHouseConfig.h"
#include <QRegularExpressionValidator>

namespace KestPlayWindow {

CLightHouseConfig::CLightHouseConfig(QWidget* parent)
    : CBaseDialogWithBottom(parent), m_ui(std::make_unique<Ui_CLightHouseConfig>())
{
    setStyleSheet(VideoSheet());
    m_ui->setupUi(GetSetUpUiWidget());
    quorvex::SizeRoom(this);
    SetTitle(tr("One-touchPark"));
    setFixedSize(340, 135);
    const QRegularExpression seconds("[5-9]|[1-9][0-9]|[1-6][0-9][0-9]|7[0-1][0-9]|720");
    m_ui->m_pLineEditTime->setValidator(new QRegularExpressionValidator(seconds, this));
    m_ui->m_pLineEditTime->setToolTip(tr("Range%1To%2").arg(5).arg(720));
    m_ui->m_pLineEditTime->setText("5");
    m_ui->m_pLineEditTime->selectAll();
    m_ui->m_pLineEditTime->setFocus();
}

CLightHouseConfig::~CLightHouseConfig() = default;

int CLightHouseConfig::GetParkTime() const { return m_ui->m_pLineEditTime->text().toInt(); }

void CLightHouseConfig::accept()
{
    QLineEdit* time = m_ui->m_pLineEditTime;
    if (time->hasAcceptableInput()) return CBaseDialogWithBottom::accept();
    const QPoint above = time->mapToGlobal({0, -2 * time->height()});
    KestGUIToolkit::CToolTip::ShowText(above, time->text().isEmpty() ? tr("CannotBeEmpty") : time->toolTip(), time);
}

} // namespace KestPlayWindow

#include "Quorvex/ShowCard/Object/HumanShowDeatilWid.h"
#include "Quorvex/ShowCard/ShowPictures.h"
#include "ui_HumanShowDetailWid.h"

namespace quorvex {

CHumanShowDeatilWid::CHumanShowDeatilWid(QWidget* parent)
    : DetailWindow(parent, 0.47604167, 0.73888886), m_ui(std::make_unique<Ui_HumanShowDetailWid>())
{
    m_ui->setupUi(this);
    SetParts({m_ui->m_pPBtClose, m_ui->gridLayout_2, m_ui->m_pCameraLabel, m_ui->m_pTimeLabel});
    m_ui->m_pImageLabel->CutEdges();
}

CHumanShowDeatilWid::~CHumanShowDeatilWid() = default;

void CHumanShowDeatilWid::ShowContent()
{
    const CardContent& content = GetContent();
    const protocol::IntelAlarmHumanInfo* human = content.human;
    const protocol::AlarmPictureInfo& scene = human ? human->bkPic : content.alarm->alarmInfo.VCASmart.bkPic;
    m_ui->m_pCameraLabel->setMaximumWidth(int(0.33783785 * width()));
    ShowScene(m_ui->m_pImageLabel, scene, human ? human->SubPic : protocol::AlarmPictureInfo());
    OpenByClick(m_ui->m_pImageLabel, scene, "HumanBackgroundPicture");
    ShowAttributes();
    SetElectricalInfo(m_ui->btn4Ginfo, m_ui->m_pTableViewElectrical);
}

} // namespace quorvex

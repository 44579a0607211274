#include "Quorvex/ShowCard/Object/HumanShowDeatilWid.h"
#include "Quorvex/ShowCard/ShowPictures.h"
#include "ui_HumanShowDetailWid.h"

namespace quorvex {

CHumanShowDeatilWid::CHumanShowDeatilWid(QWidget* parent, Use use)
    : DetailWindow(parent, use == Details ? 0.47604167 : 0.8388889, use == Details ? 0.73888886 : 0.9), m_use(use),
      m_ui(std::make_unique<Ui_HumanShowDetailWid>())
{
    m_ui->setupUi(this);
    SetParts({m_ui->m_pPBtClose, m_ui->gridLayout_2, m_ui->m_pCameraLabel, m_ui->m_pTimeLabel});
    m_ui->m_pImageLabel->SetScaleMode(0);
}

CHumanShowDeatilWid::~CHumanShowDeatilWid() = default;

void CHumanShowDeatilWid::ShowContent()
{
    if (m_use == Details) return ShowDetails();
    const CardContent& content = GetContent();
    const bool isFace = m_use == FaceScene;
    m_ui->label_2->setText(tr(isFace ? "FaceBackgroundPicture" : "HumanBackgroundPicture"));
    for (QWidget* part : {m_ui->widgetLeft, m_ui->widgetRight}) part->hide();
    m_ui->verticalLayout_2->setStretch(2, 0);
    ShowScene(
        m_ui->m_pImageLabel, isFace && !content.human->FaceFromSamePic ? content.face->bkPic : content.human->bkPic);
}

void CHumanShowDeatilWid::ShowDetails()
{
    const CardContent& content = GetContent();
    m_ui->m_pCameraLabel->setMaximumWidth(int(0.33783785 * width()));
    if (content.human) ShowScene(m_ui->m_pImageLabel, content.human->bkPic, content.human->SubPic);
    else ShowScene(m_ui->m_pImageLabel, content.alarm->alarmInfo.VCASmart.bkPic);
    ShowAttributes();
    ShowPhones(m_ui->m_pTableViewElectrical);
    for (QWidget* part : std::initializer_list<QWidget*>{m_ui->btn4Ginfo, m_ui->m_pTableViewElectrical})
        part->setVisible(TellsOfPhones());
}

} // namespace quorvex

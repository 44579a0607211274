#include "Quorvex/ShowCard/HFPD/HFPDShowWid.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/ShowCard/Face/FaceAttributes.h"
#include "ui_HFPDShowWid.h"

namespace quorvex {

CHFPDShowWid::CHFPDShowWid(QWidget* parent) : HFPDCard(parent)
{
    m_ui->frame->setObjectName("frameFD");
    NameByScreen(m_ui->m_pNameLabel, "m_pNameLabel");
}

void CHFPDShowWid::ShowContent()
{
    HFPDCard::ShowContent();
    ShowText(m_ui->m_pNameLabel, GetContent().alarm->alarmInfo.FaceContrast.IntelAlarmPeopleInfo.Name);
    ShowFaceAttributes(*this);
}

} // namespace quorvex

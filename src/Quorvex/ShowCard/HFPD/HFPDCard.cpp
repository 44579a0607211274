#include "Quorvex/ShowCard/HFPD/HFPDCard.h"
#include "PlayWindow/ScreenClass.h"
#include "ui_HFPDNoPropShowWid.h"
#include "ui_HFPDShowWid.h"

namespace quorvex {

template <class Form> HFPDCard<Form>::HFPDCard(QWidget* parent) : AlarmCard(parent), m_ui(std::make_unique<Form>())
{
    m_ui->setupUi(this);
    for (QLabel* line : std::initializer_list<QLabel*>{m_ui->m_pOccurLabel, m_ui->m_pCameraLabel, m_ui->m_pTimeLabel})
        NameByScreen(line, line->objectName());
}

template <class Form> HFPDCard<Form>::~HFPDCard() = default;

template <class Form> void HFPDCard<Form>::ShowContent()
{
    const int occurrences = GetContent().alarm->alarmInfo.FaceContrast.Occurrences;
    m_ui->m_pOccurLabel->setText(QStringLiteral("%1  %2").arg(Translate("Frequency"), QString::number(occurrences)));
    ShowCameraAndTime(m_ui->m_pCameraLabel, m_ui->m_pTimeLabel);
    m_ui->m_pImgFace->ShowPictureByBuffer(GetContent().face->SubPic, PictureView::CutOut);
}

template class HFPDCard<Ui_HFPDShowWid>;
template class HFPDCard<Ui_HFPDNoPropShowWid>;

} // namespace quorvex

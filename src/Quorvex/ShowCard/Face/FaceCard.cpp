#include "Quorvex/ShowCard/Face/FaceCard.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/Public/OrSlash.h"
#include "Quorvex/ShowCard/ShowPictures.h"
#include "Quorvex/ShowCard/TelecomOperator.h"
#include "ui_FaceNoPropWid.h"
#include "ui_FacePropertyWid.h"
#include <algorithm>

namespace quorvex {

template <class Form> FaceCard<Form>::FaceCard(QWidget* parent) : AlarmCard(parent), m_ui(std::make_unique<Form>())
{
    m_ui->setupUi(this);
    for (QLabel* line : std::initializer_list<QLabel*>{
             m_ui->m_pName, m_ui->m_pFaceLablabel, m_ui->m_pCamera, m_ui->m_pTime, m_ui->m_pPromptlabel})
        NameByScreen(line, line->objectName());
    m_info = AddOverPicture(m_ui->imgHuman, QStringLiteral("m_pInfolabel"));
    m_similarity = new QLabel(this);
    NameByScreen(m_similarity, QStringLiteral("m_pSimilarityLabel"));
    m_similarity->setAlignment(Qt::AlignCenter);
    m_similarity->setAttribute(Qt::WA_TransparentForMouseEvents); // else the card is not lit there
}

template <class Form> FaceCard<Form>::~FaceCard() = default;

template <class Form> void FaceCard<Form>::Arrange()
{
    ScaleRoom();
    const double top = GetContent().withAttributes ? 0.3187251 : 0.37777779;
    m_similarity->setGeometry( // where the pictures meet
        int(width() * 0.25789474), int(height() * top), int(width() * 0.17368421), int(height() * 0.13545817));
}

template <class Form> void FaceCard<Form>::ShowContent()
{
    const CardContent& content = GetContent();
    const bool compared = IsComparison(content.kind);
    ShowCameraAndTime(m_ui->m_pCamera, m_ui->m_pTime);
    static const protocol::IntelAlarmPeopleInfo nobody;
    const auto& person = compared ? content.alarm->alarmInfo.FaceContrast.IntelAlarmPeopleInfo : nobody;
    ShowText(m_ui->m_pName, person.Name);
    ShowText(m_ui->m_pFaceLablabel, person.FDname);
    ShowText(m_ui->m_pPromptlabel, person.Prompt);
    if (compared) ShowFaceAndLibrary();
    else if (content.kind == CardKind::FaceWithBody) ShowFaceAndBody(m_ui->imgFace, m_ui->imgHuman, content);
    else ShowTarget(m_ui->imgFace, content.face->SubPic, content.face->bkPic);

    const bool matched = content.kind == CardKind::Match;
    m_similarity->setText(matched ? SimilarityText(content.alarm->alarmInfo.FaceContrast) : QString());
    m_similarity->setVisible(matched);
    ShowKind();
    SetMEFInfo(content.showElectricalInfo && !compared);
}

template <class Form> void FaceCard<Form>::ShowFaceAndLibrary()
{
    const CardContent& content = GetContent();
    const TargetPicture face = FindTargetPicture(content.face->SubPic, content.face->bkPic);
    // Without attributes it is the close-up that is cut, and the scene is shown whole.
    const bool isCut = face.isScene == content.withAttributes;
    if (face.picture)
        m_ui->imgFace->ShowPictureByBuffer(*face.picture, isCut ? PictureView::CutOut : PictureView::Whole);
    m_ui->imgHuman->ShowPictureByBuffer(content.alarm->alarmInfo.FaceContrast.IntelAlarmPeopleInfo.Pic);
}

template <class Form> void FaceCard<Form>::ShowKind() // where other kinds have a second picture
{
    static constexpr struct Kind {
        CardKind kind;
        const char *name, *text;
    } kinds[] = {
        {CardKind::Failed, "imgHumanCmpFail", "FaceFail"},
        {CardKind::Stranger, "imgHumanCmpStranger", "StrangerDetectionAlarm"},
        {CardKind::FaceCapture, "imgHumanSet", nullptr}, {CardKind::Match, "imgHuman", nullptr}, // and all others
    };
    const Kind& kind = *std::find_if(
        std::begin(kinds), std::end(kinds) - 1, [&](const Kind& row) { return row.kind == GetContent().kind; });
    Rename(m_ui->imgHuman, kind.name);
    m_info->setText(kind.text ? Translate(kind.text) : QString());
    m_info->setVisible(kind.text);
}

template <class Form> void FaceCard<Form>::SetMEFInfo(bool shown)
{
    static const std::vector<protocol::IntelAlarmMEFInfo> none;
    const auto& phones = shown ? GetContent().alarm->alarmInfo.IntelAlarmMEFInfoList : none;
    QLabel* const lines[][2] = {{m_ui->m_pLbTag1, m_ui->m_pLbIMSI1}, {m_ui->m_pLbTag2, m_ui->m_pLbIMSI2}};
    for (size_t i = 0; i < std::size(lines); ++i) {
        const bool used = i < phones.size();
        const char* carrier = used ? GetTelecomOperatorType(phones[i].bandIdx) : nullptr;
        const QString name = OrSlash(Translate(carrier));
        lines[i][0]->setText(used ? name + ':' : QString());
        lines[i][1]->setText(used ? OrSlash(phones[i].IMSI) : QString());
    }
    m_ui->m_pWidgetElecInfo->setVisible(shown);
    setFixedHeight(GetSize().height() + (shown ? m_ui->m_pWidgetElecInfo->maximumHeight() + 11 : 0));
}

template class FaceCard<Ui_FacePropertyWid>;
template class FaceCard<Ui_FaceNoPropWid>;

} // namespace quorvex

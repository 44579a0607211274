#include "Quorvex/ShowCard/Face/FaceCard.h"
#include "Quorvex/Public/ScreenClass.h"
#include "Quorvex/ShowCard/ShowPictures.h"
#include "Quorvex/ShowCard/TelecomOperator.h"
#include "ui_FaceNoPropWid.h"
#include "ui_FacePropertyWid.h"

namespace quorvex {

template <class Form> FaceCard<Form>::FaceCard(QWidget* parent) : AlarmCard(parent), m_ui(std::make_unique<Form>())
{
    m_ui->setupUi(this);
    m_ui->m_pWidgetElecInfo->hide();
    for (QLabel* line : {m_ui->m_pName, m_ui->m_pFaceLablabel, m_ui->m_pCamera, m_ui->m_pTime, m_ui->m_pPromptlabel})
        NameByScreen(line, line->objectName());
}

template <class Form> FaceCard<Form>::~FaceCard() = default;

template <class Form> void FaceCard<Form>::ShowContent()
{
    ScaleRoom();
    const CardContent& content = GetContent();
    const bool compared = content.kind <= CardKind::Stranger;
    ShowCameraAndTime(m_ui->m_pCamera, m_ui->m_pTime);
    static const protocol::IntelAlarmPeopleInfo nobody;
    ShowPerson(compared ? content.alarm->alarmInfo.FaceContrast.IntelAlarmPeopleInfo : nobody);
    if (compared) ShowFaceAndLibrary();
    else if (content.kind == CardKind::FaceWithBody) ShowFaceAndBody(m_ui->imgFace, m_ui->imgHuman, content);
    else ShowTarget(m_ui->imgFace, content.face->SubPic, content.face->bkPic);

    if (content.kind == CardKind::Match) ShowSimilarity();
    ShowKind();
    if (content.showElectricalInfo && !compared) ShowPhones();
}

template <class Form> void FaceCard<Form>::ShowPerson(const protocol::IntelAlarmPeopleInfo& person)
{
    const auto show = [](QLabel* line, const std::string& text) {
        line->setText(text.empty() ? QStringLiteral("/") : QString::fromStdString(text));
    };
    show(m_ui->m_pName, person.Name);
    show(m_ui->m_pFaceLablabel, person.FDname);
    show(m_ui->m_pPromptlabel, person.Prompt);
}

template <class Form> void FaceCard<Form>::ShowFaceAndLibrary()
{
    const CardContent& content = GetContent();
    const TargetPicture face = FindTargetPicture(content.face->SubPic, content.face->bkPic);
    // Without attributes it is the close-up that is cut, and the scene is shown whole.
    if (face.picture) m_ui->imgFace->ShowPictureByBuffer(*face.picture, face.isScene == content.withAttributes, false);
    m_ui->imgHuman->ShowPictureByBuffer(content.alarm->alarmInfo.FaceContrast.IntelAlarmPeopleInfo.Pic, false, false);
}

template <class Form> void FaceCard<Form>::ShowSimilarity() // where the pictures meet
{
    auto* label = new QLabel(this);
    NameByScreen(label, QStringLiteral("m_pSimilarityLabel"));
    label->setAlignment(Qt::AlignCenter);
    const double top = GetContent().withAttributes ? 0.3187251 : 0.37777779;
    label->setGeometry(
        int(width() * 0.26842105), int(height() * top), int(width() * 0.17368421), int(height() * 0.13545817));
    label->setText(SimilarityText(GetContent().alarm->alarmInfo.FaceContrast));
}

template <class Form> void FaceCard<Form>::ShowKind() // where other kinds have a second picture
{
    static constexpr struct {
        CardKind kind;
        const char *name, *text;
    } kinds[] = {
        {CardKind::Failed, "imgHumanCmpFail", "FaceFail"},
        {CardKind::Stranger, "imgHumanCmpStranger", "StrangerDetectionAlarm"},
        {CardKind::FaceCapture, "imgHumanSet", nullptr},
    };
    for (const auto& [kind, name, text] : kinds) {
        if (kind != GetContent().kind) continue;
        m_ui->imgHuman->setObjectName(name);
        if (text) AddOverPicture(m_ui->imgHuman, QStringLiteral("m_pInfolabel"))->setText(Translate(text));
    }
}

template <class Form> void FaceCard<Form>::ShowPhones()
{
    const auto& phones = GetContent().alarm->alarmInfo.IntelAlarmMEFInfoList;
    QLabel* const lines[][2] = {{m_ui->m_pLbTag1, m_ui->m_pLbIMSI1}, {m_ui->m_pLbTag2, m_ui->m_pLbIMSI2}};
    for (size_t i = 0; i < std::min(phones.size(), std::size(lines)); ++i) {
        const char* carrier = GetTelecomOperatorType(phones[i].bandIdx);
        lines[i][0]->setText(QStringLiteral("\u3010%1\u3011").arg(carrier ? Translate(carrier) : QString()));
        lines[i][1]->setText(QString::fromStdString(phones[i].IMSI));
    }
    m_ui->m_pWidgetElecInfo->show();
    setFixedHeight(height() + m_ui->m_pWidgetElecInfo->maximumHeight() + 11);
}

template class FaceCard<Ui_FacePropertyWid>;
template class FaceCard<Ui_FaceNoPropWid>;

} // namespace quorvex

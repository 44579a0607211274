#include "Quorvex/ShowCard/Face/FaceShowDeatilWid.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/Public/NoAttributeWnd.h"
#include "Quorvex/Public/OrSlash.h"
#include "Quorvex/ShowCard/AttributeTexts.h"
#include "Quorvex/ShowCard/ShowPictures.h"
#include "ui_FaceShowDetailWid.h"
#include <QCoreApplication>

namespace quorvex {

using Ui = Ui_FaceShowDetailWid;
using Person = protocol::IntelAlarmPeopleInfo;

CFaceShowDeatilWid::CFaceShowDeatilWid(QWidget* parent)
    : DetailWindow(parent, 0.47604167, 0.73888886), m_ui(std::make_unique<Ui>())
{
    m_ui->setupUi(this);
    SetParts({m_ui->m_pPBtClose, m_ui->verticalLayout_5, m_ui->m_pCameraLabel, m_ui->m_pTimeLabel});
    NameByScreen(m_ui->m_pPromteLabel, "m_pPromteLabel");
    NameByScreen(m_ui->m_pLbBaseInfo, "label");
    NameByScreen(m_ui->m_pLbElectricalInfo, "m_pLbElectricalInfo");
    NameByScreen(m_ui->widget_FDLib, "widget_3");
    for (QLabel* label : m_ui->widget_FDLib->findChildren<QLabel*>()) Repolish(label); // its rules name both

    static constexpr int spacings[] = {6, 10, 14, 20, 36};
    for (QGridLayout* lines : {m_ui->gridLayout, m_ui->gridLayout_2})
        lines->setVerticalSpacing(spacings[ScreenClass()]);
}

CFaceShowDeatilWid::~CFaceShowDeatilWid() = default;

void CFaceShowDeatilWid::ShowContent()
{
    ShowAttributes();
    const CardContent& content = GetContent();
    if (!content.withAttributes && content.kind != CardKind::FaceCapture) {
        auto* none = new CNoAttributeWnd;
        none->setFixedSize(int(0.14204545 * width()), int(0.12531328 * height()));
        m_ui->gridLayout_3->addWidget(none, 0, 0, 2, 4, Qt::AlignCenter);
    }

    const bool isMatch = content.kind == CardKind::Match;
    m_ui->frame_2->setObjectName(
        content.kind == CardKind::FaceWithBody ? "frameFaceBackgroundNoPt" : "frameFaceBackground");
    m_ui->stackedWidget->setCurrentWidget(isMatch ? m_ui->page_3 : m_ui->page_4);
    m_ui->m_pLbBaseInfo->setVisible(isMatch);
    m_ui->m_pLbElectricalInfo->hide();
    if (isMatch) return ShowMatch();
    ShowCapture();
    for (int row = 0; row < m_ui->verticalLayout_5->count(); ++row) m_ui->verticalLayout_5->setStretch(row, 0);
    // There is no prompt between the time and the attributes.
    for (int row = 0; row < m_ui->verticalLayout_2->count(); ++row) m_ui->verticalLayout_2->setStretch(row, 0);
    m_ui->verticalSpacer_3->changeSize(0, 8 * SizeFactor(), QSizePolicy::Minimum, QSizePolicy::Fixed);
    m_ui->verticalSpacer_4->changeSize(0, 0);
    m_ui->verticalLayout_2->addStretch(1);
    m_ui->stackedWidget->setFixedHeight(int(0.2 * width()));
    FitToPictures({m_ui->m_pImageLabel, m_ui->m_pContrastImageLabel});
}

void CFaceShowDeatilWid::ShowCapture()
{
    const CardContent& content = GetContent();
    m_ui->m_pFaceLabel->hide();
    m_ui->m_pPromteLabel->hide();
    SetElectricalInfo(m_ui->m_pLbElectricalInfo, m_ui->m_pTableViewElectrical);
    if (content.kind == CardKind::FaceWithBody) {
        m_ui->label_2->setText(QCoreApplication::translate("quorvex::CQuorvexDlg", "FaceAndHumanDetail"));
        const protocol::IntelAlarmHumanInfo& human = *content.human;
        ShowFaceAndBody(m_ui->m_pImageLabel, m_ui->m_pContrastImageLabel, content);
        protocol::AlarmPictureInfo scene = human.FaceFromSamePic ? human.bkPic : content.face->bkPic;
        if (human.FaceFromSamePic && HasTarget(content.face->bkPic)) { // else the body has to do, as on the card
            scene.PictureRectList = content.face->bkPic.PictureRectList;
            ShowTarget(m_ui->m_pImageLabel, {&scene, true});
        }
        OpenByClick(m_ui->m_pImageLabel, scene, "FaceBackgroundPicture");
        return OpenByClick(m_ui->m_pContrastImageLabel, human.bkPic, "HumanBackgroundPicture");
    }
    m_ui->label_2->setText(QCoreApplication::translate("quorvex::CQuorvexDlg", "FaceSnapDetail"));
    ShowSceneAndFace(m_ui->m_pImageLabel, m_ui->m_pContrastImageLabel, *content.face);
    AddEnrolButton();
}

void CFaceShowDeatilWid::ShowMatch()
{
    for (QWidget* picture : {m_ui->m_pImageLabel, m_ui->m_pFaceLabel, m_ui->m_pContrastImageLabel})
        picture->setFixedWidth(int(0.45076588 * width()));
    const protocol::IntelAlarmFaceContrastInfo& comparison = GetContent().alarm->alarmInfo.FaceContrast;
    ShowSceneAndFace(m_ui->m_pImageLabel, m_ui->m_pFaceLabel, comparison.SnapFace);
    m_ui->m_pContrastImageLabel->ShowPictureByBuffer(comparison.IntelAlarmPeopleInfo.Pic);

    auto* similarity = new QLabel(this); // where the pictures meet
    NameByScreen(similarity, "m_pSimilarityLabel");
    similarity->setAlignment(Qt::AlignCenter);
    similarity->setFixedSize(int(0.11363637 * width()), int(0.06427688 * height()));
    similarity->move(width() / 2 - similarity->width() / 2, int(0.48 * height()));
    similarity->setText(SimilarityText(comparison));
    ShowPerson(comparison.IntelAlarmPeopleInfo);
}

void CFaceShowDeatilWid::ShowPerson(const Person& person)
{
    m_ui->m_pPromteLabel->setText(KestPlayWindow::PlainText(person.Prompt));

    const std::pair<QLabel*, const std::string&> texts[] = {{m_ui->m_pNameLabel, person.Name},
        {m_ui->m_pBirth, person.Birth}, {m_ui->m_pPhone, person.Phone}, {m_ui->m_pZhengjian, person.CertNum},
        {m_ui->m_pZhengjianType, person.CertType}, {m_ui->m_pType, person.FDname},
        {m_ui->m_pShengfen, person.Province}};
    for (const auto& [label, text] : texts) label->setText(OrSlash(text));
    if (!person.Province.empty() && !person.City.empty())
        m_ui->m_pShengfen->setText(KestPlayWindow::PlainText(person.Province + ' ' + person.City));
    m_ui->m_pSex->setText(person.Sex ? tr(GetGenderKey(person.Sex)) : Slash());
    m_ui->m_pThreshold->setText(OrSlash(person.FDThresh ? QString::number(person.FDThresh) : QString()));

    QLabel* const ownFields[][2] = {{m_ui->label_13, m_ui->m_pTag1}, {m_ui->label_15, m_ui->m_pTag2},
        {m_ui->label_18, m_ui->m_pTag3}, {m_ui->label_16, m_ui->m_pTag4}};
    for (size_t i = 0; i < std::size(ownFields); ++i) {
        const protocol::ExtendInfo field =
            i < person.ExtendInfoList.size() ? person.ExtendInfoList[i] : protocol::ExtendInfo();
        const bool isEmpty = field.tag.empty() && field.text.empty();
        ownFields[i][0]->setText(isEmpty ? tr("Tag") + QString::number(i + 1) : OrSlash(field.tag));
        ownFields[i][1]->setText(OrSlash(field.text));
    }

    const int share = int(0.14 * width());
    m_ui->gridLayout->setColumnMinimumWidth(1, share); // short texts leave the second column in its place
    for (QLabel* text : m_ui->widget_FDLib->findChildren<KestGUIToolkit::CLabel*>()) // long ones take it no room
        text->setMinimumWidth(qMin(text->sizeHint().width(), share));
}

} // namespace quorvex

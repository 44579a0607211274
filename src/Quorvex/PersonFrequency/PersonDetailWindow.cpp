#include "Quorvex/PersonFrequency/PersonDetailWindow.h"
#include "Hubstore/Hubstore.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/ShowInfo.h"
#include "Quorvex/Public/NoAttributeWnd.h"
#include "Quorvex/Public/OrSlash.h"
#include "Quorvex/ShowCard/AttributeTexts.h"
#include "Quorvex/ShowCard/ShowPictures.h"
#include "ui_PersonDetailWindow.h"
#include <QCoreApplication>
#include <QKeyEvent>
#include <QTimer>

using KestPlayWindow::ShowInfo;

namespace quorvex {

PersonDetailWindow::PersonDetailWindow(
    QWidget* parent, const QString& title, const Person& person, const CaptureQuestion& ask, Patience patience)
    : DetailWindow(parent, 0.63072914, 0.725), m_ui(std::make_unique<Ui_PersonDetailWindow>()), m_person(person),
      m_ask(ask), m_pause(patience.pause), m_end(patience.limit)
{
    m_ui->setupUi(this);
    SetParts({m_ui->m_pHFPDShowDetailBtnClose, m_ui->verticalLayout_4, m_ui->m_pCameraLabel, m_ui->m_pTimeLabel});
    for (QLabel* label :
        std::initializer_list<QLabel*>{m_ui->m_pPrequencyLabel, m_ui->m_pLabelName, m_ui->m_pLabelNameValue,
            m_ui->m_pLabelGender, m_ui->m_pLabelGenderValue, m_ui->m_pLabelTel, m_ui->m_pLabelTelValue})
        NameByScreen(label, label->objectName());
    m_ui->label_3->setText(title);

    connect(
        m_ui->m_pPageController, &CTargetPageController::SignalPageChanged, this, &PersonDetailWindow::OnChangePage);
    connect(m_ui->m_pPictureFrame, &PicLabelList::SignalPicLabelClickedWithLsh, this,
        &PersonDetailWindow::OnPictrueClicked);
    connect(m_ui->m_pPictureFrame, &CHFPDPicLabelList::SignalHFPDAddFDLibClicked, this,
        &PersonDetailWindow::OnAddFDLibClicked);
    connect(&m_faces, &DevicePictures::Arrived, this, [this](int position, const DevicePictures::Picture& picture) {
        m_pagePictures[size_t(position)] = picture;
        m_ui->m_pPictureFrame->SetPicture(position, picture);
    });
    connect(&m_faces, &DevicePictures::Ended, this, [this](int failures) {
        if (failures & DevicePictures::NotDownloaded) ShowInfo(this, Translate("DownloadingPicturesFailed"));
        if (failures & DevicePictures::NotAPicture) ShowInfo(this, Translate("LoadingPicturesFailed"));
    });
    connect(&m_scene, &DevicePictures::Arrived, this, [this](int, const DevicePictures::Picture& scene) {
        const protocol::PictureRect& face = m_captures[size_t(m_chosen)].faceRect;
        m_ui->m_pImageLabel->ShowPictureByBuffer(
            scene, face, face.IsEmpty() ? PictureView::Whole : PictureView::Framed);
        OpenByClick(m_ui->m_pImageLabel, {scene, face}, "FaceBackgroundPicture");
        ShowCapture(); // not before: the texts would stand beside the picture of another one
    });
    connect(&m_scene, &DevicePictures::Ended, this, [this](int failures) {
        if (failures) ShowInfo(this, Translate("FailedToDownloadThePicture"));
    });
}

PersonDetailWindow::~PersonDetailWindow() = default;

void PersonDetailWindow::ShowContent()
{
    const int sceneWidth = int(0.335 * width());
    m_ui->m_pImageLabel->setFixedSize(sceneWidth, sceneWidth * 9 / 16);
    QLabel* time = m_ui->m_pTimeLabel;
    time->ensurePolished();
    time->setMinimumWidth(time->fontMetrics().horizontalAdvance("2026-01-01 00:00:00")); // that of a capture will come
    ShowPerson();
    const protocol::IntelAlarmFaceInfo* face = GetContent().face;
    ShowAttributes(face ? *face : protocol::IntelAlarmFaceInfo());
    if (face) { // what the alarm tells, until there is more
        ShowScene(m_ui->m_pImageLabel, face->bkPic, face->SubPic);
        OpenByClick(m_ui->m_pImageLabel, face->bkPic, "FaceBackgroundPicture");
    } else {
        SetMoment({});
        m_ui->m_pCameraLabel->clear();
        m_ui->m_pTimeLabel->clear();
    }
    m_ui->m_pPageController->hide();
    m_ui->m_pPictureFrame->ShowText(tr("AskingTheDevice"));
    AskForCaptures();
}

void PersonDetailWindow::AskForCaptures()
{
    KestPlayWindow::InBackground(this, m_ask, [this](const auto& answer) { TakeAnswer(answer); });
}

void PersonDetailWindow::TakeAnswer(const std::optional<Captures>& answer)
{
    const auto tell = [this](const QString& text) { m_ui->m_pPictureFrame->ShowText(text); };
    if (!answer) {
        const bool isBusy = Fundo::Error::GetLastError() == device::noAnswer; // perhaps with gathering them
        tell(QCoreApplication::translate("quorvex::CLFPDAlarmReportWidget", "ObtainingDetailsFailed%1")
                 .arg(Panelstore::CErrorInfoMgr::GetErrorInfo()));
        if (!isBusy || m_end.hasExpired()) return;
    } else if (answer->progress == 100) {
        m_captures = answer->items;
        return m_captures.empty() ? tell(Translate("NoDetails")) : ShowFirstPage();
    } else if (m_end.hasExpired()) {
        return tell(tr("GatheringTakesTooLong"));
    } else {
        tell(tr("DeviceGathers%1").arg(answer->progress));
    }
    QTimer::singleShot(m_pause, this, &PersonDetailWindow::AskForCaptures);
}

static QDateTime ReadTime(const HFPDRecordDataInfo& capture)
{
    return QDateTime::fromString(QString::fromStdString(capture.time), Qt::ISODate);
}

void PersonDetailWindow::ShowFirstPage()
{
    const int count = int(m_captures.size());
    m_ui->m_pPageController->show();
    m_ui->m_pPageController->SetPageInfo(CountPages(count), count);
    LoadScene();
}

void PersonDetailWindow::ShowPerson()
{
    m_ui->m_pPrequencyLabel->setText(Translate("Frequency") + ' ' + QString::number(m_person.frequency));
    m_ui->m_pLabelName->setText(Translate("TheName"));
    m_ui->m_pLabelNameValue->setText(OrSlash(m_person.name));
    m_ui->m_pLabelGender->setText(Translate("Gender"));
    m_ui->m_pLabelGenderValue->setText(Translate(GetGenderKey(m_person.sex)));
    m_ui->m_pLabelTel->setText(Translate("Contact"));
    m_ui->m_pLabelTelValue->setText(
        m_person.phone.empty() ? Translate("Unknown") : KestPlayWindow::PlainText(m_person.phone));
    m_ui->m_pWidgetProp->setVisible(m_person.isKnown);
    if (GetContent().withAttributes) return;
    qDeleteAll(findChildren<CQuorixPropItem*>()); // hidden they would keep their room
    auto* none = new CNoAttributeWnd;
    none->setFixedSize(int(0.12 * width()), int(0.1321004 * height()));
    m_ui->horizontalLayout->insertWidget(0, none);
}

void PersonDetailWindow::OnChangePage(uint page)
{
    const Page shown = CutPage(int(page), int(m_captures.size()));
    m_pageStart = shown.first;
    std::vector<PicTexts> texts;
    std::vector<std::string> urls;
    for (int i = shown.first; i < shown.end; ++i) {
        const HFPDRecordDataInfo& capture = m_captures[size_t(i)];
        texts.push_back({CameraName(capture), KestPlayWindow::PlainText(capture.time)});
        urls.push_back(capture.facePicUrl);
    }
    m_ui->m_pPictureFrame->AddPictures(texts);
    m_ui->m_pPictureFrame->SelectLabel(m_chosen - shown.first);
    m_pagePictures.assign(urls.size(), nullptr);
    m_faces.DownloadPictures(GetContent().alarm->deviceID, urls);
}

void PersonDetailWindow::OnPictrueClicked(int position) { Choose(m_pageStart + position); }

void PersonDetailWindow::Choose(int capture)
{
    m_chosen = capture;
    SetMoment({}); // until its scene comes: the buttons would lead to the former one
    LoadScene();
}

void PersonDetailWindow::LoadScene()
{
    m_scene.DownloadPictures(GetContent().alarm->deviceID, {m_captures[size_t(m_chosen)].bigPicUrl});
}

void PersonDetailWindow::keyPressEvent(QKeyEvent* event)
{
    const int step = m_ui->m_pPictureFrame->FindStep(*event);
    if (!step || m_captures.empty()) return DetailWindow::keyPressEvent(event);
    const int next = m_ui->m_pPageController->Walk(m_chosen, step);
    if (next == m_chosen) return;
    Choose(next);
    m_ui->m_pPictureFrame->SelectLabel(next - m_pageStart);
}

void PersonDetailWindow::ShowCapture()
{
    const HFPDRecordDataInfo& capture = m_captures[size_t(m_chosen)];
    m_ui->m_pCameraLabel->setText(CameraName(capture));
    m_ui->m_pTimeLabel->setText(KestPlayWindow::PlainText(capture.time));
    SetMoment({{}, ReadTime(capture), GetContent().alarm->deviceID, QString::fromStdString(capture.channel).toInt()});
    if (!GetContent().withAttributes) return;

    protocol::IntelAlarmFaceInfo face;
    face.Sex = m_person.name.empty() ? ParseGender(capture.gender) : m_person.sex;
    face.AgeGroup = ParseAgeGroup(capture.age);
    face.Glass = ParseGlasses(capture.glasses);
    face.Mask = ParseMask(capture.mask);
    face.Expression = ParseExpression(capture.expression);
    face.Smile = ParseSmile(capture.smile);
    face.Beard = ParseBeard(capture.beard);
    ShowAttributes(face);
}

void PersonDetailWindow::OnAddFDLibClicked(int position)
{
    if (const DevicePictures::Picture picture = m_pagePictures[size_t(position)])
        Enrol(QByteArray::fromStdString(picture->data));
}

QString PersonDetailWindow::CameraName(const HFPDRecordDataInfo& capture) const
{
    const std::string name = Fundo::CSingleton<hubstore::CDeviceInfoManger>::Instance()->getGroupCameraName(
        capture.channel, GetContent().alarm->deviceID);
    return name.empty() ? tr("CameraIsGone") : KestPlayWindow::PlainText(name);
}

} // namespace quorvex

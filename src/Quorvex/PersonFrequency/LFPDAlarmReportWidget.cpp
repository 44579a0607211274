#include "Quorvex/PersonFrequency/LFPDAlarmReportWidget.h"
#include "PlayWindow/AskDevice.h"
#include "PlayWindow/ShowInfo.h"
#include "Quorvex/PersonFrequency/LFPDNoAppearanceDetails.h"
#include "Quorvex/PersonFrequency/LFPDShowDetailWid.h"
#include "Quorvex/ShowCard/AttributeTexts.h"
#include "ui_CLFPDAlarmReportWidget.h"

using KestPlayWindow::showInfo;

namespace quorvex {

std::optional<CLFPDAlarmReportWidget::Result> CLFPDAlarmReportWidget::RequestPage(
    QWidget* parent, const AlarmPointer& alarm, int page)
{
    Featurix::LFPDSearchTaskDescription description;
    description.facelibDataIndex = alarm->alarmInfo.LFPD.LFPDFacelibDataIndex;
    description.resultPosition = (page - 1) * s_pageSize;
    description.maxResults = s_pageSize;
    const QPointer<QWidget> self = parent;
    auto answer = KestPlayWindow::AskDevice<Result>(
        parent, tr("Searching"), [deviceID = alarm->deviceID, description](const std::atomic<bool>& isCancelled) {
            return SearchTask(deviceID, description, {isCancelled});
        });
    if (!self || answer.isCancelled) return {};
    if (!answer.content) showInfo(parent, tr("SearchFailed") + Panelstore::CErrorInfoMgr::GetErrorInfo());
    else if (answer.content->items.empty()) showInfo(parent, tr("NoFileFound"));
    else return std::move(answer.content);
    return {};
}

CLFPDAlarmReportWidget::CLFPDAlarmReportWidget(
    QWidget* parent, const CardContent& content, const Result& firstPage, QSize screen)
    : SizedWindow(parent, 0.6171875, 0.7287037), m_ui(std::make_unique<Ui_CLFPDAlarmReportWidget>()), m_content(content)
{
    m_ui->setupUi(this);
    SetFrame(m_ui->m_pBtnReportClose, m_ui->verticalLayout);
    FitTo(screen);
    connect(&m_faces, &DevicePictures::Arrived, m_ui->m_pPictureFrame, &PicLabelList::SetPicture);
    connect(&m_faces, &DevicePictures::Ended, this, [this](int failures) {
        if (failures & DevicePictures::NotDownloaded) showInfo(this, tr("FailedToGetThePicture"));
    });

    const int total = std::max(firstPage.totalMatches, int32_t(firstPage.items.size()));
    m_ui->m_pPageController->SetPageInfo(CountPages(total), total);
    ShowPersons(1, firstPage);
    m_ui->m_pPictureFrame->setFocus(); // else the close button has it

    // Not out of the signals: both slots wait for the device, and this window may go meanwhile.
    connect(m_ui->m_pPageController, &CTargetPageController::SignalPageChanged, this,
        &CLFPDAlarmReportWidget::OnChangePage, Qt::QueuedConnection);
    connect(m_ui->m_pPictureFrame, &PicLabelList::SignalPicLabelClicked, this,
        &CLFPDAlarmReportWidget::OnGetDetailClicked, Qt::QueuedConnection);
}

CLFPDAlarmReportWidget::~CLFPDAlarmReportWidget() = default;

void CLFPDAlarmReportWidget::OnChangePage(uint page)
{
    const QPointer<CLFPDAlarmReportWidget> self = this;
    const auto result = RequestPage(this, m_content.alarm, int(page));
    if (!self) return;
    if (result) ShowPersons(int(page), *result);
    else m_ui->m_pPageController->ShowPage(m_page);
}

void CLFPDAlarmReportWidget::ShowPersons(int page, const Result& result)
{
    m_page = page;
    m_persons = result.items;
    if (m_persons.size() > s_pageSize) m_persons.resize(s_pageSize); // a device may tell more than it was asked for
    std::vector<std::string> urls;
    for (const HFPDSearchTaskInfo& person : m_persons) urls.push_back(person.picUrl);
    m_ui->m_pPictureFrame->AddPersonCards(m_persons);
    m_faces.Fetch(m_content.alarm->deviceID, urls);
}

void CLFPDAlarmReportWidget::OnGetDetailClicked(int position)
{
    if (size_t(position) >= m_persons.size()) return; // another page is shown by now
    const HFPDSearchTaskInfo person = m_persons[size_t(position)];
    if (person.frequency == 0) {
        delete m_details;
        m_details = new CLFPDNoAppearanceDetails(this, person.name, ScreenSize());
        m_details->show();
        return;
    }
    Featurix::LFPDDetailDescription description;
    description.facelibDataIndex = m_content.alarm->alarmInfo.LFPD.LFPDFacelibDataIndex;
    description.detailKey1 = person.detailKey1;
    description.detailKey2 = person.detailKey2;
    const QPointer<CLFPDAlarmReportWidget> self = this;
    const Captures captures =
        FetchCaptures(this, [deviceID = m_content.alarm->deviceID, description](const Patience& patience) {
            return SearchRecordData(deviceID, description, patience);
        });
    if (!self || captures.empty()) return;
    delete m_details;
    auto* window =
        new CLFPDShowDetailWid(this, {person.name, person.phone, ParseGender(person.sex), person.frequency, captures});
    m_details = window;
    window->Open(m_content, ScreenSize());
}

} // namespace quorvex

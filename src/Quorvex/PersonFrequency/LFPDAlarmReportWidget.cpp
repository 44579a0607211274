#include "Quorvex/PersonFrequency/LFPDAlarmReportWidget.h"
#include "PlayWindow/ShowInfo.h"
#include "Quorvex/PersonFrequency/DeviceTime.h"
#include "Quorvex/PersonFrequency/LFPDNoAppearanceDetails.h"
#include "Quorvex/PersonFrequency/LFPDShowDetailWid.h"
#include "Quorvex/ShowCard/AttributeTexts.h"
#include "ui_CLFPDAlarmReportWidget.h"
#include <QCoreApplication>
#include <QTimer>

using KestPlayWindow::ShowInfo;

namespace quorvex {

static QString SearchText(const char* key)
{
    return QCoreApplication::translate("quorvex::CLFPDFileSearchController", key);
}

CLFPDAlarmReportWidget::CLFPDAlarmReportWidget(QWidget* parent, const CardContent& content, QSize screen)
    : SizedWindow(parent, 0.6171875, 0.7287037), m_ui(std::make_unique<Ui_CLFPDAlarmReportWidget>()), m_content(content)
{
    m_ui->setupUi(this);
    SetFrame(m_ui->m_pBtnReportClose, m_ui->verticalLayout);
    FitTo(screen);
    connect(&m_faces, &DevicePictures::Arrived, m_ui->m_pPictureFrame, &PicLabelList::SetPicture);
    connect(&m_faces, &DevicePictures::Ended, this, [this](int failures) {
        if (failures & DevicePictures::NotDownloaded)
            ShowInfo(this, tr("FailedToGetThePicture") + ": " + Panelstore::CErrorInfoMgr::GetErrorInfo());
    });
    connect(m_ui->m_pPageController, &CTargetPageController::SignalPageChanged, this,
        &CLFPDAlarmReportWidget::OnChangePage);
    connect(m_ui->m_pPictureFrame, &PicLabelList::SignalPicLabelClickedWithLsh, this,
        &CLFPDAlarmReportWidget::OnGetDetailClicked);
    m_ui->m_pPictureFrame->setFocus(); // for Enter
    m_ui->m_pPageController->hide();   // until it is known how many pages there are
    OnChangePage(1);
}

CLFPDAlarmReportWidget::~CLFPDAlarmReportWidget() = default;

void CLFPDAlarmReportWidget::OnChangePage(uint page)
{
    m_wantedPage = int(page);
    m_search.End();
    m_end = QDeadlineTimer(std::chrono::minutes(10));
    if (m_wantedPage == m_page) return ShowPersons();
    m_faces.Cancel();
    m_ui->m_pPictureFrame->ShowText(SearchText("Searching"));
    RequestPage();
}

void CLFPDAlarmReportWidget::RequestPage()
{
    Featurix::LFPDSearchTaskDescription description;
    description.facelibDataIndex = m_content.alarm->alarmInfo.LFPD.LFPDFacelibDataIndex;
    description.resultPosition = (m_wantedPage - 1) * s_pageSize;
    description.maxResults = s_pageSize;
    QObject* const owner = m_search.Renew();
    KestPlayWindow::InBackground(
        owner, [deviceID = m_content.alarm->deviceID, description] { return SearchTask(deviceID, description); },
        [=](const auto& result) {
            if (!result || IsFinished(*result)) return TakePage(result);
            if (!m_end.hasExpired()) return QTimer::singleShot(1000, owner, [this] { RequestPage(); });
            Fundo::Error::SetLastError(device::noAnswer);
            TakePage({});
        });
}

void CLFPDAlarmReportWidget::TakePage(const std::optional<Result>& result)
{
    if (!result || result->items.empty()) {
        const QString reason =
            result ? tr("NoFileFound") : SearchText("SearchFailed") + Panelstore::CErrorInfoMgr::GetErrorInfo();
        if (!m_page) return m_ui->m_pPictureFrame->ShowText(reason);
        ShowInfo(this, reason);
        m_ui->m_pPageController->ShowPage(m_page);
        return OnChangePage(uint(m_page)); // back to the page before
    }
    m_persons = result->items;
    if (m_persons.size() > s_pageSize) m_persons.resize(s_pageSize); // a device may tell more than it was asked for
    if (std::exchange(m_page, m_wantedPage)) return ShowPersons();
    const int total = std::max(result->totalMatches, int32_t(result->items.size()));
    m_ui->m_pPageController->show();
    m_ui->m_pPageController->SetPageInfo(CountPages(total), total); // tells that the first page is to be shown
}

void CLFPDAlarmReportWidget::ShowPersons()
{
    const std::string alarmTime = FormatLFPDTime(m_content.alarm->alarmInfo.LFPD.time);
    std::vector<std::string> urls;
    for (const HFPDSearchTaskInfo& person : m_persons) {
        if (m_chosen < 0 && person.time == alarmTime) m_chosen = PageStart() + int(urls.size()); // it tells of them
        urls.push_back(person.picUrl);
    }
    m_ui->m_pPictureFrame->AddPersonCards(m_persons);
    m_ui->m_pPictureFrame->SelectLabel(m_chosen - PageStart());
    m_faces.DownloadPictures(m_content.alarm->deviceID, urls);
}

int CLFPDAlarmReportWidget::PageStart() const { return (m_page - 1) * s_pageSize; }

void CLFPDAlarmReportWidget::keyPressEvent(QKeyEvent* event)
{
    const int step = m_ui->m_pPictureFrame->FindStep(*event);
    if (!step || !m_page) return SizedWindow::keyPressEvent(event);
    m_chosen = m_ui->m_pPageController->Walk(m_chosen, step);
    m_ui->m_pPictureFrame->SelectLabel(m_chosen - PageStart()); // or later, when its page has come
}

void CLFPDAlarmReportWidget::OnGetDetailClicked(int position)
{
    m_chosen = PageStart() + position;
    const HFPDSearchTaskInfo& person = m_persons[size_t(position)];
    delete m_details;
    if (person.frequency == 0) {
        m_details = new CLFPDNoAppearanceDetails(this, person.name, ScreenSize());
        return m_details->show();
    }
    Featurix::LFPDDetailDescription description;
    description.facelibDataIndex = m_content.alarm->alarmInfo.LFPD.LFPDFacelibDataIndex;
    description.detailKey1 = person.detailKey1;
    description.detailKey2 = person.detailKey2;
    auto* window = new CLFPDShowDetailWid(this, {person.name, person.phone, ParseGender(person.sex), person.frequency},
        [deviceID = m_content.alarm->deviceID, description] { return SearchRecordData(deviceID, description); });
    m_details = window;
    connect(window, &DetailWindow::CameraClicked, this, &CLFPDAlarmReportWidget::CameraClicked);
    window->Open(m_content, ScreenSize());
}

} // namespace quorvex

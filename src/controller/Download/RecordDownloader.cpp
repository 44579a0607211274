#include "controller/Download/RecordDownloader.h"
#include "Device/DeviceBlock.h"
#include "Device/Errors.h"
#include "Kest7310/Kest7310.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/Leftovers.h"
#include "PlayWindow/MediaFiler.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "QXNetSDK/QXNetSDK.h"
#include <QDir>
#include <cstring>

namespace KestPlayWindow {

using Event = CPlaybackDownloadEvent;

CRecordDownloader::CRecordDownloader(const RecordDownloadItem& record, const std::string& requestBody)
    : m_record(record), m_strRequestBody(requestBody),
      m_host(Fundo::CSingleton<CPlayWndHostContext>::Instance()->GetLocalDataManager()), m_fileSize(record.fileSize)
{
}

CRecordDownloader::~CRecordDownloader()
{
    Close();
    if (m_partial) m_partial->remove();
}

void CRecordDownloader::StartDownload()
{
    Close(); // the last one has ended, but its thread may not have
    m_isStopping = false;
    m_isDownloading = true;
    Tell(Event::Progress);
    Tell(Event::Started);
    m_thread = std::thread(&CRecordDownloader::Run, this);
}

void CRecordDownloader::StopDownload(bool, int, int)
{
    m_isStopping = true;
    if (m_thread.joinable()) m_thread.join();
}

std::string CRecordDownloader::GetLastDownloadFilePath() const
{
    std::lock_guard lock(m_mutex);
    return m_path.toStdString();
}

void CRecordDownloader::Run()
{
    const bool isDone = TakePath() && Fetch();
    const Fundo::Error::ErrorCode error = Fundo::Error::GetLastError();
    if (m_partial) SetAside(*m_partial);
    m_isDownloading = false;
    if (isDone) Tell(Event::FileFinished);
    if (isDone) Tell(Event::Completed);
    else if (m_isStopping) Tell(Event::StoppedByUser);
    else Tell(Event::Failed, error);
}

// Until it is complete, the file is hidden beside its place, where nobody else can make one of that name.
bool CRecordDownloader::TakePath()
{
    if (m_partial && TakeAgain(*m_partial)) return true;
    m_partial.reset(); // somebody has deleted it, or its folder
    const auto* config = m_host ? m_host->GetVideoSystemConfig() : nullptr;
    const QString folder = QString::fromStdString(config ? config->GetDownloadFolder() : std::string());
    QDir().mkpath(folder);
    const int longest = 180; // bytes: a file's name has 255, and times, a number and endings may follow
    QString name = CleanName(m_record.fileName, longest);
    if (name.endsWith(".mp4")) name.chop(4);
    const QString other = CleanName(m_record.camera->GetName(), longest)
        + QString::fromStdString(Fundo::TimeUtil::TimeT2StrShortDatetime(m_record.begin) + '-'
            + Fundo::TimeUtil::TimeT2StrShortDatetime(m_record.end) + '-');
    for (int number = 1; number < 10000; name = other + QString::number(number++)) {
        auto partial = std::make_unique<QFile>(folder + '.' + name + ".mp4" + unfinishedEnding);
        const QString path = folder + name + ".mp4";
        const bool isOurs = MakeUnfinished(*partial);
        if (!partial->exists()) break;
        if (isOurs && !QFile::exists(path)) {
            m_partial = std::move(partial);
            std::lock_guard lock(m_mutex);
            m_path = path;
            return true;
        }
        if (isOurs) partial->remove();
    }
    Fundo::Error::SetLastError(device::fileNotWritten);
    return false;
}

static std::pair<int, int> getUpnpInfo(int login, const std::string& address) // of HTTP and RTSP
{
    const std::pair usual(80, 554);
    const int inEffect = 3;
    NET_DVR_UPNP_NAT_STATE state{};
    if (!NET_DVR_GetUpnpNatState(login, &state)) {
        device::ReportFailure("NET_DVR_GetUpnpNatState");
        return usual;
    }
    const std::string mapping = device::ReadBlock(login, -1, device::portMappingBlock);
    if (mapping.empty()) return usual;
    uint16_t isMapped = 0;
    std::memcpy(&isMapped, mapping.data() + 4, sizeof isMapped);
    const NET_DVR_UPNP_PORT &http = state.ports[0], &rtsp = state.ports[2];
    const std::string outside(http.externalAddress, strnlen(http.externalAddress, sizeof http.externalAddress));
    if (isMapped && http.enabled && http.status == inEffect && outside == address)
        return {http.externalPort, rtsp.externalPort};
    return {http.internalPort, rtsp.internalPort};
}

bool CRecordDownloader::Fetch()
{
    const ElementDeviceRecord device = m_record.camera->GetDeviceRecord();
    const auto ports = QtConcurrent::run( // elsewhere: whoever stops this waits for it
        DevicePool::Instance(), getUpnpInfo, m_record.camera->GetUserID(0), device.address);
    while (!ports.isFinished()) {
        if (m_isStopping) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    Fundo::libcurlUtil::libcurlRequestParam request = MakeRequest(device, ports.result());
    for (int attempts = 3; !Fundo::libcurlUtil::libcurlRequest(request);)
        if (!--attempts || m_isStopping) return false;
    const auto fail = [](const Fundo::Error::ErrorCode& error) {
        Fundo::Error::SetLastError(error);
        return false;
    };
    m_fileSize = m_partial->size();
    if (!m_fileSize) return fail(device::nothingRecorded);
    if (!IsRecord(m_partial->fileName().toStdString())) {
        m_partial->resize(0); // the next start fetches it anew
        return fail(device::recordNotUsable);
    }
    const QString base = m_path.chopped(4); // another program may have taken the name meanwhile
    const QString path = GiveFreeName(m_partial->fileName(),
        [&](int number) { return base + (number ? '-' + QString::number(number) : QString()) + ".mp4"; });
    if (path.isEmpty()) return fail(device::fileNotWritten);
    m_partial.reset();
    std::lock_guard lock(m_mutex);
    m_path = path;
    return true;
}

// The record's address, with the place where we reach its device.
static std::string Readdress(const std::string& address, const std::string& place)
{
    const size_t scheme = address.find("://");
    if (scheme == std::string::npos) return place;
    const size_t path = address.find("/Streaming", scheme + 3);
    return "rtsp://" + place + (path == std::string::npos ? std::string() : address.substr(path));
}

Fundo::libcurlUtil::libcurlRequestParam CRecordDownloader::MakeRequest(
    const ElementDeviceRecord& device, const Ports& ports) const
{
    const auto [http, rtsp] = ports;
    const bool needsBrackets =
        device.address.find(':') != std::string::npos && device.address.find('[') == std::string::npos;
    Fundo::libcurlUtil::libcurlRequestParam request;
    request.address = needsBrackets ? '[' + device.address + ']' : device.address;
    request.port = http;
    request.user = device.userName;
    request.password = device.password;
    request.file = Fundo::UTF8ToLocal(m_partial->fileName().toStdString());
    request.userData = const_cast<CRecordDownloader*>(this);
    request.progress = recvProgressFunc;
    request.url = "http://" + request.address + ':' + std::to_string(http) + "/Korva/ContentMgmt/download";
    if (m_strRequestBody.empty()) {
        request.header = "Content-Type: video/mp4";
        // Not encoded: devices expect it so.
        request.url += "?playbackURI=" + Readdress(m_record.address, request.address + ':' + std::to_string(rtsp));
    } else {
        request.method = 1;
        request.header = "Content-Type: application/xml";
        request.body = m_strRequestBody;
    }
    return request;
}

int64_t CRecordDownloader::recvProgressFunc(void* self, double total, double now, double, double)
{
    auto& downloader = *static_cast<CRecordDownloader*>(self);
    if (total > 0) {
        downloader.m_nProgress = uint32_t(now * 100 / total);
        downloader.m_fileSize = int64_t(total);
    }
    return downloader.m_isStopping;
}

void CRecordDownloader::Tell(int32_t state, const Fundo::Error::ErrorCode& error)
{
    Rewindo::CDownloaderObserver::Param param;
    param.state = state;
    param.value1 = int32_t(m_nProgress);
    param.record = m_record.camera->GetChannelRecord();
    param.filePath = GetLastDownloadFilePath();
    param.begin = m_record.begin;
    param.end = m_record.end;
    param.error = error;
    emit signalUpdateDownloadState(CPlaybackDownloadEvent(param));
}

} // namespace KestPlayWindow

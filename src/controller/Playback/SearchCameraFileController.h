#pragma once
#include "PlayWindow/CloudSearch.h"
#include "controller/Playback/AbstractSearchFileController.h"
#include <QDate>
#include <set>

namespace KestPlayWindow {

// Finds the records of one camera, microphone or analysis task.
class CSearchCameraFileController : public CAbstractSearchFileController {
    Q_OBJECT

public:
    explicit CSearchCameraFileController(QObject* parent);
    ~CSearchCameraFileController() override;

    // Times are seconds since 1970, by the recorder's clock. False: refused, which is told by message and signals.
    bool SearchRecordFiles(kest7310::IElement* element, int64_t begin, int64_t end);
    // Searches the records of a microphone beside those of its camera: what was found before stays.
    bool SearchAudioRecordFiles(kest7310::IElement* element, int64_t begin, int64_t end);
    // Incremental: looks only for the first days in a row that are not known yet and keeps what it has found. False
    // also when all are known; today never is.
    bool SearchRecordFilesByDays(kest7310::IElement* element, int64_t begin, int64_t end, bool incremental)
    {
        return SearchByDays(element, begin, end, incremental, false);
    }
    bool SearchAudioRecordFilesByDays(kest7310::IElement* element, int64_t begin, int64_t end, bool incremental)
    {
        return SearchByDays(element, begin, end, incremental, true);
    }
    // Of a cash machine: by the kind of record, and by what the machine has noted.
    bool SearchRecordFilesByATMInfo(kest7310::IElement* camera, int64_t begin, int64_t end, int fileType, int infoType,
        const QString& text, int transactionType, uint32_t machine);
    // In the cloud, beside what else was found, for a session of its own. The second comes back when it has ended.
    bool SearchPlinqRecordFiles(kest7310::IElement* camera, int64_t begin, int64_t end);
    bool SearchPlinqRecordFilesSync(kest7310::IElement* camera, int64_t begin, int64_t end);
    std::string GetPlinqSearchSession() const { return m_cloud ? m_cloud->GetSession() : std::string(); }
    void FreePlinqSession();
    bool IsComplete() const; // the last day that was searched is over, and all of it is known

    void InterruptSearch() override;
    void ClearFiles() override;
    void ClearFilesByTime(int64_t begin, int64_t end);           // those that lie between these times
    void SetClearFilesAll();                                     // the next search drops what others have found
    bool GetFiles(Rewindo::PlaybackFiles& files) const override; // the oldest first
    bool GetAudioFiles(Rewindo::PlaybackFiles& files) const; // those of a microphone, also when a camera was searched
    bool HasFileInTimeRange(int64_t begin, int64_t end) const;
    uint64_t CalculateTotalSizeByTime(int64_t begin, int64_t end) const override;
    uint64_t CalculateTotalSizeByTime(bool& isWhole, int64_t begin, int64_t end) const; // true: there are no gaps
    QString GetSearchFailedText() const override { return tr("SearchingTheFileFailed"); }
    void FreeSession() { m_search.FreeSession(); }

    kest7310::IElement* GetElement() const { return m_element; } // null: nothing was searched
    std::string GetElementName() const { return m_element ? m_element->GetName() : std::string(); }
    std::string GetElementGUID() const { return m_element ? m_element->GetID() : std::string(); }
    int64_t GetBeginTime() const { return m_begin; }                      // -1: nothing was searched
    int64_t GetEndTime() const { return m_end; }                          // -1: nothing was searched
    std::string GetSession() const { return m_search.GetPlinqSession(); } // the cloud's
    int GetSearchStreamType() const { return m_streamType; }

private:
    bool SearchByDays(kest7310::IElement* element, int64_t begin, int64_t end, bool incremental, bool isSound);
    bool SearchRecords(Rewindo::SearchCameraRecordFilesParam param);
    CloudSearch& Cloud();
    void Forget() override;
    void ForgetAsked(); // after a search that has not succeeded
    void ForgetDays(const QDate& first, const QDate& last);
    const Rewindo::CBaseSearchFile& GetSearch() const; // the search for the element's kind

    Rewindo::CSearchFileCamera m_search;
    Rewindo::CSearchAduioRecord m_audioSearch;
    Rewindo::CSearchFileTask m_taskSearch;
    const std::array<Rewindo::CBaseSearchFile*, 3> m_searches{&m_search, &m_audioSearch, &m_taskSearch};
    kest7310::IElement* m_element = nullptr;
    int64_t m_begin = -1, m_end = -1;
    int m_streamType = 0;
    std::unique_ptr<CloudSearch> m_cloud;
    std::set<QDate> m_known;         // days whose records were found, or are searched now
    std::pair<QDate, QDate> m_asked; // the first and the last that are searched now
};

} // namespace KestPlayWindow

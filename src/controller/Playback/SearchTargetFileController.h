#pragma once
#include "Rewindo/TargetSearch.h"
#include "controller/Playback/AbstractSearchFileController.h"

namespace KestPlayWindow {

// Finds when somebody has crossed a line or was in an area.
class CSearchTargetFileController : public CAbstractSearchFileController {
    Q_OBJECT

public:
    explicit CSearchTargetFileController(QObject* parent);
    ~CSearchTargetFileController() override;
    static std::string IsoTime(int64_t time); // local time with its offset, for the hour that comes twice
    bool SearchRecordFilesTarget(const Rewindo::SearchTargetRecordFilesParam& param);
    Rewindo::PlaybackFiles GetSearchTargetFiles() const { return m_search.GetSearchTargetFiles(); }
    std::vector<Rewindo::SearchFilesTargetCond> GetSearchFiles() const { return m_search.GetSearchFiles(); }

    void InterruptSearch() override { m_search.InterruptSearch(); }
    void ClearFiles() override { m_search.ClearFiles(); }
    bool GetFiles(Rewindo::PlaybackFiles& files) const override { return m_search.GetFiles(files); }
    uint64_t CalculateTotalSizeByTime(int64_t, int64_t) const override { return 0; }
    QString GetSearchFailedText() const override { return tr("SearchingTheFileFailed"); }

private:
    Rewindo::CSearchFileTarget m_search;
};

} // namespace KestPlayWindow

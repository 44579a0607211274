#pragma once
#include "Rewindo/TagSearch.h"
#include "controller/Playback/AbstractSearchFileController.h"

namespace KestPlayWindow {

// The tags of a camera: names that its recorder keeps for moments in the records. They are counted by time.
class CSearchLabelFileController : public CAbstractSearchFileController {
    Q_OBJECT

public:
    static constexpr uint32_t noTag = 0xFFFFFFFF;
    explicit CSearchLabelFileController(QObject* parent);
    ~CSearchLabelFileController() override;

    // Finds the tags within the files whose name contains the text. False also when there are no files.
    bool SearchLabelFiles(kest7310::ICamera* camera, const Rewindo::PlaybackFiles& files, const std::string& text = {});
    // Changes of tags wait for the device, and tell the user what has become of it: this object may be gone afterwards.
    // A change that the user doesn't wait for counts as failed; the tags are read again when it has ended.
    uint32_t AddLabel(int64_t time, int streamHandle, const std::string& name); // returns the tag's index, or noTag
    // Refused while it searches: the index is one of the former list.
    bool ModifyLabel(uint32_t index, const std::string& name);
    bool DeleteLabel(uint32_t index);
    kest7310::ICamera* GetCamera() const { return m_camera; } // null: nothing was searched

    void InterruptSearch() override { m_search->InterruptSearch(); }
    void ClearFiles() override;
    bool GetFiles(Rewindo::PlaybackFiles& files) const override;
    uint64_t CalculateTotalSizeByTime(int64_t, int64_t) const override { return 0; }
    QString GetSearchFailedText() const override { return tr("SearchingTagFilesFailed"); }

signals:
    void SignalInsertLabelFile(uint uIndex);
    void SignalDeleteLabelFile(uint uIndex);
    void SignalModifyLabelName(uint uIndex, std::string strName);

private:
    using Search = Rewindo::CSearchLabelFile;
    // Calls tellList when the tag was changed and the list is still the one that counts it.
    bool Order(const std::function<bool(Search&)>& order, const std::function<void()>& tellList, const char* done,
        const char* failure);
    bool SearchAgain();
    void LeaveSearch(); // to an order that still counts its tags
    void Forget() override { m_camera = nullptr; }

    std::shared_ptr<Search> m_search; // an order may outlive this object
    kest7310::ICamera* m_camera = nullptr;
    std::vector<Rewindo::CPlaybackFile> m_files; // where tags are searched: only the times count
    std::string m_text;
    bool m_isOrdering = false;
};

} // namespace KestPlayWindow

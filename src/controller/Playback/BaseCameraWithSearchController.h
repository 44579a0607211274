#pragma once
#include "controller/Playback/AbstractSearchFileController.h"
#include "controller/Playback/BaseCameraPlaybackController.h"

namespace KestPlayWindow {

// Plays the records of one camera, and knows the searches that have found them. Those belong to their parents.
class CBaseCameraWithSearchController : public CBaseCameraPlaybackController {
    Q_OBJECT

public:
    using CBaseCameraPlaybackController::CBaseCameraPlaybackController;
    void SetSearchFileController(CAbstractSearchFileController* search) { m_files = search; }
    CAbstractSearchFileController* GetSearchFileController() const { return m_files; } // null: there is none any more
    void SetSearchLabelController(CAbstractSearchFileController* search) { m_tags = search; }
    CAbstractSearchFileController* GetSearchLabelController() const { return m_tags; }

    using CBaseCameraPlaybackController::Clear;
    virtual void Clear(bool clearTags)
    {
        const QPointer<QObject> self = this;
        CBaseCameraPlaybackController::Clear();
        if (self && clearTags && m_tags) m_tags->ClearSearch();
    }

private:
    QPointer<CAbstractSearchFileController> m_files, m_tags;
};

} // namespace KestPlayWindow

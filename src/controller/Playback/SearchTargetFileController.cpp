#include "controller/Playback/SearchTargetFileController.h"
#include <QPointer>

namespace KestPlayWindow {

CSearchTargetFileController::CSearchTargetFileController(QObject* parent) : CAbstractSearchFileController(parent)
{
    m_search.RegisterObserver(this);
}

CSearchTargetFileController::~CSearchTargetFileController() { m_search.AsyncUnregisterObserver(this); }

bool CSearchTargetFileController::SearchRecordFilesTarget(const Rewindo::SearchTargetRecordFilesParam& param)
{
    const std::string name = param.camera ? param.camera->GetName() : std::string();
    return Search(name, [&] { return m_search.SearchRecordFilesTarget(param); });
}

void CSearchTargetFileController::ClearSearch()
{
    const QPointer<QObject> self = this;
    InterruptSearch();
    emit SignalAboutToClearSearch();
    if (!self) return;
    ClearFiles();
    emit SignalClearSearch();
}

} // namespace KestPlayWindow

/*
 * Runs searches for targets under the name of their camera, or an empty name without one, and
 * writes times as text for them.
 */
#include "controller/Playback/SearchTargetFileController.h"
#include <QDateTime>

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

std::string CSearchTargetFileController::IsoTime(int64_t time)
{
    const QDateTime local = QDateTime::fromSecsSinceEpoch(time);
    // Qt::ISODate writes no offset for plain local time; with a fixed offset the text ends in one,
    // such as +02:00.
    return local.toOffsetFromUtc(local.offsetFromUtc()).toString(Qt::ISODate).toStdString();
}

} // namespace KestPlayWindow

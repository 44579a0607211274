#include "Quorvex/SavePicToLocal/QuorixSavePicMgr.h"
#include "PlayWindow/InBackground.h"
#include "PlayWindow/ShowInfo.h"
#include "Quorvex/SavePicToLocal/PictureWriter.h"
#include <QApplication>
#include <QEventLoop>

namespace quorvex {

static void Tell(const QString& text)
{
    FUNDO_LOG(Error, "%s", qUtf8Printable(text));
    KestPlayWindow::ShowInfo(QApplication::activeWindow(), text); // the dashboard may have been closed
}

QuorixSavePicMgr::QuorixSavePicMgr(QObject* parent, const SavingLimits& limits)
    : QObject(parent), m_limits(limits), m_writer(std::make_shared<PictureWriter>(m_root))
{
    m_patience.setSingleShot(true);
    m_patience.setInterval(m_limits.answer);
    connect(&m_patience, &QTimer::timeout, this, [this] { TellFailure({}, tr("DriveDoesNotAnswer")); });
    connect(qApp, &QCoreApplication::aboutToQuit, this, &QuorixSavePicMgr::Finish);
}

void QuorixSavePicMgr::SetSavePath(const QString& root)
{
    if (root == m_root) return;
    m_root = root;
    m_writer = std::make_shared<PictureWriter>(root);
    m_isWriting = false;
    m_patience.stop();
    m_told.clear();
    WriteNext();
}

void QuorixSavePicMgr::AddSavePicTask(const SavePicRequest& request)
{
    if (!m_enabled) return;
    if (!request.picture) {
        FUNDO_LOG(Error, "pPic is nullptr, strPicName:%s", qPrintable(request.file));
        return;
    }
    protocol::PicBinary& picture = *request.picture;
    if (picture.saved || picture.data.empty()) return;
    if (!MakeRoom(picture)) {
        picture.saved = true; // given up, also for the alarm's other cards
        if (++m_dropped == 1) TellDropped();
        return;
    }
    m_waiting.push_back(request);
    WriteNext();
}

bool QuorixSavePicMgr::MakeRoom(const protocol::PicBinary& picture)
{
    if (!m_requests.contains(&picture)) {
        if (m_waitingBytes + picture.data.size() > m_limits.waitingBytes) return false;
        m_waitingBytes += picture.data.size();
    }
    ++m_requests[&picture];
    return true;
}

void QuorixSavePicMgr::DropOldest()
{
    const auto picture = m_waiting.front().picture;
    m_waiting.pop_front();
    if (--m_requests[picture.get()] > 0) return;
    m_requests.remove(picture.get());
    m_waitingBytes -= picture->data.size();
}

void QuorixSavePicMgr::WriteNext()
{
    if (m_isWriting) return;
    while (!m_waiting.empty() && m_waiting.front().picture->saved) DropOldest();
    if (m_waiting.empty()) {
        if (m_dropped > 1) TellDropped();
        m_dropped = 0;
        emit AllWritten();
        return;
    }
    m_isWriting = true;
    m_patience.start();
    KestPlayWindow::InBackground(
        this, [request = m_waiting.front(), writer = m_writer] { return writer->Write(request); },
        [this, writer = m_writer](const SavingResult& result) {
            if (writer != m_writer) return; // the user has chosen another folder, which gets this picture, too
            m_waiting.front().picture->saved = result.isSaved;
            DropOldest();
            Note(result);
            m_isWriting = false;
            WriteNext();
        });
}

void QuorixSavePicMgr::Note(const SavingResult& result)
{
    const bool wasInTime = m_patience.isActive();
    m_patience.stop();
    if (!result.reason.isEmpty()) TellFailure(result.camera, result.reason);
    else if (wasInTime)
        for (const QString& reason : m_told.keys(result.camera) + m_told.keys({})) m_told.remove(reason);
}

void QuorixSavePicMgr::TellFailure(const QString& camera, const QString& reason)
{
    if (m_told.contains(reason)) return; // all cameras may have the same trouble
    m_told[reason] = camera;
    Tell(tr("SavingPicturesFailed%1").arg(camera.isEmpty() ? reason : camera + ": " + reason));
}

void QuorixSavePicMgr::TellDropped() const { Tell(tr("PicturesDropped%1").arg(m_dropped)); }

// The client ends: what can still be written gets a moment for that.
void QuorixSavePicMgr::Finish()
{
    QEventLoop rest;
    connect(this, &QuorixSavePicMgr::AllWritten, &rest, &QEventLoop::quit);
    QTimer::singleShot(m_limits.end, &rest, &QEventLoop::quit);
    if (m_patience.isActive()) rest.exec(QEventLoop::ExcludeUserInputEvents);
    if (!m_waiting.empty()) FUNDO_LOG(Error, "%d pictures of alarms are not saved", m_requests.size());
}

} // namespace quorvex

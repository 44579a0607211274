// Downloads as the user sees them: in the download centre, in their folder and by messages.
#pragma once
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "LoadSite.h"
#include "Messages.h"
#include "Panelstore/DownloadCentre.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "Site/HttpAccess.h"
#include "Site/Recordings.h"
#include "Site/SavedFiles.h"
#include "logical/DownloadInterface.h"
#include <QTemporaryDir>
#include <QTest>

// A test calls open() first, since the folder and m_downloads exist only from then on, and close()
// last, which empties the centre and checks that nothing is left behind.
class DownloadSite : public QObject { // what a test of downloads begins with
protected:
    using Centre = Panelstore::CDownloadCentre;
    static constexpr int64_t noon = 1767265200; // of some day

    site::Site* const m_site = site::Site::Instance();
    Centre* const m_centre = Centre::Instance();
    std::unique_ptr<QTemporaryDir> m_folder;
    std::unique_ptr<KestPlayWindow::DownloadInterface> m_downloads;

    QString open(const QByteArray& channels) // all were recorded from noon on, with a gap
    {
        m_folder = std::make_unique<QTemporaryDir>();
        const QString error = LoadHall(channels);
        m_site->SetSetting("downloadFolder", m_folder->path());
        m_site->SetSetting("downloadPatience", 1);
        // Each element gets the same two recordings: ten minutes from noon, then, after five
        // minutes without any, another five, so a download of the whole span has to cross a gap.
        for (const auto type : {kest7310::CameraElement, kest7310::AudioElement, kest7310::TaskElement})
            for (const kest7310::IElement* element : m_site->Elements(type, "hall"))
                m_site->Change<site::Recordings>(element->GetID(), [](site::Recordings& recordings) {
                    recordings.list = {{noon, noon + 600, 0}, {noon + 900, noon + 1200, 0}};
                });
        KestPlayWindow::InitPlayWindowHost(
            std::make_shared<hubrix::CGroupManagerDeletage>(), std::make_shared<hubstore::CLocalDataManagerDelegate>());
        m_downloads = std::make_unique<KestPlayWindow::DownloadInterface>();
        // close() leaves this handler set, so a command that comes after it finds m_downloads null
        // and is dropped.
        Panelstore::DownloadComm::SetOperateHandler([this](const protocol::OperateDownloadRequestData& command) {
            if (m_downloads) m_downloads->onDownloadOperate(command);
        });
        return error;
    }
    void close()
    {
        // The rows are deleted while m_downloads still lives, because the handler would ignore
        // their commands afterwards. The loop takes row 0 until none is left, so it ends only if
        // each deletion removes its row.
        m_site->ClearFaults();
        while (m_centre->rowCount()) operate(0, "delete");
        m_downloads.reset();
        // Names with a leading dot may take a moment to vanish, hence the wait. A failed check
        // returns from here at once, and the messages then stay untaken.
        QTRY_COMPARE(files().filter(QRegularExpression("^\\.")), QStringList());
        QCOMPARE(m_site->Get<site::Recorder>("recorder").playing, 0);
        takeMessages();
    }

    void operate(int row, const char* operation) { m_centre->Operate(m_centre->index(row), operation); }
    QVariant show(int row, int role) const { return m_centre->index(row).data(role); }
    // One letter for each row, from the top: states 1, 0 and 3 read "RWD". A state outside 0 to 4
    // would index past the letters.
    QString states() const // waiting, running, paused, done, failed
    {
        QString states;
        for (int row = 0; row < m_centre->rowCount(); ++row) states += "WRPDF"[show(row, Centre::StateRole).toInt()];
        return states;
    }
    // Sorted by name. Hidden files are included unless the caller passes {}.
    QStringList files(QDir::Filters hidden = QDir::Hidden) const
    {
        return QDir(m_folder->path()).entryList(QDir::Files | hidden, QDir::Name);
    }
    QStringList openFiles() const // of the folder
    {
        QStringList paths;
        // Each entry here is a link to something this process holds open. A deleted file's link
        // leads nowhere, and QDir lists such links only with System; its target still begins with
        // the folder's path.
        for (const QFileInfo& open : QDir("/proc/self/fd").entryInfoList(QDir::AllEntries | QDir::System))
            if (open.symLinkTarget().startsWith(m_folder->path())) paths += open.symLinkTarget();
        return paths;
    }
    // A file that can't be opened gives the same empty result as an empty one.
    QByteArray read(const QString& name) const
    {
        QFile file(m_folder->filePath(name));
        return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    }
    void slowDown() { m_site->AddFault({"Download", {}, 100, {}, -1}); } // ten seconds in a second
};

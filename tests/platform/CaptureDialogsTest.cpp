#include "KestGUIToolkit/PrintCaptureDialog.h"
#include "KestGUIToolkit/PushButton.h"
#include "Panelstore/Messages.h"
#include "Panelstore/SendEmailDlg.h"
#include "Site/Host.h"
#include "Support/Messages.h"
#include <QDesktopServices>
#include <QLineEdit>
#include <QTest>

class CaptureDialogsTest : public QObject {
    Q_OBJECT

    QTemporaryDir m_folder;
    const QString m_picture = m_folder.filePath("Door 1.5.jpg");
    QList<QUrl> m_opened;

public slots:
    void open(const QUrl& url) { m_opened << url; }

private slots:
    void initTestCase()
    {
        site::InstallLook();
        QImage picture(1920, 1080, QImage::Format_RGB32);
        picture.fill(Qt::darkCyan);
        QVERIFY(picture.save(m_picture));
        QDesktopServices::setUrlHandler("file", this, "open");
    }
    void cleanup() { m_opened.clear(); }

    void aPictureIsPrintedToAFile()
    {
        KestGUIToolkit::CPrintCaptureDialog dialog(nullptr);
        dialog.SetName("Door");
        dialog.SetTime("2026-12-25 10:00:00");
        dialog.SetPixmapPath(m_picture);
        dialog.LoadPrint();
        dialog.show();
        QVERIFY(!dialog.GetConfirmBtn()->isEnabled());                // a disk may take its time
        QVERIFY(dialog.focusWidget()->objectName() != "m_pBtnClose"); // nor may a key close it meanwhile
        QTRY_VERIFY(dialog.GetConfirmBtn()->isEnabled());
        QTest::mouseClick(dialog.GetConfirmBtn(), Qt::LeftButton);
        QVERIFY(!dialog.isVisible());
        QFile file(m_folder.filePath("Door 1.5.pdf"));
        QVERIFY(file.open(QIODevice::ReadOnly) && file.read(4) == "%PDF");
        QVERIFY(file.size() > 2000);
        QCOMPARE(m_opened, QList<QUrl>{QUrl::fromLocalFile(file.fileName())});
        dialog.show();
        QTest::mouseClick(dialog.GetConfirmBtn(), Qt::LeftButton);
        QCOMPARE(m_opened.value(1), QUrl::fromLocalFile(m_folder.filePath("Door 1.5 2.pdf"))); // the first may be read

        dialog.SetPixmapPath("/no/folder/a.jpg");
        dialog.show();
        QTest::mouseClick(dialog.GetConfirmBtn(), Qt::LeftButton);
        QVERIFY(dialog.isVisible()); // nothing was printed
    }

    void aMailNeedsAReceiver()
    {
        Panelstore::CSendEmailDlg dialog(nullptr, {m_picture}, "Snapshot", "Door\n10:00");
        dialog.SetPicPath(m_picture);
        dialog.show();
        auto* receiver = dialog.findChild<QLineEdit*>("receiver");
        for (const char* address : {"", "somebody", "some body@example.com"}) {
            receiver->setText(address);
            QTest::mouseClick(dialog.GetConfirmBtn(), Qt::LeftButton);
            QVERIFY(dialog.isVisible());
        }
        receiver->setText(" somebody@example.com ");
        QTest::keyClick(receiver, Qt::Key_Return);
        QVERIFY(!dialog.isVisible());
    }

    void aNoticeOpensTheFolder()
    {
        auto* messages = KestGUIToolkit::CUiSingleton<Panelstore::CInformationMgr>::Instance();
        const auto click = [] {
            for (QLabel* message : findMessages()) QTest::mouseClick(message, Qt::LeftButton);
        };
        const QUrl folder = QUrl::fromLocalFile(m_folder.path());
        messages->ShowSnapshotAtScreenRightBottom(m_picture, nullptr);
        QTRY_COMPARE(findMessages().size(), 1);
        click();
        QCOMPARE(m_opened, QList<QUrl>{folder});
        messages->ShowInformationAtScreenRightBottom(m_picture, nullptr, true, false, false);
        click();
        QCOMPARE(m_opened, QList<QUrl>({folder, folder}));
        messages->ShowInformationAtScreenRightBottom(m_picture, nullptr, false, false, false);
        click();
        QCOMPARE(m_opened.size(), 2);
    }
};

QTEST_MAIN(CaptureDialogsTest)
#include "CaptureDialogsTest.moc"

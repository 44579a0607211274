// Records over the HTTP interface of a recorder, from a real server.
#include "Fundo/HttpRequest.h"
#include "QXNetSDK/QXNetSDK.h"
#include "Rewindo/RecordServer.h"
#include "Site/HttpAccess.h"
#include "Site/Recordings.h"
#include "Support/Hidden.h"
#include "Support/LastError.h"
#include "Support/LoadSite.h"
#include <QTemporaryDir>
#include <QTest>

using Fundo::libcurlUtil::libcurlRequestParam;

class HttpRecordTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    QTemporaryDir m_folder;
    QByteArray m_record; // that the recorder has

    void setAccess(const std::function<void(site::HttpAccess&)>& change)
    {
        m_site->Change<site::HttpAccess>("recorder", change);
    }
    static QByteArray read(const libcurlRequestParam& request)
    {
        QFile file(QString::fromStdString(request.file));
        return file.open(QIODevice::ReadOnly) ? file.readAll() : "no file";
    }
    static QString ask(libcurlRequestParam& request)
    {
        return Fundo::libcurlUtil::libcurlRequest(request) ? "done" : lastError();
    }
    libcurlRequestParam makeRequest(int64_t seconds = 2)
    {
        static int number = 0;
        const kest7310::ICamera* camera = m_site->FindCamera("door");
        NET_DVR_UPNP_NAT_STATE state{};
        libcurlRequestParam request;
        if (!NET_DVR_GetUpnpNatState(camera->GetUserID(0), &state)) return request;
        const ElementDeviceRecord device = camera->GetDeviceRecord();
        request.header = "Content-Type: video/mp4";
        request.user = device.userName;
        request.password = device.password;
        request.file = m_folder.filePath(QString::number(++number)).toStdString();
        request.url = "http://" + device.address + ':' + std::to_string(state.ports[0].internalPort)
            + "/Korva/ContentMgmt/download?playbackURI="
            + site::PlaybackAddress(*camera, 1800000000, 1800000000 + seconds);
        return request;
    }

private slots:
    void init()
    {
        QCOMPARE(LoadSite(R"({"devices": [{"id": "recorder", "name": "Recorder", "address": "127.0.0.1",
                                   "http": {"user": "operator", "password": "a:b c"}}],
                       "groups": [{"id": "hall", "name": "Hall", "channels": [
                           {"id": "door", "name": "Main hall", "deviceID": "recorder"}]}]})"),
            QString());
        m_record.clear();
        while (m_record.size() < 3000000) m_record += QByteArray::number(m_record.size()) + ' ';
        QFile file(m_folder.filePath("record"));
        QVERIFY(file.open(QIODevice::WriteOnly) && file.write(m_record) == m_record.size());
        setAccess([&](site::HttpAccess& access) { access.file = file.fileName().toStdString(); });
    }
    void cleanup() { QCOMPARE(idleFaults(), QString()); }

    void aRecordIsVideo()
    {
        setAccess([](site::HttpAccess& access) { access.file.clear(); });
        libcurlRequestParam get = makeRequest(), post = makeRequest();
        QCOMPARE(ask(get), QString("done"));
        QVERIFY(read(get).mid(4, 4) == "ftyp" && read(get).contains("moov"));

        const QString address = QString::fromStdString(post.url).section("?playbackURI=", 1);
        post.url.resize(post.url.find('?'));
        post.method = 1;
        post.header = "Content-Type: application/xml";
        post.body = "<downloadRequest><playbackURI>" + address.toHtmlEscaped().toStdString()
            + "</playbackURI></downloadRequest>";
        QCOMPARE(ask(post), QString("done"));
        QCOMPARE(read(post), read(get));

        m_site->Change<site::Recordings>("door", [](site::Recordings& recordings) { recordings.mask = {0, 0, 1, 1}; });
        libcurlRequestParam masked = makeRequest(3); // nobody has asked for it before
        masked.file += ".mp4";
        QCOMPARE(ask(masked), QString("done"));
        QVERIFY(isHidden(masked.file));
    }

    void cutTransfers_data()
    {
        QTest::addColumn<bool>("tellsLength");
        QTest::newRow("with length") << true;
        QTest::newRow("without length") << false;
    }
    void cutTransfers()
    {
        QFETCH(bool, tellsLength);
        setAccess([=](site::HttpAccess& access) { access.tellsLength = tellsLength; });
        for (int i = 0; i < 2; ++i) {
            m_site->AddFault({"HttpTransfer", "recorder", 0, {}, 5}); // so many go well
            m_site->AddFault({"HttpTransfer", "recorder", 0, {50, 10}, 1});
        }
        libcurlRequestParam request = makeRequest();
        int size = 0;
        for (int i = 0; i < 2; ++i) {
            QCOMPARE(ask(request), QString("50 10"));
            QVERIFY(read(request).size() > size);
            size = read(request).size();
        }
        QVERIFY(size < m_record.size() / 2);
        m_site->AddFault({"HttpPage", "recorder", 0, {50, 10}, 1});
        QCOMPARE(ask(request), QString("50 17"));
        QCOMPARE(read(request).size(), size); // no page takes the place of what is there
        static double s_first, s_total, s_last;
        s_first = s_total = s_last = 0;
        request.progress = [](void*, double total, double now, double, double) -> int64_t {
            if (now && !s_first) s_first = now;
            s_total = total;
            s_last = now;
            return 0;
        };
        QCOMPARE(ask(request), QString("done"));
        QVERIFY(read(request) == m_record);
        QVERIFY(s_first >= size); // nothing came twice
        QCOMPARE(int(s_last), m_record.size());
        QCOMPARE(int(s_total), tellsLength ? m_record.size() : 0);
        QCOMPARE(ask(request), QString("done")); // nothing is missing
        QVERIFY(read(request) == m_record);
    }

    void refusals_data()
    {
        QTest::addColumn<QByteArray>("call");
        QTest::addColumn<QString>("result");
        QTest::newRow("silent") << QByteArray("HttpConnect") << "50 10";
        QTest::newRow("login") << QByteArray("HttpLogin") << "50 1";
        QTest::newRow("error page") << QByteArray("HttpRequest") << "50 17";
        QTest::newRow("error page as a video") << QByteArray("HttpPage") << "50 17";
    }
    void refusals() // leave nothing in the file
    {
        QFETCH(QByteArray, call);
        m_site->AddFault({call.toStdString(), "recorder", 0, {50, 10}});
        libcurlRequestParam request = makeRequest();
        QTEST(ask(request), "result");
        QCOMPARE(read(request), QByteArray());
        QCOMPARE(idleFaults(), QString());
        QCOMPARE(ask(request), QString("done"));
        request.password = "wrong";
        QCOMPARE(ask(request), QString("50 1"));
        QVERIFY(read(request) == m_record);
    }

    void abortedWhileTheDeviceIsSilent() // whoever stops a download waits for it
    {
        m_site->AddFault({"HttpTransfer", "recorder", 0, {}, 3});
        m_site->AddFault({"HttpTransfer", "recorder", 3000, {}, 1});
        libcurlRequestParam request = makeRequest();
        request.progress = [](void*, double, double now, double, double) -> int64_t { return now > 0; };
        QElapsedTimer timer;
        timer.start();
        QCOMPARE(ask(request), QString("4 1"));
        QVERIFY(timer.elapsed() < 1000);
        QVERIFY(read(request).size() < m_record.size());
        idleFaults(); // how far it has come depends on the machine
    }

    void mappedPorts()
    {
        setAccess([](site::HttpAccess& access) { access.isMapped = true; });
        NET_DVR_UPNP_NAT_STATE state{};
        const int login = m_site->GetLogin("recorder");
        QVERIFY(NET_DVR_GetUpnpNatState(login, &state));
        QCOMPARE(int(state.ports[0].internalPort), 80);
        QCOMPARE(int(state.ports[0].externalPort), Rewindo::OpenHttpPort("recorder"));
        QCOMPARE(QString(state.ports[0].externalAddress), QString("127.0.0.1"));
        char block[360] = "";
        uint32_t size = 0;
        QVERIFY(NET_DVR_GetDVRConfig(login, 6111, -1, block, sizeof block, &size));
        QVERIFY(block[4] != 0);
    }
};

QTEST_MAIN(HttpRecordTest)
#include "HttpRecordTest.moc"

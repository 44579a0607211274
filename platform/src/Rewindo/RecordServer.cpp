#include "Rewindo/RecordServer.h"
#include "Livecast/MakeScene.h"
#include "Mediora/Film.h"
#include "Rewindo/PrivacyMask.h"
#include "Site/HttpAccess.h"
#include "Site/Site.h"
#include <QCoreApplication>
#include <QCryptographicHash>
#include <QDateTime>
#include <QRegularExpression>
#include <QTemporaryDir>
#include <arpa/inet.h>
#include <atomic>
#include <future>
#include <netinet/in.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

namespace Rewindo {

using site::HttpAccess;
using site::Site;

namespace {

struct Records { // files of those that were asked for
    QTemporaryDir folder;
    std::atomic<bool> isEnding{false};
    std::mutex mutex; // guards the paths
    std::map<QString, std::shared_future<QString>> paths;
};

Records& AllRecords()
{
    static Records* const records = [] {
        qAddPostRoutine([] { // whoever paints a record ends before the program does
            Records& all = AllRecords();
            all.isEnding = true;
            std::lock_guard lock(all.mutex);
            for (const auto& record : all.paths) record.second.wait();
            all.folder.remove();
        });
        return new Records;
    }();
    return *records;
}

// Smaller than those that are played. Throws std::runtime_error.
void WriteRecord(const std::string& path, const std::string& id, const std::string& name, int64_t begin, int64_t end)
{
    const QSize size(640, 360);
    const int64_t mostPictures = 5000; // whoever asks waits for them
    const int64_t step = std::max<int64_t>(200, (end - begin) * 1000 / mostPictures);
    Livecast::LoadFigures();
    const std::unique_ptr<Livecast::Scene> scene = Livecast::MakeScene(id, name);
    const PrivacyMask mask(id);
    const auto film = Mediora::FilmLibrary::Instance().Write(path, size, begin);
    for (int64_t time = 0; time < (end - begin) * 1000 && !AllRecords().isEnding; time += step) {
        scene->Paint(size, QDateTime::fromMSecsSinceEpoch(begin * 1000 + time));
        film->Add(mask.Cover(scene->GetPicture()), time);
    }
    film->Close();
}

// The file with the record that the address names, made on first use; empty: there is none.
QString FindRecord(const std::string& deviceID, const QString& address)
{
    const QString own = QString::fromStdString(Site::Instance()->Get<HttpAccess>(deviceID).file);
    if (!own.isEmpty()) return own;
    const QRegularExpression form("/Streaming/tracks/(\\d+)01\\?starttime=(\\w+)&endtime=(\\w+)");
    const QRegularExpressionMatch match = form.match(address);
    const auto time = [&](int part) {
        QDateTime utc = QDateTime::fromString(match.captured(part), site::httpTimeFormat);
        utc.setTimeSpec(Qt::UTC);
        return utc.isValid() ? utc.toSecsSinceEpoch() : 0;
    };
    const kest7310::ICamera* camera = Site::Instance()->FindCamera(deviceID, match.captured(1).toInt());
    const int64_t begin = time(2), end = time(3);
    if (!camera || begin <= 0 || end <= begin) return {};

    Records& records = AllRecords();
    std::unique_lock lock(records.mutex);
    if (records.isEnding) return {};
    const QString key = QString::fromStdString(camera->GetID()) + match.captured();
    auto& record = records.paths[key];
    if (!record.valid()) {
        const QString path = records.folder.filePath(QString("%1.mp4").arg(records.paths.size()));
        record = std::async(std::launch::async, [=, id = camera->GetID(), name = camera->GetName()] {
            WriteRecord(path.toStdString(), id, name, begin, end);
            return path;
        }).share();
    }
    const auto made = record;
    lock.unlock();
    try {
        return made.get();
    } catch (const std::runtime_error&) {
        return {};
    }
}

QByteArray Md5(const QByteArray& text) { return QCryptographicHash::hash(text, QCryptographicHash::Md5).toHex(); }

class Connection { // one client, one request after the other
public:
    Connection(int socket, const std::string& deviceID, const QByteArray& nonce)
        : m_socket(socket), m_deviceID(deviceID), m_nonce(nonce)
    {
    }
    ~Connection() { close(m_socket); }
    void Run()
    {
        while (ReadRequest() && Answer()) {
        }
    }

private:
    bool ReadRequest()
    {
        const auto receive = [this](const auto& isDone) {
            char bytes[4096];
            while (!isDone()) {
                const ssize_t count = recv(m_socket, bytes, sizeof bytes, 0);
                if (count <= 0 || m_received.size() > 1 << 20) return false;
                m_received.append(bytes, int(count));
            }
            return true;
        };
        if (!receive([this] { return m_received.contains("\r\n\r\n"); })) return false;
        const int headSize = m_received.indexOf("\r\n\r\n") + 4;
        m_head = m_received.left(headSize);
        const int bodySize = qBound(0, Header("Content-Length").toInt(), 1 << 20);
        if (!receive([&] { return m_received.size() >= headSize + bodySize; })) return false;
        m_body = m_received.mid(headSize, bodySize);
        m_received.remove(0, headSize + bodySize);
        return true;
    }
    QString Header(const QString& name) const
    {
        const QRegularExpression line("^" + name + ":\\s*(.*?)\\s*$",
            QRegularExpression::CaseInsensitiveOption | QRegularExpression::MultilineOption);
        return line.match(QString::fromUtf8(m_head)).captured(1);
    }
    bool IsLoggedIn(const HttpAccess& access) const
    {
        const QString login = Header("Authorization");
        const auto part = [&login](const char* name) {
            const QRegularExpression value(QString("\\b%1=\"?([^\",]*)").arg(name));
            return value.match(login).captured(1).toUtf8();
        };
        const QByteArray user = QByteArray::fromStdString(access.user);
        const QByteArray secret = Md5(user + ":Recorder:" + QByteArray::fromStdString(access.password));
        const QByteArray request = Md5(m_head.left(m_head.indexOf(' ')) + ':' + part("uri"));
        const QByteArray expected =
            Md5(secret + ':' + m_nonce + ':' + part("nc") + ':' + part("cnonce") + ":auth:" + request);
        return login.startsWith("Digest ") && part("username") == user && part("response") == expected
            && Site::Instance()->Apply("HttpLogin", m_deviceID);
    }
    bool Answer() // false: the connection ends
    {
        if (!Site::Instance()->Apply("HttpConnect", m_deviceID)) return false;
        const HttpAccess access = Site::Instance()->Get<HttpAccess>(m_deviceID);
        if (!IsLoggedIn(access))
            return SendPage("401 Unauthorized",
                "WWW-Authenticate: Digest realm=\"Recorder\", qop=\"auth\", algorithm=MD5, nonce=\"" + m_nonce
                    + "\"\r\n");
        if (!Site::Instance()->Apply("HttpRequest", m_deviceID)) return SendPage("503 Service Unavailable", {});
        if (!Site::Instance()->Apply("HttpPage", m_deviceID)) return SendPage("200 OK", {}, "video/mp4"); // some do
        const QString line = QString::fromUtf8(m_head.left(m_head.indexOf('\r')));
        if (!line.contains(" /Korva/ContentMgmt/download")) return SendPage("404 Not Found", {});
        const QString path =
            FindRecord(m_deviceID, line.startsWith("POST ") ? QString::fromUtf8(m_body).replace("&amp;", "&") : line);
        QFile record(path);
        if (path.isEmpty() || !record.open(QIODevice::ReadOnly)) return SendPage("404 Not Found", {});
        return SendRecord(record, access.tellsLength);
    }
    bool SendRecord(QFile& record, bool tellsLength)
    {
        const QByteArray size = QByteArray::number(record.size());
        const QRegularExpressionMatch range = QRegularExpression("^bytes=(\\d+)-$").match(Header("Range"));
        const qint64 first = range.captured(1).toLongLong();
        if (first && first >= record.size())
            return SendPage("416 Range Not Satisfiable", "Content-Range: bytes */" + size + "\r\n");
        QByteArray head = range.hasMatch() ? "HTTP/1.1 206 Partial Content\r\nContent-Range: bytes "
                + QByteArray::number(first) + '-' + QByteArray::number(record.size() - 1) + '/' + size + "\r\n"
                                           : "HTTP/1.1 200 OK\r\n";
        head += tellsLength ? "Content-Length: " + QByteArray::number(record.size() - first) + "\r\n"
                            : "Transfer-Encoding: chunked\r\n";
        if (!Send(head + "Content-Type: video/mp4\r\n\r\n") || !record.seek(first)) return false;
        while (!record.atEnd()) {
            const QByteArray block = record.read(64 * 1024);
            if (!Send(tellsLength ? block : QByteArray::number(block.size(), 16) + "\r\n" + block + "\r\n"))
                return false;
            if (!Site::Instance()->Apply("HttpTransfer", m_deviceID)) return false;
        }
        return tellsLength || Send("0\r\n\r\n");
    }
    bool SendPage(const QByteArray& status, const QByteArray& headers, const QByteArray& type = "text/html")
    {
        const QByteArray page = "<html><body>" + status + "</body></html>";
        return Send("HTTP/1.1 " + status + "\r\n" + headers + "Content-Type: " + type
            + "\r\nContent-Length: " + QByteArray::number(page.size()) + "\r\n\r\n" + page);
    }
    bool Send(const QByteArray& bytes)
    {
        for (int sent = 0; sent < bytes.size();) {
            const ssize_t count = send(m_socket, bytes.constData() + sent, size_t(bytes.size() - sent), MSG_NOSIGNAL);
            if (count <= 0) return false;
            sent += int(count);
        }
        return true;
    }

    const int m_socket;
    const std::string m_deviceID;
    const QByteArray m_nonce;
    QByteArray m_received, m_head, m_body;
};

// The port, or 0. The server runs until the program ends.
int StartServer(const std::string& deviceID)
{
    const int listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    auto* const any = reinterpret_cast<sockaddr*>(&address);
    if (listener < 0 || bind(listener, any, size) || listen(listener, 16) || getsockname(listener, any, &size))
        return 0;
    const QByteArray nonce = QByteArray::fromStdString(Fundo::GuidUtil::CreateGuid());
    std::thread([listener, deviceID, nonce] {
        for (int client; (client = accept4(listener, nullptr, nullptr, SOCK_CLOEXEC)) >= 0;)
            std::thread([=] { Connection(client, deviceID, nonce).Run(); }).detach();
    }).detach();
    return ntohs(address.sin_port);
}

} // namespace

int OpenHttpPort(const std::string& deviceID)
{
    static std::mutex mutex;
    static std::map<std::string, int> ports;
    if (Site::Instance()->Get<HttpAccess>(deviceID).user.empty()) return 0;
    std::lock_guard lock(mutex);
    const auto [port, isNew] = ports.try_emplace(deviceID, 0);
    if (isNew) port->second = StartServer(deviceID);
    return port->second;
}

} // namespace Rewindo

#include "Panelstore/Messages.h"
#include "Livecast/Workers.h"
#include <QApplication>
#include <QDesktopServices>
#include <QDir>
#include <QFileInfo>
#include <QImageReader>
#include <QLabel>
#include <QPointer>
#include <QRegularExpression>
#include <QScreen>
#include <QTimer>
#include <QUrl>
#include <QWindow>
#include <algorithm>
#include <ctime>

namespace Panelstore {

QString CErrorInfoMgr::GetErrorInfo()
{
    const Fundo::Error::ErrorCode error = Fundo::Error::GetLastError();
    return GetErrorInfoByCode(error.module, error.code);
}

QString CErrorInfoMgr::GetErrorInfoByCode(int module, int code)
{
    static constexpr struct {
        int module, code;
        const char* text;
    } errors[] = {
        {2, 202, "CameraNotFound"},
        {2, 403, "MicrophoneNotFound"},
        {2, 427, "TaskNotFound"},
        {4, 3, "NothingRecorded"},
        {4, 112, "DiskFull"},
        {4, 1625, "RecordNotUsable"},
        {4, 4524, "NoConnection"},
        {17, 4514, "ElementRemoved"},
        {50, 1, "WrongLogin"},
        {50, 5, "TooManyStreams"},
        {50, 7, "NoConnection"},
        {50, 9, "NotFound"},
        {50, 10, "NoAnswer"},
        {50, 11, "SenselessAnswer"},
        {50, 17, "InvalidRequest"},
        {50, 23, "NotSupported"},
        {50, 69, "LoudspeakerInUse"},
        {50, 3601, "NobodyThere"},
        {50, 3602, "NoPresetThere"},
        {54, 3, "FileNotWritten"},
        {54, 12, "NothingRecorded"},
        {54, 16, "RecordNotUsable"},
        {54, 31, "PlayerBusy"},
        {62, 320015, "NotSupported"},
        {65, 104, "WrongStreamKey"},
        {72, 1048835, "StreamTypeNotSupported"},
    };
    for (const auto& error : errors)
        if (error.module == module && error.code == code)
            return QCoreApplication::translate("Panelstore::CErrorInfoMgr", error.text);
    return module || code ? QString("%1-%2").arg(module).arg(code) : QString();
}

namespace {

class Notice : public QLabel { // above all other windows; goes after some seconds, or when it is clicked
public:
    // A click opens the folder of the path, if there is one.
    static void Show(
        const QString& message, const QWidget* parent, const QString& path = {}, const QImage& picture = {});

protected:
    void enterEvent(QEvent*) override { m_expiry.stop(); }
    void leaveEvent(QEvent*) override { m_expiry.start(); }
    void mousePressEvent(QMouseEvent*) override
    {
        close();
        if (m_path.isEmpty() || QDesktopServices::openUrl(QUrl::fromLocalFile(QFileInfo(m_path).path()))) return;
        Show(QCoreApplication::translate("Panelstore::CInformationMgr", "NothingOpensIt") + '\n' + m_path, nullptr);
    }
    void hideEvent(QHideEvent*) override { s_shown.removeOne(this); }

private:
    Notice(const QString& text, const QRect& screen, const QImage& picture, int highest); // of the picture
    bool eventFilter(QObject* object, QEvent* event) override;                            // of the program
    void ChooseColumn(const QRect& screen);
    QRect FreePlace(const QRect& screen, const QVector<QRect>& taken) const;
    void GiveWay(); // to what was opened since
    void FollowWindow(const QEvent& event);
    void StayAboveDialogs();

    static inline QList<Notice*> s_shown; // the oldest first
    int m_right = 0;                      // of its place
    QString m_path;
    QPointer<const QWidget> m_window; // the notice goes with it; null: it stays
    bool m_isClosing = false;         // the window
    QTimer m_expiry{this};            // its end is an event, too: nothing that the filter uses may be gone by then
};

const int gap = 8; // between notices, and to the edge of the screen
int TextSize(const QRect& screen) { return qMax(12, screen.height() / 77); } // in pixels

const QWidget* WindowOf(const QWidget* inside) // not a dialog over it
{
    while (inside && inside->parentWidget()) inside = inside->parentWidget();
    return inside;
}

// Where the play windows of a window have their tool bars, or will have them once the mouse is there.
QVector<QRect> FindToolBars(const QWidget* inside)
{
    QVector<QRect> bars;
    inside = WindowOf(inside);
    for (const QWidget* window : inside ? inside->findChildren<QWidget*>() : QList<QWidget*>()) {
        const int height = window->property("toolBarHeight").toInt();
        if (height && window->isVisible())
            bars += QRect(window->mapToGlobal({0, window->height() - height}), QSize(window->width(), height));
    }
    return bars;
}

bool IsOpened(const QWidget& window) // by the user, who is about to click there: a menu, a list, a dialog
{
    const bool isDialog = window.windowType() == Qt::Dialog && window.parentWidget();
    return window.isWindow() && window.isVisible() && (isDialog || window.windowType() == Qt::Popup);
}

QVector<QRect> FindOpened()
{
    QVector<QRect> places;
    for (const QWidget* window : QApplication::topLevelWidgets())
        if (IsOpened(*window)) places += window->frameGeometry();
    return places;
}

// Without a parent the message outlives the dialog that it tells of. A tool tip never takes the focus.
Notice::Notice(const QString& text, const QRect& screen, const QImage& picture, int highest)
    : QLabel(nullptr, Qt::ToolTip)
{
    setObjectName("notice");
    const int size = TextSize(screen); // all else follows from it
    const QSize most(27 * size, highest);
    const QPixmap shown = QPixmap::fromImage(
        picture.isNull() ? picture : picture.scaled(most, Qt::KeepAspectRatio, Qt::SmoothTransformation));
    setStyleSheet(QString("QLabel#notice { background-color: #292C30; color: #F2F4F5; border: 1px solid #32353C;"
                          " font-size: %1px; padding: %2px %1px %1px %1px; }"
                          "QLabel#notice:hover { background-color: #32353C; }")
                      .arg(size)
                      .arg(shown.isNull() ? size : size + shown.height() + size / 2));
    setTextFormat(Qt::PlainText);
    setIndent(0); // it begins where the picture does
    setWordWrap(true);
    setText(text);
    ensurePolished(); // its size follows from the font
    // The usual name of a download or recording has room, and nothing stays empty beside a picture.
    const int widest = 29 * size, ofText = fontMetrics().size(0, text).width();
    int width = shown.isNull() ? widest : qMin(qMax(shown.width(), ofText) + 2 * (size + 1), widest);
    while (width < widest && heightForWidth(width) > heightForWidth(widest)) ++width; // fractions of pixels count
    setFixedSize(width, heightForWidth(width));
    if (!shown.isNull()) {
        auto* above = new QLabel(this);
        above->setPixmap(shown);
        above->setAttribute(Qt::WA_TransparentForMouseEvents);
        above->setGeometry(QRect({size + 1, size + 1}, shown.size()));
    }
    setAttribute(Qt::WA_DeleteOnClose);
    setAttribute(Qt::WA_ShowWithoutActivating);

    m_expiry.setInterval(6000); // ms
    m_expiry.setSingleShot(true);
    connect(&m_expiry, &QTimer::timeout, this, &QWidget::close);
    connect(qApp, &QCoreApplication::aboutToQuit, this, &QWidget::close);
    connect(qApp, &QGuiApplication::focusWindowChanged, this, &Notice::StayAboveDialogs);
    qApp->installEventFilter(this);
}

static QString BreakPaths(QString text) // a long one may go on in the next line
{
    return text.replace(QRegularExpression("([/_])"), "\\1\u200B");
}

static QString ToPlace(QString text, const QString& path) // the name comes first, and below it the folder
{
    const QFileInfo file(QDir::cleanPath(path));
    return path.isEmpty() ? text : text.replace(path, file.fileName() + '\n' + file.path());
}

void Notice::Show(const QString& message, const QWidget* parent, const QString& path, const QImage& picture)
{
    const QString text = BreakPaths(ToPlace(message, path));
    if (!s_shown.isEmpty() && s_shown.last()->text() == text) {
        if (!s_shown.last()->underMouse()) s_shown.last()->m_expiry.start();
        return;
    }
    const QStringList lines = text.split('\n');
    for (Notice* other : QList(s_shown)) { // what it told is told here, too
        const QStringList told = other->text().split('\n');
        const bool isRepeated = told.size() < lines.size()
            && std::all_of(told.begin(), told.end(), [&](const QString& line) { return lines.contains(line); });
        if (isRepeated) other->close();
    }
    const QRect screen = (parent ? parent->screen() : QGuiApplication::primaryScreen())->availableGeometry();
    QVector<QRect> bars = FindToolBars(parent ? parent : QApplication::activeWindow());
    const QVector<QRect> opened = FindOpened();
    int highest = screen.height() / 6;
    auto* notice = new Notice(text, screen, picture, highest);
    const auto findTop = [&] {
        notice->ChooseColumn(screen);
        return notice->FreePlace(screen, bars + opened).top();
    };
    // Many windows leave little between their tool bars: then the picture is smaller, and the notice stays below.
    while (!picture.isNull() && findTop() < screen.center().y() && highest > screen.height() / 24) {
        delete notice;
        highest = highest * 3 / 4;
        notice = new Notice(text, screen, picture, highest);
    }
    if (findTop() < screen.top()) bars.clear();
    if (findTop() >= screen.top()) bars += opened;
    notice->m_path = path;
    if (path.isEmpty()) notice->m_window = WindowOf(parent);
    else notice->m_expiry.setInterval(12000); // nowhere else is it told
    QRect place;
    for (;;) {
        QVector<QRect> taken = bars;
        for (const Notice* other : s_shown) taken += other->geometry().adjusted(0, -gap, 0, gap); // they stay there
        place = notice->FreePlace(screen, taken);
        if (s_shown.isEmpty() || place.top() >= screen.top()) break;
        s_shown.first()->close();
    }
    notice->move(place.topLeft());
    s_shown.append(notice);
    notice->show();
    notice->StayAboveDialogs();
    notice->m_expiry.start();
}

bool Notice::eventFilter(QObject* object, QEvent* event)
{
    const auto type = event->type(); // a window manager places some only after they are shown
    const bool isPlaced = type == QEvent::Show || type == QEvent::Move || type == QEvent::Resize;
    if (isPlaced && object->isWidgetType() && IsOpened(*static_cast<QWidget*>(object)))
        QMetaObject::invokeMethod(this, &Notice::GiveWay, Qt::QueuedConnection);
    if (object == m_window) FollowWindow(*event);
    return false;
}

void Notice::FollowWindow(const QEvent& event) // but what closing it has led to is told after it
{
    if (event.type() == QEvent::Close) m_isClosing = true;
    if (event.type() == QEvent::Hide && m_isClosing && !event.spontaneous()) close(); // else it was minimised
}

void Notice::GiveWay()
{
    const QRect screen = this->screen()->availableGeometry();
    QVector<QRect> taken = FindOpened();
    const auto isCovered = [this](const QRect& place) { return place.intersects(geometry()); };
    if (std::none_of(taken.cbegin(), taken.cend(), isCovered)) return;
    ChooseColumn(screen);
    taken += FindToolBars(QApplication::activeWindow());
    for (const Notice* other : s_shown)
        if (other != this) taken += other->geometry().adjusted(0, -gap, 0, gap);
    const QRect place = FreePlace(screen, taken);
    if (place.top() >= screen.top()) move(place.topLeft());
}

void Notice::StayAboveDialogs()
{
    // A modal dialog keeps clicks from all windows but its own.
    windowHandle()->setTransientParent(QGuiApplication::modalWindow());
    if (!QApplication::activePopupWidget()) raise(); // a menu that opens lies above it
}

void Notice::ChooseColumn(const QRect& screen) // the usual one, or beside what is open
{
    const int panel = screen.width() * 22 / 100; // lists and buttons: a click there must not meet a notice
    const int usual = screen.right() - 2 * gap - panel, step = width() / 4;
    QVector<int> columns{usual};
    for (int right = usual - step; right - width() > screen.left(); right -= step) columns += right;
    columns += screen.left() + width();
    for (int right = usual + step; right < screen.right(); right += step) columns += right;
    columns += screen.right();
    const QVector<QRect> opened = FindOpened();
    const auto hasRoom = [&](int right) {
        m_right = right;
        return FreePlace(screen, opened).top() > screen.center().y(); // above are the buttons of pages
    };
    if (std::none_of(columns.cbegin(), columns.cend(), hasRoom)) m_right = usual;
}

QRect Notice::FreePlace(const QRect& screen, const QVector<QRect>& taken) const // the lowest
{
    QRect place = rect();
    const int buttons =
        15 * TextSize(screen) / 2; // of a window below them, such as the one that has led to this notice
    place.moveBottomRight({m_right, screen.bottom() - gap - buttons});
    for (;;) {
        const auto other =
            std::find_if(taken.cbegin(), taken.cend(), [&](const QRect& it) { return it.intersects(place); });
        if (other == taken.cend()) return place;
        place.moveBottom(other->top() - 1);
    }
}

bool IsInDialog(const QString& picture) // a notice of the same would only cover it
{
    const QWidgetList windows = QApplication::topLevelWidgets();
    return std::any_of(windows.cbegin(), windows.cend(),
        [&](const QWidget* window) { return window->isVisible() && window->property("shownPicture") == picture; });
}

} // namespace

void CInformationMgr::ShowInformationAtScreenRightBottom(const QString& text, QWidget* parent, bool isPath, bool, bool)
{
    if (!isPath) return Notice::Show(text, parent);
    const QString path = text.section('\n', -1), before = text.chopped(path.size());
    const QString saved = QCoreApplication::translate("Panelstore::CInformationMgr", "Saved") + '\n';
    Notice::Show(before + saved + path, parent, path);
}

void CInformationMgr::ShowExportInfoAtScreenRightBottom(const QString& path, QWidget* parent, int)
{
    ShowInformationAtScreenRightBottom(path, parent, true, false, false);
}

void CInformationMgr::ShowSnapshotAtScreenRightBottom(const QString& path, QWidget* parent)
{
    Livecast::Workers().start([path, parent = QPointer<QWidget>(parent)] {
        QImageReader reader(path);
        reader.setScaledSize(reader.size() / 4);
        const QFileInfo file(path);
        const auto show = [=, text = file.fileName() + '\n' + file.path(), picture = reader.read()] {
            if (!IsInDialog(path)) Notice::Show(text, parent, path, picture);
        };
        QMetaObject::invokeMethod(qApp, show, Qt::QueuedConnection);
    });
}

void CInformationMgr::ShowEventInformation(const QString& text) { FUNDO_LOG(Info, "event: %s", qUtf8Printable(text)); }

void CInformationMgr::ShowInfoAtRightBottomANDAddEvent(const QString& text, QWidget* parent)
{
    ShowEventInformation(text);
    Notice::Show(text, parent);
}

void CInformationMgr::ShowLastErrorInfo(
    const QString& errorText, const QString& objectName, const QString& operation, QWidget* parent)
{
    QStringList what{objectName, operation};
    what.removeAll("");
    QStringList lines{what.join(": "), errorText};
    lines.removeAll("");
    Notice::Show(lines.join('\n'), parent);
}

void CLocalLogManager::writeOperationLog(kest7310::OperationLogStruct::LogType type, const std::string& deviceID,
    kest7310::Device::DeviceCategory category, const std::string& parentName, const std::string& elementName,
    kest7310::LocalLog::ElementType elementType, const std::string& elementID, const std::string& text1,
    const std::string& text2, const std::string& text3)
{
    writeOperationLogWithTime(std::time(nullptr), type, deviceID, category, parentName, elementName, elementType,
        elementID, text1, text2, text3);
}

void CLocalLogManager::writeOperationLogWithTime(int64_t time, kest7310::OperationLogStruct::LogType type,
    const std::string& deviceID, kest7310::Device::DeviceCategory category, const std::string& parentName,
    const std::string& elementName, kest7310::LocalLog::ElementType elementType, const std::string& elementID,
    const std::string& text1, const std::string& text2, const std::string& text3)
{
    FUNDO_LOG(Info,
        "operation %d at %lld: device \"%s\" (%d), \"%.200s\" in \"%.200s\" (%d, \"%s\"), \"%s\", \"%s\", \"%s\"", type,
        static_cast<long long>(time), deviceID.c_str(), category, elementName.c_str(), parentName.c_str(), elementType,
        elementID.c_str(), text1.c_str(), text2.c_str(), text3.c_str());
}

} // namespace Panelstore

template <> Panelstore::CInformationMgr* KestGUIToolkit::CUiSingleton<Panelstore::CInformationMgr>::Instance()
{
    static Panelstore::CInformationMgr manager;
    return &manager;
}
template <> Panelstore::CLocalLogManager* Fundo::CSingleton<Panelstore::CLocalLogManager>::Instance()
{
    static Panelstore::CLocalLogManager* const log = new Panelstore::CLocalLogManager;
    return log;
}

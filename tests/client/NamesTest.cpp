// Cameras, doors, presets and tags have names that others give them. Whatever they look like, they are only shown.
#include "Site/Host.h"
#include "Support/FirstPane.h"
#include "Support/LiveMenu.h"
#include "Support/LoadSite.h"
#include "Support/Messages.h"
#include "Support/PlayWindow.h"
#include "Support/Walk.h"
#include "client/VideoWindow.h"
#include "ui/LiveView/AlarmIOControlWidget.h"
#include "ui/LiveView/LinkageAccessPoint.h"
#include <QComboBox>
#include <QDir>
#include <QTabWidget>
#include <QTreeView>

// Goes down through the whole site and gives back a copy in which the strings under "name" and
// "hostPresets" have passed through name(). The items of a list are judged by the key of the list,
// so both texts in "hostPresets": ["Gate", "Yard"] are renamed, while an "id" stays as it is and
// can still be looked up. Numbers, booleans and null come back unchanged.
static QJsonValue rename(const QJsonValue& value, const Name& name, const QString& key = {})
{
    const bool isName = key == "name" || key == "hostPresets";
    if (value.isString()) return isName ? name(value.toString()) : value;
    if (value.isArray()) {
        QJsonArray list = value.toArray();
        for (QJsonValueRef item : list) item = rename(item, name, key);
        return list;
    }
    if (!value.isObject()) return value;
    QJsonObject object = value.toObject();
    for (auto member = object.begin(); member != object.end(); ++member)
        if (member.key() != "fields")
            member.value() = rename(member.value(), name, member.key()); // their names are keys
    return object;
}

class NamesTest : public QObject {
    Q_OBJECT

    std::unique_ptr<VideoWindow> m_window;
    QTemporaryDir m_data;

    // Returns the error, or an empty string when the site is loaded. The two paths are made
    // absolute, since LoadSite() gets the site as text, which doesn't tell in which folder its
    // file lay.
    QString load(const Name& name) const // the client's site
    {
        const QDir folder(QCoreApplication::applicationDirPath());
        QFile file(folder.filePath("site.json"));
        if (!file.open(QIODevice::ReadOnly)) return file.errorString();
        QJsonObject site = rename(QJsonDocument::fromJson(file.readAll()).object(), name).toObject();
        for (const char* path : {"pictures", "visitors"}) site[path] = folder.filePath(site[path].toString());
        const QString error = LoadSite(QJsonDocument(site).toJson());
        site::Site::Instance()->SetSetting("dataFolder", m_data.path());
        return error;
    }

    PaneWindow& pane() const { return *firstPane(*m_window); }
    // A pane without a camera gives null, and a camera can be set before its picture runs, so all
    // three are asked.
    bool shows(const char* camera) const
    {
        const kest7310::ICamera* shown = pane().GetPreviewCamera();
        return shown && shown->GetID() == camera && inside(pane()).ui.preview->IsPlaying();
    }
    void choose(CLiveViewMenuMgr::LiveViewActionType entry, int value = 0) const
    {
        pane().OnLiveViewActionTriggered(entry, value, 1);
    }
    // A list that is hidden or has no rows draws no names, and a walk past it would prove nothing.
    bool isFilled(const char* list) const
    {
        const auto* found = m_window->findChild<QTreeView*>(list);
        return found->isVisible() && found->model()->rowCount();
    }

    // Each stop has a name, what to do and, where that takes time, how to tell that it has
    // arrived. The order matters: the first stop builds the window, "alarm outputs" closes the
    // menu that "its menu" opened, and "a refusal" closes what "doors" left open. The steps look
    // up m_window and pane() when they run, because there may be no window yet when the list is
    // made.
    Way way() // through all that shows names
    {
        const auto open = [this] {
            m_window = std::make_unique<VideoWindow>();
            m_window->Open();
        };
        const auto show = [this](const char* camera) { return [=] { m_window->ShowCamera(camera); }; };
        const auto showDoors = [this] {
            choose(CLiveViewMenuMgr::LinkToAccessControlPoint);
            pane().findChild<KestPlayWindow::CLinkageAccessPoint*>()->findChild<QComboBox*>()->showPopup();
        };
        const auto refuse = [=] {
            QApplication::activePopupWidget()->close();
            pane().findChild<KestPlayWindow::CLinkageAccessPoint*>()->close();
            m_window->ShowCamera("cam-refused");
        };
        // The pointer goes away first and then into the picture, with the events handled after
        // each move, so that the pane sees it come in even if it lay there before.
        const auto point = [this] { // from outside
            for (const QPoint& place : {QPoint(-90, -90), pane().mapToGlobal(pane().rect().center())}) {
                QCursor::setPos(place);
                QCoreApplication::processEvents();
            }
        };
        return {
            {"the window", open},
            {"a live picture", show("cam-basement"), [this] { return shows("cam-basement"); }},
            {"its menu", [this] { openMenu(inside(pane()).ui.live); }},
            {"alarm outputs",
                [this] {
                    QApplication::activePopupWidget()->close();
                    choose(CLiveViewMenuMgr::AlarmOutputControl);
                }},
            {"doors", showDoors},
            {"a refusal", refuse, [this] { return !findTip(pane()).isEmpty(); }},
            {"a dome with presets", show("dome-1"),
                [this] { return shows("dome-1") && isFilled("m_pTreeViewPreset"); }},
            {"a recorded camera", show("archive-1"), [this] { return shows("archive-1"); }},
            {"its past", [this] { choose(CLiveViewMenuMgr::SwitchToInstantPlayback, 30); },
                [this] { return inside(pane()).showsPast; }},
            {"its time line", point,
                [this] {
                    const auto* line = pane().findChild<KestGUIToolkit::CMultiTimeSlider*>();
                    return line && line->isVisible();
                }},
            {"recordings", [this] { m_window->findChild<QAbstractButton*>("btnRecordings")->click(); },
                [this] { return isFilled("viewFiles"); }},
            {"tags", [this] { m_window->findChild<QTabWidget*>("tabFound")->setCurrentIndex(1); },
                [this] { return isFilled("viewTags"); }},
            {"a notice", [] { site::Site::Instance()->SetOnline("archive-1", false); },
                [] { return !findMessages().isEmpty(); }},
        };
    }

private slots:
    void initTestCase() { site::InstallLook(); }
    // The window goes first, so that messages it raises while closing are thrown away with the
    // rest.
    void cleanup()
    {
        m_window.reset();
        takeMessages();
    }

    // All names get the form that the bait gives them, and nothing on way() may take it. The
    // dialog that asks before a preset is deleted isn't on that way, so it is opened by hand
    // afterwards.
    void noNameOpensAFile()
    {
        const Bait bait;
        QVERIFY(bait.IsLaid());
        QCOMPARE(load([&](const QString& name) { return bait.Name(name); }), QString());
        QString takers = findTakers(way(), bait);
        QVERIFY2(takers.isEmpty(), qPrintable(takers));
        QCOMPARE(findMarkup(*m_window).join(", "), QString("cameraTree")); // which is the host's, with its model

        m_window->findChild<QAbstractButton*>("btnLive")->click();
        m_window->ShowCamera("dome-1");
        QTRY_VERIFY(isFilled("m_pTreeViewPreset"));
        // The click below may not return before the dialog is closed, so a timer looks for it
        // every 10 ms from within the event loop. It stops itself as soon as there is one, so the
        // dialog is read once.
        QTimer question;
        connect(&question, &QTimer::timeout, this, [&] {
            QWidget* dialog = QApplication::activeModalWidget();
            if (!dialog) return;
            question.stop();
            // The word in front tells a dialog without takers from one that never came: until then
            // the string is empty, and the comparison below waits for "nobody ".
            takers = "nobody " + bait.FindTakers().join(", ");
            dialog->close();
        });
        question.start(10);
        auto* presets = m_window->findChild<QTreeView*>("m_pTreeViewPreset");
        // The point lies five sixths along the cell, on its right-hand button: in a cell 60 wide
        // that is 30 + 20 = 50.
        const QRect buttons = presets->visualRect(presets->model()->index(0, 2));
        QTest::mouseClick(presets->viewport(), Qt::LeftButton, {}, buttons.center() + QPoint(buttons.width() / 3, 0));
        QTRY_COMPARE(takers, QString("nobody ")); // when a preset is to be deleted
    }

    // Each name grows by 200,000 letters, so a place that lays out the whole text should show up
    // as a stall on the same way.
    void noNameIsTooLong()
    {
        QCOMPARE(load([](const QString& name) { return name + QString(200'000, 'x'); }), QString());
        const QString stalls = findStalls(way());
        QVERIFY2(stalls.isEmpty(), qPrintable(stalls));
    }
};

int main(int count, char** arguments) { return runWatched<NamesTest>(count, arguments); }

#include "NamesTest.moc"

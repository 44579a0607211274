/*
 * Keeps the play windows of a page by their place, makes each when it is first needed, and decides
 * which one a camera goes to. SetCount() must come first: it makes the seen windows and selects
 * one, which the search for room and the moving on rely on. What a place is to show while its
 * window is not visible waits as JSON, in the form that GetState() gives, and ShowWaiting() starts
 * it. Whether the selected place was meant for the next camera is kept beside the selection:
 * Mark() sets it, and MoveOn() clears it on pages that do not move on.
 */
#include "ui/LiveView/PageWindows.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "PlayWindow/PublicSignalManager.h"
#include "PlayWindow/Rights.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/ShowInfo.h"
#include <QDropEvent>
#include <QHBoxLayout>
#include <QJsonArray>
#include <QMimeData>
#include <QTimer>
#include <algorithm>
#include <numeric>

using KestPlayWindow::HasRight;
using KestPlayWindow::Right;

static const int fittingStream = PreviewController::fittingStream;
static const int usualTurn = 10; // seconds

static auto& Host() { return *Fundo::CSingleton<KestPlayWindow::CPlayWndHostContext>::Instance(); }

// With 16 places and a count of 4, place 6 gives 4 to 7. With 10 places, place 9 would begin a row
// at 8, so it moves back to 6 and the row stays full: 6 to 9. The count must not be 0.
QVector<int> PageTraits::FindRow(const PageTraits& page, int count, int place)
{
    QVector<int> row(qMin(count, page.places));
    std::iota(row.begin(), row.end(), qMin(place - place % count, page.places - row.size()));
    return row;
}

PageWindows::PageWindows(QObject* parent, const PageTraits& traits, const Make& make)
    : QObject(parent), m_traits(traits), m_make(make), m_windows(traits.places), m_waiting(traits.places)
{
    using Settings = KestPlayWindow::CPublicSignalManager;
    connect(KestGUIToolkit::CObjectSingleton<Settings>::Instance(), &Settings::SignalScaleTypeChanged, this,
        &PageWindows::Fit);
}

PageWindows::~PageWindows()
{
    for (PaneWindow* window : Windows()) window->ClearHostPlugins(); // they may outlive it
}

// Null if there is no element manager yet, or if it does not find the ID.
kest7310::IElement* PageWindows::FindElement(const std::string& elementID)
{
    kest7310::IElementManager* site = Host().GetElementManager();
    return site ? site->FindElement(elementID) : nullptr;
}

void PageWindows::SetCount(int count, int place)
{
    m_seen = m_traits.findSeen(m_traits, count, place);
    for (const int each : m_seen)
        if (!m_windows[each]) MakeWindow(each);
    Fit();
    emit arranged();
    // The windows were made above, so the chosen one exists and is seen, and Select() does not
    // come back here. What waits is started only after that, as a start can move the selection on.
    if (!Seen().contains(m_selected)) Select(m_windows[m_seen.contains(place) ? place : m_seen.first()]);
    ShowWaiting();
}

// The factory must give the window a parent without a layout, since the layout is added here and
// the parent carries the mark of the selection.
void PageWindows::MakeWindow(int place)
{
    PaneWindow* window = m_make(place, this);
    m_windows[place] = window;
    window->parentWidget()->setProperty("bSelected", false);
    (new QHBoxLayout(window->parentWidget()))->addWidget(window);
    window->SetIndex(place);
    window->setProperty("page", QVariant::fromValue<QObject*>(this)); // within which it can be dragged
    connect(window, &PaneWindow::SignalPlayWindowSelected, this, [=] { Mark(window); });
    connect(window, &PaneWindow::SignalExchangePlayWindow, this, &PageWindows::Exchange);
    connect(window, &PaneWindow::SignalPlayTypeChanged, this, [=] {
        if (window == m_selected) MoveOn(); // whoever looks back, or ends that, has chosen no place for the next camera
    });
    connect(window, &PaneWindow::SignalDropEvent, this, [=](const QDropEvent* event) {
        // The IDs are properties of the mime data object, not formats of it. One that is missing
        // is read as an empty string.
        const auto read = [=](const char* name) { return event->mimeData()->property(name).toString().toStdString(); };
        emit dropped(window, read("CameraGUID"), read("GroupGUID"));
    });
}

void PageWindows::Fit()
{
    const auto* settings = Host().GetVideoSystemConfig();
    const int edge = 2 * quorvex::SizeFactor(); // beside a selected picture
    for (PaneWindow* window : Windows()) {
        const int margin = window->GetPictureMargin();
        // Above and below, the window's own margin is taken off: with a factor of 1 and a picture
        // margin of 1, all four sides get 1.
        window->parentWidget()->layout()->setContentsMargins(edge - 1, edge - margin, edge - 1, edge - margin);
        if (settings) window->SetDisplayScale(settings->GetPictureScaleMode());
    }
}

void PageWindows::Exchange(int from, int to)
{
    std::swap(m_windows[from], m_windows[to]);
    // The index of a window must stay equal to its place, as the next exchange is told by index.
    for (const int place : {from, to}) m_windows[place]->SetIndex(place);
    emit arranged();
    MoveOn(); // the press that began it has selected the window
}

void PageWindows::Select(PaneWindow* window)
{
    // A window out of sight brings its row into view first, with as many places as before.
    if (!Seen().contains(window)) SetCount(m_seen.size(), m_windows.indexOf(window));
    if (m_traits.movesOn) Mark(window); // without the signal: the panel steers what was clicked
    else emit window->SignalPlayWindowSelected();
    MoveOn();
}

void PageWindows::Mark(PaneWindow* window)
{
    // Takes the former window and the new one; the former is null at first. If both are the same,
    // it stays selected. The parents are polished again because a style sheet does not follow a
    // changed property by itself.
    for (PaneWindow* each : {std::exchange(m_selected, window), window}) {
        if (!each) continue;
        each->parentWidget()->setProperty("bSelected", each == window);
        quorvex::Repolish(each->parentWidget());
    }
    m_isMeant = true;
    emit selected();
}

static bool HasTurns(const PaneWindow& window) { return window.GetPreviewCycleQueue().size() > 1; }

static bool IsFor(const PaneWindow& window, const std::string& elementID) // also if that has failed; not for a turn
{
    return window.GetWantedCamera() == elementID && window.GetPreviewCycleQueue().empty();
}

int PageWindows::CountLoss(int place) const // a camera that waits there counts, too
{
    const PaneWindow* window = m_windows[place];
    // A window that is free, or not made yet, counts 1 if something is wanted there and 0 if not.
    return window && !window->IsFree() ? window->CountLoss() : FindWanted(place) != QJsonValue(QString());
}

// Looks for the place where the least is lost, first among those seen, then among the others. A
// place that shows this camera already counts -1 and so wins even over an empty one with 0.
// Something must be selected, as the search starts there.
PaneWindow* PageWindows::FindRoom(const std::string& elementID, For purpose)
{
    const auto goesOn = [&](const PaneWindow* window) { // with what it does, for it shows this camera
        const bool isThere =
            window && (IsFor(*window, elementID) || (purpose == For::Past && window->LooksBackAt(elementID)));
        return isThere && !window->IsClipping();
    };
    const auto findLoss = [&](int place) { return goesOn(m_windows[place]) ? -1 : CountLoss(place); };
    const int selected = m_windows.indexOf(m_selected);
    int best = selected;
    for (const int place : m_seen)
        if (findLoss(place) < findLoss(best)) best = place;
    // For a camera the place that the user chose comes first, even if another shows it already.
    // For other purposes the selected place is taken only if each seen one would lose something.
    const bool isMeant = purpose == For::Camera ? m_isMeant : findLoss(best) > 0;
    if (isMeant && !m_selected->IsInUse() && !HasTurns(*m_selected)) best = selected;

    const bool isPast = purpose == For::Past; // behind it live pictures and their recordings go on
    const bool goesOnBelow = isPast && m_windows[best]->GetPreviewCamera(); // a microphone or task would end
    const bool isFull = goesOnBelow ? m_windows[best]->IsClipping() : m_windows[best]->IsInUse(); // it goes on unseen
    for (int place = 0; place < m_traits.places; ++place) {
        // Skips places that are seen already, and those that the page could not bring into view at
        // the present count.
        if (m_seen.contains(place) || !m_traits.findSeen(m_traits, m_seen.size(), place).contains(place)) continue;
        const bool isRecorded = !isPast && goesOn(m_windows[place]) && m_windows[place]->IsInUse();
        // Out of sight, a window in use with this very camera is always taken; another only if the
        // best place so far is full and it would lose less.
        if (isRecorded || (isFull && findLoss(place) < findLoss(best))) best = place;
        if (isRecorded) break; // else it would seem to have ended
    }
    if (!m_windows[best]) MakeWindow(best);
    // Whatever waited here gives way, or it would start later in place of the new picture.
    m_waiting[best] = {};
    return m_windows[best];
}

// False: there are no turns, or it can have none.
bool PageWindows::StartAmongTurns(PaneWindow& window, const std::string& elementID, bool stays)
{
    const auto* camera = dynamic_cast<const kest7310::ICamera*>(FindElement(elementID));
    if (!camera || !HasTurns(window)) return false;
    const bool isDone = stays
        ? window.InsertCycleCamera(elementID, window.GetCycleStream()) || window.IsCameraInCycle(elementID)
        : window.TemporaryPreview(elementID, fittingStream);
    if (isDone && !stays) window.ReturnToLiveView(); // it may have been there already
    const QString text = stays ? tr("%1 takes turns here, too") : tr("%1 is shown for one turn");
    if (isDone) KestPlayWindow::ShowInfo(&window, text.arg(KestPlayWindow::PlainText(camera->GetName())));
    // True even if the camera was refused, or Start() would replace all the turns by one picture.
    return true;
}

void PageWindows::Show(const std::string& elementID) { Start(*FindRoom(elementID, For::Camera), elementID, false); }

void PageWindows::ShowIn(PaneWindow* window, const std::string& elementID)
{
    Start(*window, elementID, true);
    QTimer::singleShot(0, this, &PageWindows::MoveOn); // a window selects itself after a drop
}

void PageWindows::Start(PaneWindow& window, const std::string& elementID, bool staysInTurns)
{
    // A window whose camera has failed shows no element, so it gets a new start.
    const bool isThere = IsFor(window, elementID) && window.GetShownElement();
    if (isThere) window.ReturnToLiveView();
    else if (!StartAmongTurns(window, elementID, staysInTurns)) window.StartPreview(elementID);
    // Select() would end in MoveOn() and carry the selection off to a free window, though nothing
    // new was started.
    const bool staysSelected = isThere && m_traits.movesOn && &window == m_selected;
    if (!staysSelected) Select(&window); // not before: a tree that follows would go to the former camera
}

void PageWindows::MoveOn()
{
    // Where the page does not move on, a chosen place serves one start; after it, the next camera
    // goes where least is lost.
    m_isMeant = m_traits.movesOn;
    if (!m_isMeant || m_selected->IsFree()) return;
    // If no window is free, the selection stays.
    for (PaneWindow* window : Seen())
        if (window->IsFree()) return Mark(window);
}

static bool StartTurns(
    PaneWindow& window, const std::vector<std::string>& cameras, int seconds, int streamType = fittingStream)
{
    return window.StartTurns(cameras, std::vector<int>(cameras.size(), streamType), seconds);
}

void PageWindows::ShowTurns(PaneWindow* window, const std::vector<std::string>& cameras)
{
    std::vector<std::string> allowed;
    std::copy_if(cameras.begin(), cameras.end(), std::back_inserter(allowed),
        [=](const std::string& camera) { return HasRight(camera, Right::LiveView, window, false); });
    // Only a single allowed camera is handled here. Otherwise the whole list goes to StartTurns(),
    // and the cameras are counted from the queue that results.
    if (allowed.size() == 1) { // an ordinary picture
        if (cameras.size() > 1)
            KestPlayWindow::ShowInfo(window, tr("You have the right to see 1 of these %1 cameras").arg(cameras.size()));
        return ShowIn(window, allowed.front());
    }
    QTimer::singleShot(0, this, &PageWindows::MoveOn); // as above
    if (cameras.empty() || !StartTurns(*window, cameras, usualTurn)) return;
    const auto turns = window->GetPreviewCycleQueue(); // of those that the user may see
    const auto seen = std::count_if(turns.begin(), turns.end(), [](const auto* camera) { return camera->IsOnline(); });
    const QString all = QString::number(cameras.size());
    // If 3 of 5 cameras are online, the text begins with "3 of 5"; if all are, with "5".
    KestPlayWindow::ShowInfo(window,
        tr("%1 cameras take turns here, each for %2 seconds\nTo end it, close the picture")
            .arg(size_t(seen) == cameras.size() ? all : tr("%1 of %2").arg(seen).arg(all))
            .arg(usualTurn));
}

// Starts turns again as FindWanted() described them. Numbers out of range are corrected: 0 seconds
// become 1, 9999 become 3600, and an unknown stream becomes the fitting one.
static void Resume(PaneWindow& window, std::vector<std::string> cameras, const QJsonValue& turns)
{
    const int longest = 3600, lastStream = 10; // seconds; the highest number that devices know
    const int stream = turns["stream"].toInt(fittingStream);
    const std::string paused = turns["paused"].toString().toStdString();
    // Turns begin with the camera at which they were paused: A, B, C paused at C become C, A, B.
    // If it is not among them, the order stays.
    std::rotate(cameras.begin(), std::find(cameras.begin(), cameras.end(), paused), cameras.end());
    const bool isStarted = StartTurns(window, cameras, qBound(1, turns["seconds"].toInt(usualTurn), longest),
        stream >= 0 && stream <= lastStream ? stream : fittingStream);
    if (!isStarted || !turns["paused"].isString()) return;
    if (cameras.front() != paused) window.TemporaryPreview(paused, fittingStream); // it was there for one turn
    // Pausing comes last, when the paused camera is the one on show.
    window.OnLiveViewActionTriggered(CLiveViewMenuMgr::PauseTurns, 0, 0);
}

void PageWindows::ShowWaiting()
{
    for (const int place : QVector<int>(m_seen)) { // whoever hears of a start may change them
        // What waits for a hidden window stays there for a later call.
        if (!m_windows[place]->isVisible()) continue;
        // Taken out before the start, so that a nested call does not start it twice.
        const QJsonValue waiting = std::exchange(m_waiting[place], {});
        std::vector<std::string> found;
        for (const QJsonValue& each : waiting.isObject() ? waiting["turns"].toArray() : QJsonArray{waiting})
            if (FindElement(each.toString().toStdString())) found.push_back(each.toString().toStdString());
        if (found.size() > 1) Resume(*m_windows[place], found, waiting);
        else if (!found.empty()) m_windows[place]->StartPreview(found.front());
    }
}

// Turns come first, then the single camera of the window, then what still waits. The result is an
// object for turns or a string, which is empty if nothing is wanted; CountLoss() relies on that.
QJsonValue PageWindows::FindWanted(int place) const
{
    const PaneWindow* window = m_windows[place];
    const std::string shown = window ? window->GetWantedCamera() : std::string();
    if (window && HasTurns(*window)) {
        QJsonArray turns;
        for (const kest7310::ICamera* camera : window->GetPreviewCycleQueue())
            turns << QString::fromStdString(camera->GetID());
        QJsonObject state{{"turns", turns}, {"seconds", window->GetCycleTime()}, {"stream", window->GetCycleStream()}};
        if (window->IsCyclePaused()) state["paused"] = QString::fromStdString(shown);
        return state;
    }
    if (!shown.empty()) return QString::fromStdString(shown);
    return m_waiting[place].isObject() ? m_waiting[place] : m_waiting[place].toString();
}

QJsonObject PageWindows::GetState() const
{
    QJsonArray shown;
    // Covers all places, also those without a window, so the index in the list is the place.
    for (int place = 0; place < m_traits.places; ++place) shown << FindWanted(place);
    return {{"windows", m_seen.size()}, {"first", m_seen.value(0)}, {"shown", shown}};
}

// Only notes what to show. It starts when ShowWaiting() runs, as at the end of SetCount().
void PageWindows::SetState(const QJsonObject& state)
{
    for (int place = 0; place < m_traits.places; ++place) m_waiting[place] = state["shown"].toArray()[place];
}

void PageWindows::Stop()
{
    // Read before the windows stop, while they can still tell what they show. It then waits, and
    // can be started again.
    SetState(GetState());
    PaneWindow::StopAll(Windows());
}

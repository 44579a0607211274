/*
 * Holds the one site that the whole program shares: its tree of groups, devices and elements, the
 * topics kept for them, and the faults that calls are to suffer. One mutex guards all of it; it
 * cannot be locked twice by one thread, so methods let go of it before they call another that
 * locks, report a change or wait. A simulated call goes through Apply, which takes a matching
 * fault, waits for its delay and then tells whether the target is reached. Elements that leave the
 * tree are kept, because callers hold bare pointers to them.
 */
#include "Site/Site.h"
#include "Site/JsonNode.h"
#include "Site/Tree.h"
#include <QCoreApplication>
#include <QDir>
#include <algorithm>
#include <limits>
#include <mutex>
#include <optional>
#include <thread>

namespace site {

struct Site::Tree {
    mutable std::mutex mutex;
    Content content;
    Content::Elements removed; // what was handed out never dangles

    // The caller has to hold the mutex. An id is looked for among the elements first and then
    // among the devices.
    std::optional<bool> IsOnline(const std::string& id) const // none: unknown
    {
        if (const Element* element = content.FindElement(id)) return element->IsReached();
        if (const auto device = content.FindDevice(id)) return device->online;
        return {};
    }
};

Site* Site::Instance()
{
    // Never deleted, so it can still be used while the program ends.
    static Site* const site = new Site;
    return site;
}

Site::Site() : m_tree(std::make_unique<Tree>())
{
    // The first call may come from any thread, but changes are to be signalled in the
    // application's. Without an application the object stays with the thread that made it.
    if (qApp) moveToThread(qApp->thread());
}
Site::~Site() = default;

// Reads everything into a Content of its own before it locks, so a file with an error leaves the
// present site as it is. The error must not be null, as it is written to without a test. No change
// is reported.
bool Site::Load(const QString& jsonFile, QString* error)
{
    const QDir folder = QFileInfo(jsonFile).dir();
    // Tells which of the two files was being read when something was thrown.
    QString reading = jsonFile;
    try {
        Content content = ReadContent(ReadFile(jsonFile));
        // Names in the file count from its own folder; a full path stays as it is.
        content.pictures = folder.filePath(content.pictures);
        if (!content.visitors.isEmpty()) {
            reading = folder.filePath(content.visitors);
            AddVisitors(ReadJson(ReadFile(reading)), content);
        }
        std::lock_guard lock(m_tree->mutex);
        for (const auto& place : m_tree->content.elements)
            for (const auto& element : place.second) {
                // The old elements are marked and put aside before their tree is replaced, since
                // callers may still have pointers to them.
                element->removed = true;
                m_tree->removed.push_back(element);
            }
        m_tree->content = std::move(content);
        return true;
    } catch (const std::runtime_error& reason) {
        *error = reading + ": " + QString::fromStdString(reason.what());
        return false;
    }
}

std::vector<Group> Site::Groups() const
{
    std::lock_guard lock(m_tree->mutex);
    return m_tree->content.groups;
}

std::vector<Device> Site::Devices() const
{
    std::lock_guard lock(m_tree->mutex);
    std::vector<Device> devices;
    for (const auto& device : m_tree->content.devices) {
        devices.push_back(device->data);
        // The copy in data is only the state at the start; the device itself has the present one.
        devices.back().online = device->online;
    }
    return devices;
}

std::vector<kest7310::ICamera*> Site::Cameras(const std::string& groupID) const
{
    std::vector<kest7310::ICamera*> cameras;
    for (kest7310::IElement* camera : Elements(kest7310::CameraElement, groupID))
        cameras.push_back(static_cast<kest7310::ICamera*>(camera));
    return cameras;
}

kest7310::ICamera* Site::FindCamera(const std::string& id) const
{
    // Null for an unknown id, and also for an element that is no camera.
    return dynamic_cast<kest7310::ICamera*>(FindElement(id));
}

kest7310::ICamera* Site::FindCamera(const std::string& deviceID, int channel) const
{
    std::lock_guard lock(m_tree->mutex);
    const auto [first, end] = m_tree->content.elementByChannel.equal_range({deviceID, channel});
    for (auto element = first; element != end; ++element) // of several, the one that came first
        if (auto* camera = dynamic_cast<kest7310::ICamera*>(element->second)) return camera;
    return nullptr;
}

std::vector<kest7310::IElement*> Site::ElementsOf(const std::string& deviceID) const
{
    std::lock_guard lock(m_tree->mutex);
    std::vector<kest7310::IElement*> elements;
    const auto& all = m_tree->content.elementByChannel;
    // The index is sorted by device and then by channel, so the search starts at the lowest number
    // there can be and stops at the first entry of another device.
    for (auto at = all.lower_bound({deviceID, std::numeric_limits<int>::min()}); at != all.end(); ++at) {
        if (at->first.first != deviceID) break;
        elements.push_back(at->second->Get());
    }
    return elements;
}

std::vector<kest7310::IElement*> Site::Elements(kest7310::ElementType type, const std::string& groupID) const
{
    std::lock_guard lock(m_tree->mutex);
    std::vector<kest7310::IElement*> elements;
    for (const auto& element : m_tree->content.Find(type, groupID)) elements.push_back(element->Get());
    return elements;
}

kest7310::IElement* Site::FindElement(const std::string& id) const
{
    std::lock_guard lock(m_tree->mutex);
    Element* element = m_tree->content.FindElement(id);
    return element ? element->Get() : nullptr;
}

kest7310::ICamera* Site::FindCameraOf(const std::string& id) const
{
    std::unique_lock lock(m_tree->mutex);
    const Element* element = m_tree->content.FindElement(id);
    const std::string cameraID = element ? element->GetCameraID() : std::string();
    // FindCamera locks the same mutex, so it would wait forever if this lock were still held.
    lock.unlock();
    return FindCamera(cameraID);
}

bool Site::IsOnline(const std::string& id) const
{
    std::lock_guard lock(m_tree->mutex);
    // An unknown id counts as offline.
    return m_tree->IsOnline(id).value_or(false);
}

bool Site::HasRight(int module, int right, const std::string& resourceID) const
{
    std::lock_guard lock(m_tree->mutex);
    const auto& denied = m_tree->content.deniedRights;
    // Only denied rights are listed, so a right that nobody has mentioned is given.
    return std::find(denied.begin(), denied.end(), std::tuple(module, right, resourceID)) == denied.end();
}

void Site::SetRight(int module, int right, const std::string& resourceID, bool isGiven)
{
    std::lock_guard lock(m_tree->mutex);
    auto& denied = m_tree->content.deniedRights;
    const std::tuple which(module, right, resourceID);
    // Taking it out first keeps a right from being listed twice when it is denied again.
    denied.erase(std::remove(denied.begin(), denied.end(), which), denied.end());
    if (!isGiven) denied.push_back(which);
}

QVariant Site::Setting(const QString& name) const
{
    std::lock_guard lock(m_tree->mutex);
    return m_tree->content.settings.value(name);
}

void Site::SetSetting(const QString& name, const QVariant& value)
{
    {
        // The block ends before the report: in the Site's own thread the listeners run within
        // Report, and one that asked the Site for anything would wait forever for this lock.
        std::lock_guard lock(m_tree->mutex);
        m_tree->content.settings[name] = value;
    }
    Report({Change::SettingChanged, name.toStdString()});
}

void Site::Add(const std::vector<Group>& groups, const std::vector<Channel>& channels)
{
    {
        std::lock_guard lock(m_tree->mutex);
        Content& content = m_tree->content;
        // Groups go in before the channels, because Content::Add throws for a channel whose group
        // it does not know. New channels may thus belong to new groups.
        content.groups.insert(content.groups.end(), groups.begin(), groups.end());
        for (const Channel& channel : channels) content.Add(channel);
    }
    // The change has room for one id, so with several channels it stays empty and the groups have
    // to tell what is new.
    site::Change change{Change::Added, channels.size() == 1 ? channels[0].id : std::string()};
    for (const Group& group : groups) change.groups.insert(group.id);
    for (const Channel& channel : channels) change.groups.insert(channel.groupID);
    Report(change);
}

void Site::Remove(const std::vector<std::string>& ids)
{
    Content::Elements gone;
    {
        std::lock_guard lock(m_tree->mutex);
        Content& content = m_tree->content;
        gone = content.Remove(ids);
        // From here on two lists hold the elements: this one for good, and gone for the steps
        // after the lock.
        m_tree->removed.insert(m_tree->removed.end(), gone.begin(), gone.end());
    }
    site::Change change{Change::Removed, ids.size() == 1 ? ids[0] : std::string()};
    change.groups.insert(ids.begin(), ids.end()); // whichever are groups
    // Done without the lock, so that whatever TellGone sets off may use the Site.
    for (const auto& element : gone) {
        element->TellGone();
        change.groups.insert(element->Get()->GetParentID());
    }
    Report(change);
}

void Site::SetOnline(const std::string& id, bool online)
{
    {
        std::lock_guard lock(m_tree->mutex);
        if (const auto device = m_tree->content.FindDevice(id)) {
            // Only a device that was offline gets a new login. FindLogin then no longer finds the
            // old one, as after a real reconnection.
            if (online && !device->online) device->userID = DeviceState::NextLogin();
            device->online = online;
        }
        // The id may be that of an element instead, which has a state of its own.
        if (Element* element = m_tree->content.FindElement(id)) element->online = online;
    }
    Report({Change::StateChanged, id});
}

void Site::AddFault(const Fault& fault)
{
    std::lock_guard lock(m_tree->mutex);
    // Put last, so that an earlier fault which fits the same call strikes first.
    m_tree->content.faults.push_back({fault});
}

static std::vector<Fault> FindIdle(const std::vector<OrderedFault>& faults)
{
    std::vector<Fault> idle;
    for (const OrderedFault& fault : faults)
        if (!fault.hasStruck) idle.push_back(fault);
    return idle;
}

std::vector<Fault> Site::FindIdleFaults() const
{
    std::lock_guard lock(m_tree->mutex);
    return FindIdle(m_tree->content.faults);
}

std::vector<Fault> Site::ClearFaults()
{
    std::lock_guard lock(m_tree->mutex);
    // Empties the list and returns those that never struck, in one step under the lock. A fault
    // that struck often enough is gone from the list already.
    return FindIdle(std::exchange(m_tree->content.faults, {}));
}

std::string Site::FindLogin(kest7310::UserID login) const
{
    std::lock_guard lock(m_tree->mutex);
    for (const auto& device : m_tree->content.devices)
        if (device->userID == login) return device->data.id;
    return {};
}

kest7310::UserID Site::GetLogin(const std::string& deviceID) const
{
    std::lock_guard lock(m_tree->mutex);
    const auto device = m_tree->content.FindDevice(deviceID);
    // An offline device keeps its number but does not show it: the answer is -1, as for an unknown
    // device.
    return device && device->online ? device->userID.load() : -1;
}

std::string Site::Block(const std::string& deviceID, uint32_t number, int channel) const
{
    std::lock_guard lock(m_tree->mutex);
    const auto device = m_tree->content.FindDevice(deviceID);
    // A block that was never set is an empty string.
    return device ? device->blocks[{number, channel}] : std::string();
}

void Site::SetBlock(const std::string& deviceID, uint32_t number, int channel, const std::string& bytes)
{
    std::lock_guard lock(m_tree->mutex);
    if (const auto device = m_tree->content.FindDevice(deviceID)) device->blocks[{number, channel}] = bytes;
}

// The function runs under the lock, so it must not call the Site, and a reference to a topic must
// not outlive it.
void Site::Look(const std::function<void(const Topics&)>& look) const
{
    std::lock_guard lock(m_tree->mutex);
    look(m_tree->content.topics);
}

void Site::Use(const std::string& id, const std::function<void(Topics&)>& use) const
{
    std::lock_guard lock(m_tree->mutex);
    Content& content = m_tree->content;
    // Whatever is written for an unknown id lands here and is thrown away, so the real topics get
    // no entries for ids that do not exist. As in Look, the function runs under the lock.
    Topics lost;
    const bool isKnown = content.FindElement(id) || content.FindDevice(id);
    use(isKnown ? content.topics : lost);
}

std::string Site::Picture(const std::string& name) const
{
    // Only the folder is read under the lock; the file is opened after it. Of the name only the
    // last part counts, so a/b/face.jpg is looked for as face.jpg in the folder of the pictures.
    const QString path = [&] {
        std::lock_guard lock(m_tree->mutex);
        return QDir(m_tree->content.pictures).filePath(QFileInfo(QString::fromStdString(name)).fileName());
    }();
    QFile file(path);
    // A file that cannot be opened gives an empty string.
    return file.open(QIODevice::ReadOnly) ? file.readAll().toStdString() : std::string();
}

static bool IsDue(const Fault& fault)
{
    using namespace std::chrono;
    const int64_t now = duration_cast<seconds>(system_clock::now().time_since_epoch()).count();
    // Periods are counted from 1970, not from when the fault was added. With everySeconds 60 and
    // forSeconds 10 it is due in the first ten seconds of each minute: 1205 % 60 is 5 and strikes,
    // 1000 % 60 is 40 and does not.
    return !fault.everySeconds || now % fault.everySeconds < fault.forSeconds;
}

Fault Site::TakeFault(const char* call, const std::string& target, const std::string& askedFor)
{
    // Without a target no fault strikes, not even one that is meant for all targets.
    if (target.empty()) return {};
    std::lock_guard lock(m_tree->mutex);
    auto& faults = m_tree->content.faults;
    // The first fault in the list that fits is taken. An empty call or target fits everything, and
    // askedFor is a second name under which the call may be listed.
    const auto found = std::find_if(faults.begin(), faults.end(), [&](const Fault& f) {
        const bool isNamed = f.call.empty() || f.call == call || f.call == askedFor;
        return isNamed && (f.target.empty() || f.target == target) && IsDue(f);
    });
    if (found == faults.end()) return {};
    found->hasStruck = true;
    // Copied before the countdown, because erase makes found invalid. A fault with times at 2
    // strikes twice and goes with the second strike; 0 or less never runs out.
    const Fault fault = *found;
    if (found->times > 0 && --found->times == 0) faults.erase(found);
    return fault;
}

// Holds up the calling thread, so it must not be called with the mutex locked.
static void Wait(const Fault& fault) { std::this_thread::sleep_for(std::chrono::milliseconds(fault.delayMs)); }

bool Site::IsReached(const Fault& fault, const std::string& target) const
{
    Fundo::Error::ErrorCode error = fault.error;
    // An error in the fault comes before the true state of the target; without one the tree
    // decides.
    if (!error.module && !error.code) {
        std::lock_guard lock(m_tree->mutex);
        const std::optional<bool> isOnline = m_tree->IsOnline(target);
        if (isOnline == true) return true;
        // Known but offline, or no target named, means no connection; an id that is not in the
        // tree means that the element is gone.
        error = isOnline || target.empty() ? noConnection : elementGone;
    }
    return Fail(error);
}

bool Site::Apply(const char* call, const std::string& target, int* delayMs, const std::string& askedFor)
{
    const Fault fault = TakeFault(call, target, askedFor);
    // Whoever asks for the delay has to wait by himself, for example without blocking his thread;
    // this call then answers at once.
    if (delayMs) *delayMs = fault.delayMs;
    else Wait(fault);
    return IsReached(fault, target);
}

bool Site::Apply(const char* call, const std::string& target, const std::function<bool()>& obey)
{
    const Fault fault = TakeFault(call, target);
    // Usually the fault comes first, and obey runs only if the target is reached. With onlyAnswer
    // the order is carried out first and the fault then spoils or delays just the answer, as if
    // the reply were lost on its way.
    if (!fault.onlyAnswer) {
        Wait(fault);
        return IsReached(fault, target) && obey();
    }
    // The empty fault asks for the true state only, so an offline target still does not obey.
    if (!IsReached({}, target) || !obey()) return false;
    Wait(fault);
    return IsReached(fault, target);
}

bool Site::ApplyHere(const char* call, const std::string& target)
{
    const Fault fault = TakeFault(call, target);
    Wait(fault);
    // Unlike Apply, does not ask whether the target is online: only an error of the fault makes it
    // fail.
    return (!fault.error.module && !fault.error.code) || Fail(fault.error);
}

// Each thread has its own, so a failure in one never shows up as the last error of another.
static thread_local Fundo::Error::ErrorCode t_deviceError;

bool Site::Fail(const Fundo::Error::ErrorCode& error)
{
    t_deviceError = error;
    Fundo::Error::SetLastError(error);
    // Always false, so that callers can set the error and return it in one statement.
    return false;
}

Fundo::Error::ErrorCode Site::LastDeviceError() { return t_deviceError; }

void Site::Report(const site::Change& change)
{
    // In the Site's thread the signal goes out at once, from any other it is queued there. The
    // change is copied into the function, because the caller's may be gone by then.
    QMetaObject::invokeMethod(this, [this, change] { emit changed(change); });
}

} // namespace site

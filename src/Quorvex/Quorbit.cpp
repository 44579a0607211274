/*
 * Offers the dialog to a host as a widget. The host calls getAIInterface first; that object
 * creates the Quorbit on first demand, which wraps a CQuorvexDlg without margins. saveState and
 * readState are counterparts: one notes the cameras in m_vecState and stops previews and alarms,
 * the other starts them again from that list.
 */
#include "Quorvex/Quorbit.h"
#include "OSL/OSL.h" // for hosts, which link it from here
#include "Quorvex/PreviewWindows.h"
#include "Quorvex/QuorvexDlg.h"
#include "Quorvex/ShownAlarms.h"
#include <QGridLayout>
#include <QScreen>
#include <QTimer>
#include <QWindow>
#include <new>

namespace quorvex {

QT_WARNING_PUSH
QT_WARNING_DISABLE_DEPRECATED
// Inline functions are in this library if it needs their addresses.
__attribute__((used)) static QString (*const s_linked[])(const char*, const char*, int){Quorbit::tr, Quorbit::trUtf8};
QT_WARNING_POP

static QuorbitInterface* g_pCurrentInterface = nullptr;

Quorbit::Quorbit(QWidget* parent)
    : hubstore::IAIWidget(parent), m_pDialog(new CQuorvexDlg(this)), m_clock(new QTimer(this))
{
    // The clock does not run yet; readState starts it.
    connect(m_clock, &QTimer::timeout, this, &Quorbit::NoteCameras);
    FitToScreen();
    auto* layout = new QGridLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(m_pDialog);
}

Quorbit::~Quorbit() = default;

void Quorbit::FitToScreen()
{
    const QScreen* shown = screen();
    // This method runs many times, and UniqueConnection keeps one connection per screen. A former
    // screen may still call it, which does no harm as screen() is read afresh.
    connect(shown, &QScreen::availableGeometryChanged, this, &Quorbit::FitToScreen, Qt::UniqueConnection);
    // There is no handle before the native window exists; the call in readState makes up for it
    // then.
    if (const QWindow* frame = window()->windowHandle()) // its screen may go
        connect(frame, &QWindow::screenChanged, this, &Quorbit::FitToScreen, Qt::UniqueConnection);
    m_pDialog->SetScreenGeometry(shown->availableGeometry(), shown->geometry());
}

void Quorbit::NoteCameras()
{
    m_vecState.clear();
    for (const std::string& camera : m_pDialog->Previews().GetPreviewCameras()) m_vecState.push_back({camera, {}});
}

void Quorbit::saveState()
{
    // The order matters: the cameras are noted while their previews still run, and no later tick
    // may replace that list.
    m_clock->stop();
    NoteCameras();
    m_pDialog->Previews().StopAllPreviews();
    m_pDialog->Alarms().StopAlarmListening();
}

void Quorbit::readState()
{
    // The screen may have changed since the last time.
    FitToScreen();
    PreviewWindows& previews = m_pDialog->Previews();
    std::vector<std::string> cameras;
    for (const AIWidgetStateRecord& window : m_vecState) cameras.push_back(window.text);
    previews.RestorePreviewCameras(cameras);
    // Started only after the cameras are restored, because each tick clears m_vecState and fills
    // it with those open at that moment.
    m_clock->start(1000); // hosts may write them down meanwhile: the power may fail
    m_pDialog->Alarms().StartAlarmListening();
    m_pDialog->show(); // closing has hidden it
    previews.FocusSelected();
    m_pDialog->update();
}

void Quorbit::onConfigBtnClicked() { m_pDialog->OnBtnSetUp(); }
void Quorbit::onMinmumBtnClicked() {}
void Quorbit::onCloseBtnClicked() { m_pDialog->OnBtnCloseWnd(); }

QuorbitInterface::QuorbitInterface() = default;
// A copy takes over m_pWidget and so hands out the same widget.
QuorbitInterface::QuorbitInterface(const QuorbitInterface& other) = default;
QuorbitInterface& QuorbitInterface::operator=(const QuorbitInterface& other) = default;
QuorbitInterface::~QuorbitInterface()
{
    // A later getAIInterface may have set another object as the current one; that one must stay.
    if (g_pCurrentInterface == this) g_pCurrentInterface = nullptr;
}

QString QuorbitInterface::getObjectName() const { return QStringLiteral("m_pQuorbitBtn"); }
QString QuorbitInterface::getAIName() const { return QObject::tr("QuorletDetection"); }
QString QuorbitInterface::getAIIconUrl() const { return QStringLiteral(":/Images/Images/Vistadesk/quorbit_btn.png"); }
QString QuorbitInterface::getAIDllName() const { return QStringLiteral("Quorvex"); }

hubstore::IAIWidget* QuorbitInterface::getAIWidget(QWidget* parent)
{
    // Created once: later calls return the same widget and ignore their parent. The result is null
    // if there is no memory for it.
    if (!m_pWidget) m_pWidget = new (std::nothrow) Quorbit(parent);
    return m_pWidget;
}

} // namespace quorvex

hubstore::IAIInterface* getAIInterface()
{
    // Each call creates a new object and makes it the current one, which getAIWidget below then
    // asks.
    quorvex::g_pCurrentInterface = new (std::nothrow) quorvex::QuorbitInterface;
    return quorvex::g_pCurrentInterface;
}

hubstore::IAIWidget* getAIWidget(QWidget* parent)
{
    // Null until getAIInterface has been called, and again once the current object is deleted.
    return quorvex::g_pCurrentInterface ? quorvex::g_pCurrentInterface->getAIWidget(parent) : nullptr;
}

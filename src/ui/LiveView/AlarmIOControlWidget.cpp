#include "ui/LiveView/AlarmIOControlWidget.h"
#include "Device/Errors.h"
#include "Featurix/JsonConfigApp.h"
#include "KestGUIToolkit/Windows.h"
#include "Linkspan/DeviceControl.h"
#include "PlayWindow/AskDevice.h"
#include "PlayWindow/OneByOne.h"
#include "PlayWindow/Rights.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/ShowInfo.h"
#include "PlayWindow/VideoSheet.h"
#include "ui/LiveView/SirensAndLights.h"
#include "ui_AlarmIOControlWidget.h"
#include <QCursor>
#include <QEvent>
#include <QHeaderView>
#include <QKeyEvent>

namespace KestPlayWindow {

CAlarmIOControlWidget::CAlarmIOControlWidget(QWidget* parent)
    : QFrame(parent, Qt::Dialog | Qt::FramelessWindowHint), m_ui(std::make_unique<Ui_AlarmIOControlWidget>()),
      m_model(new CLiveViewAlarmControlModel(this))
{
    setStyleSheet(VideoSheet());
    m_ui->setupUi(this);
    KestGUIToolkit::CTableView& table = *m_ui->m_pTreeView;
    table.setModel(m_model);
    table.setSelectionMode(QAbstractItemView::NoSelection);
    table.setFocusPolicy(Qt::NoFocus);
    table.header()->hide();
    table.header()->setResizeContentsPrecision(0); // by the rows that are seen: all have the device's address
    table.header()->setSectionResizeMode(CLiveViewAlarmControlModel::Name, QHeaderView::Stretch);
    table.header()->setSectionResizeMode(CLiveViewAlarmControlModel::Operation, QHeaderView::Fixed);
    table.header()->resizeSection(CLiveViewAlarmControlModel::Operation, 60 * quorvex::SizeFactor());
    connect(&table, &KestGUIToolkit::CTableView::SignalClicked, this, [this](const QPersistentModelIndex& cell) {
        // later: the table still works with the click, and this may be deleted while the device takes its time
        QMetaObject::invokeMethod(
            this, [=] { OnClickAction(cell); }, Qt::QueuedConnection);
    });
    connect(m_model, &CLiveViewAlarmControlModel::outputAppeared, this, &CAlarmIOControlWidget::GetAlarmOutputState);
    connect(m_model, &QAbstractItemModel::rowsInserted, this, &CAlarmIOControlWidget::Place);
    connect(m_model, &QAbstractItemModel::rowsRemoved, this, &CAlarmIOControlWidget::Place);
    connect(SirensAndLights::Instance(), &SirensAndLights::Changed, this, &CAlarmIOControlWidget::ShowSirenAndLight);
}

CAlarmIOControlWidget::~CAlarmIOControlWidget() = default;

void CAlarmIOControlWidget::LoadAlarmOutputList(bool hasAudibleWarning, bool hasLight)
{
    m_model->ShowDevice(m_deviceID);
    const QString light = tr("Kest-7310_Client.792bab7e3cf644ddb72e7041ec6ce569.msg");
    if (hasAudibleWarning) m_model->AddAlarmOutputItem({AlarmOutput::AudibleWarning, {}, tr("AudibleWarning")});
    if (hasLight) m_model->AddAlarmOutputItem({AlarmOutput::Light, {}, light});
    ShowSirenAndLight();
    GetAlarmOutputState();
}

void CAlarmIOControlWidget::GetAlarmOutputState()
{
    m_question.End(); // it was asked before the last click
    if (m_model->AreStatesKnown()) return;
    InBackground(
        m_question.Renew(),
        [deviceID = m_deviceID] {
            protocol::AlarmOutputInfoData reply;
            if (linkspan::CAlarmoutputComm::requestSingleDeviceAlarmoutput(reply, deviceID))
                Fundo::Error::SetLastError(device::senselessAnswer); // for outputs that it leaves out
            return reply.alarmOutputInfo.alarmOutputParamList;
        },
        [this](const std::vector<protocol::AlarmOutputParam>& states) {
            const QString reason = Panelstore::CErrorInfoMgr::GetErrorInfo();
            std::vector<AlarmOutput> outputs;
            for (const protocol::AlarmOutputParam& output : states)
                outputs.push_back({AlarmOutput::Wired, output.guid, QString::fromStdString(output.name),
                    QString::fromStdString(output.deviceIp), output.state ? AlarmOutput::On : AlarmOutput::Off});
            m_model->UpdateWiredStates(outputs);
            if (!m_model->AreStatesKnown() && isVisible()) ShowInfo(this, reason);
        });
}

void CAlarmIOControlWidget::ShowSirenAndLight()
{
    for (const auto kind : {AlarmOutput::AudibleWarning, AlarmOutput::Light})
        m_model->UpdateAlarmOutputState({kind, {}, {}, {}, SirensAndLights::Instance()->Get(m_deviceID, kind)});
}

bool CAlarmIOControlWidget::IsAllowed(const AlarmOutput& output)
{
    return HasRight(m_deviceID, Right::AlarmOutputs, this)
        && (output.kind != AlarmOutput::Wired || HasRight(m_deviceID, Right::WiredAlarmOutput, this));
}

static bool Switch(const std::string& deviceID, const AlarmOutput& output) // waits for the device
{
    const bool on = output.state == AlarmOutput::On;
    if (output.kind == AlarmOutput::Wired) {
        protocol::AlarmOutputControl control;
        control.enable = on;
        return linkspan::CAlarmoutputComm::requestControl(deviceID, output.id, control);
    }
    using Featurix::JsonConfigApp;
    const int login = Fundo::CSingleton<hubrix::CDeviceUserIDManager>::Instance()->getDeviceUserID(deviceID);
    const std::string action = on ? "start" : "stop";
    uint32_t error = 0;
    return output.kind == AlarmOutput::Light ? JsonConfigApp::SetLightAlarmConfig({action, 0, 5}, error, login)
                                             : JsonConfigApp::SetAudioAlarmInfo({action, 0, 5}, error, login);
}

static QString WhyNot(AlarmOutput::Kind kind)
{
    using Panel = CAlarmIOControlWidget;
    if (kind == AlarmOutput::Light) return Panel::tr("Kest-7310_Client.9a218f69c45a418cb9eb0518e78cc342.msg");
    if (kind == AlarmOutput::AudibleWarning) return Panel::tr("Kest-7310_Client.d30356f5e80d41b09e21b072f68988d0.msg");
    return Panelstore::CErrorInfoMgr::GetErrorInfo();
}

void CAlarmIOControlWidget::OnClickAction(const QModelIndex& index)
{
    if (m_isSwitching || index.column() != CLiveViewAlarmControlModel::Operation) return;
    const AlarmOutput before = m_model->GetOutput(index.row()); // a copy: its row may come and go meanwhile
    if (before.state == AlarmOutput::Unknown || !IsAllowed(before)) return;
    AlarmOutput ordered = before;
    ordered.state = before.state == AlarmOutput::On ? AlarmOutput::Off : AlarmOutput::On;

    const QPointer<CAlarmIOControlWidget> panel = this;
    const std::string deviceID = m_deviceID;
    const auto hear = [=, name = m_name](std::optional<bool> isDone) {
        const bool isRefused = isDone == false && !(Fundo::Error::GetLastError() == device::noAnswer);
        if (isDone == false)
            ShowInfo(panel, name + (isRefused ? WhyNot(before.kind) : Panelstore::CErrorInfoMgr::GetErrorInfo()));
        const bool isLost = isDone != true && !isRefused, isWired = before.kind == AlarmOutput::Wired;
        AlarmOutput output = isDone == true ? ordered : before;
        // The device may have obeyed. A siren can't be read: it may run until the device has ended it.
        if (isLost) output.state = isWired ? AlarmOutput::Unknown : AlarmOutput::On;
        if (!isWired) SirensAndLights::Instance()->Set(deviceID, output.kind, output.state);
        if (!panel || panel->m_deviceID != deviceID) return; // another one is shown now
        if (isWired) panel->m_model->UpdateAlarmOutputState(output);
        panel->GetAlarmOutputState(); // answers that are under way are older than the click
    };
    m_isSwitching = true;
    const auto order = OneByOne(deviceID, [=] { return Switch(deviceID, ordered); });
    const auto isDone = OrderDevice(this, tr("Processing"), order, hear);
    if (panel) m_isSwitching = false;
    hear(isDone);
}

void CAlarmIOControlWidget::ShowAt(const QPoint& corner)
{
    m_corner = corner;
    Place();
    show();
    activateWindow();
}

void CAlarmIOControlWidget::Place()
{
    m_ui->m_pTreeView->ensurePolished(); // the style sheet has a say in how high its rows are
    const int rows = qBound(1, m_model->rowCount(), 6), factor = quorvex::SizeFactor(), frame = factor;
    const int height = qMax(m_ui->m_pTreeView->visualRect(m_model->index(0, 0)).height(), 36 * factor);
    QRect place(0, 0, 320 * factor, rows * height + 2 * frame);
    place.moveBottomRight(m_corner);
    setGeometry(KestGUIToolkit::GetAvailableGeometry(place, this));
}

bool CAlarmIOControlWidget::event(QEvent* event)
{
    // A message that covers the pointer is no reason to go.
    const bool isLeft = event->type() == QEvent::Leave && !geometry().contains(QCursor::pos());
    const bool isEscape =
        event->type() == QEvent::KeyPress && static_cast<const QKeyEvent*>(event)->key() == Qt::Key_Escape;
    if ((isLeft || isEscape || event->type() == QEvent::WindowDeactivate) && !m_isSwitching) hide();
    return QFrame::event(event);
}

} // namespace KestPlayWindow

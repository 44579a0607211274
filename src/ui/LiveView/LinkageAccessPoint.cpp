/*
 * Edits the link of a camera to a door: a switch says whether there is one, and a box says to
 * which door. Follow derives from these two what is enabled and runs again when either changes.
 * SetSelectedDoor fills the dialog from a record, accept lets it close only when the choice is
 * complete, and GetSelectedDoor reads the result. The door buttons just emit a signal and neither
 * close the dialog nor depend on its being confirmed.
 */
#include "ui/LiveView/LinkageAccessPoint.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "Panelstore/LogicModel.h"
#include "PlayWindow/ActionSet.h"
#include "PlayWindow/Hints.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/VideoSheet.h"
#include "ui_LinkageAccessPoint.h"
#include <QKeyEvent>

namespace KestPlayWindow {

CLinkageAccessPoint::CLinkageAccessPoint(QWidget* parent)
    : CBaseDialog(parent), m_ui(std::make_unique<Ui_CLinkageAccessPointDialog>())
{
    setStyleSheet(VideoSheet());
    SetTitle(tr("SetLinkageAccessControlPoint"));
    m_ui->setupUi(GetSetUpUiWidget());
    quorvex::SizeRoom(this);
    Panelstore::LogicNodeParam param;
    param.options[Panelstore::LogicNodeParam::Doors] = true;
    m_doors = new Panelstore::CLogicModel(param, nullptr, this, {});
    m_ui->m_pLinkageAccessPoint->SetLocationModel(m_doors);

    const std::tuple<QPushButton*, DoorActionType, int> actions[] = {{m_ui->m_pBtnOpenDoor, OpenDoor, 101},
        {m_ui->m_pBtnCloseDoor, CloseDoor, 102}, {m_ui->m_pBtnAlawaysOpen, AlwaysOpen, 103},
        {m_ui->m_pBtnAlawaysClose, AlwaysClose, 104}};
    for (const auto& [button, action, icon] : actions) {
        button->setIcon(FindIcon(icon));            // as in the menu
        button->setText("\u2002" + button->text()); // Qt leaves four pixels between them, on large screens, too
        // The action is copied into a capture of its own, since the name comes from a structured
        // binding, which C++17 doesn't let a lambda capture directly.
        connect(button, &QPushButton::clicked, this, [this, action = action] { emit signalDoorActionClicked(action); });
    }
    // Nothing has been toggled yet, so the first state has to be set by hand.
    Follow();
    m_ui->m_pEnableLabel->installEventFilter(this);
    connect(m_ui->m_pEnableCheckBox, &QCheckBox::toggled, this, &CLinkageAccessPoint::Follow);
    // In Qt 5 this signal exists with an int and with a QString, so the one to connect must be
    // picked by its type.
    const auto chosen = QOverload<int>::of(&QComboBox::currentIndexChanged);
    connect(m_ui->m_pLinkageAccessPoint, chosen, this, &CLinkageAccessPoint::Follow);
    m_ui->m_pConfirmBtn->setDefault(true);
    connect(m_ui->m_pConfirmBtn, &QPushButton::clicked, this, &QDialog::accept);
    connect(m_ui->m_pCancelBtn, &QPushButton::clicked, this, &QDialog::reject);
}

CLinkageAccessPoint::~CLinkageAccessPoint() = default;

void CLinkageAccessPoint::Follow()
{
    const bool isLinked = m_ui->m_pEnableCheckBox->isChecked();
    m_ui->m_pAccessLabel->setEnabled(isLinked);
    m_ui->m_pLinkageAccessPoint->setEnabled(isLinked);
    const bool isChosen = m_ui->m_pLinkageAccessPoint->CurrentModelIndex().isValid();
    // Doors can be worked only with the switch on and a door chosen; turning the switch off
    // disables the buttons even though the box keeps its door.
    for (QPushButton* action :
        {m_ui->m_pBtnOpenDoor, m_ui->m_pBtnCloseDoor, m_ui->m_pBtnAlawaysOpen, m_ui->m_pBtnAlawaysClose})
        action->setEnabled(isLinked && isChosen);
}

bool CLinkageAccessPoint::eventFilter(QObject* object, QEvent* event) // of the words beside the switch
{
    // A click on the words goes through the check box itself, so toggled is emitted and Follow
    // runs as if the box had been hit.
    if (object == m_ui->m_pEnableLabel && event->type() == QEvent::MouseButtonPress) m_ui->m_pEnableCheckBox->click();
    return CBaseDialog::eventFilter(object, event);
}

void CLinkageAccessPoint::keyPressEvent(QKeyEvent* event)
{
    // This calls the accept of this class, so the key can't get round the check for a door.
    if (event->key() == Qt::Key_Select) accept(); // of remote controls
    else CBaseDialog::keyPressEvent(event);
}

void CLinkageAccessPoint::SetSelectedDoor(const CameraDoorRecord& link)
{
    // The key of the point alone decides: if it is empty the switch goes off, whatever else the
    // record holds.
    m_ui->m_pEnableCheckBox->setChecked(!link.pointKey.empty());
    m_ui->m_pLinkageAccessPoint->SetCurrentIndex(m_doors->GetElementIndexByElementID(link.pointKey));
}

CameraDoorRecord CLinkageAccessPoint::GetSelectedDoor() const
{
    CameraDoorRecord link;
    const QModelIndex door = m_ui->m_pLinkageAccessPoint->CurrentModelIndex();
    // With the switch off, a door still standing in the box is ignored and the record stays as it
    // was constructed.
    if (!m_ui->m_pEnableCheckBox->isChecked() || !door.isValid()) return link;
    const auto text = [&door](int role) { return door.data(role).toString().toStdString(); };
    link.groupKey = text(KestGUIToolkit::GroupIDRole);
    link.groupName = door.parent().data().toString().toStdString();
    // Both fields get the element ID, the value by which SetSelectedDoor finds the door again.
    link.pointKey = link.doorID = text(KestGUIToolkit::ElementIDRole);
    link.doorName = text(Qt::DisplayRole);
    link.route = text(KestGUIToolkit::DeviceIDRole);
    return link;
}

bool CLinkageAccessPoint::IsDoorChosen() const
{
    if (m_ui->m_pLinkageAccessPoint->CurrentModelIndex().isValid()) return true;
    Refuse(m_ui->m_pLinkageAccessPoint, tr("PleaseChooseTheAccessControlPoint"));
    return false;
}

void CLinkageAccessPoint::accept()
{
    // IsDoorChosen is asked only with the switch on, so no hint appears when the user wants no
    // link. If it fails, the base isn't called and the dialog stays open.
    if (!m_ui->m_pEnableCheckBox->isChecked() || IsDoorChosen()) CBaseDialog::accept();
}

void CLinkageAccessPoint::showEvent(QShowEvent* event)
{
    // The marker lives while the dialog is shown. Another show event without a hide event in
    // between keeps the one there is, and hideEvent drops it.
    if (!m_marker) m_marker = std::make_unique<Panelstore::CModalDialogRAII>();
    CBaseDialog::showEvent(event);
}

void CLinkageAccessPoint::hideEvent(QHideEvent* event)
{
    m_marker.reset();
    CBaseDialog::hideEvent(event);
}

} // namespace KestPlayWindow

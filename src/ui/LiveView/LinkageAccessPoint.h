// Lets the user link a camera to a door, and open or close the chosen door at once.
#pragma once
#include "Kest7310/Records.h"
#include "KestGUIToolkit/BaseDialog.h"
#include "Panelstore/ModalDialog.h"
#include <memory>

class Ui_CLinkageAccessPointDialog;
namespace Panelstore {
class CLogicModel;
}

namespace KestPlayWindow {

class CLinkageAccessPoint : public KestGUIToolkit::CBaseDialog {
    Q_OBJECT

public:
    enum DoorActionType { OpenDoor, CloseDoor, AlwaysOpen, AlwaysClose };

    explicit CLinkageAccessPoint(QWidget* parent);
    ~CLinkageAccessPoint() override;
    void SetSelectedDoor(const CameraDoorRecord& link);
    CameraDoorRecord GetSelectedDoor() const; // empty when there is to be no link
    void accept() override;                   // unless a door is wanted but not chosen

signals:
    void signalDoorActionClicked(KestPlayWindow::CLinkageAccessPoint::DoorActionType enumDoorActionType);

private:
    bool eventFilter(QObject* object, QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void Follow();             // what can be used without a link, and without a door
    bool IsDoorChosen() const; // else it tells the user to choose one
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;

    const std::unique_ptr<Ui_CLinkageAccessPointDialog> m_ui;
    Panelstore::CLogicModel* m_doors;
    std::unique_ptr<Panelstore::CModalDialogRAII> m_marker;
};

} // namespace KestPlayWindow

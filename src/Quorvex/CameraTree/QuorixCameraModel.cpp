#include "Quorvex/CameraTree/QuorixCameraModel.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include <QIcon>

namespace quorvex {

static Panelstore::LogicNodeParam WithCameras()
{
    Panelstore::LogicNodeParam param;
    param.options[1] = true;
    return param;
}

CQuorixCameraModel::CQuorixCameraModel(QObject* parent) : CLogicModel(WithCameras(), nullptr, parent, {}) {}

void CQuorixCameraModel::SetCameraPlayState(const QModelIndex& index, bool playing)
{
    const std::string id = index.data(KestGUIToolkit::ElementIDRole).toString().toStdString();
    const auto* camera = dynamic_cast<kest7310::ICamera*>(FindElementByElementID(id));
    if (!camera) return;
    const bool online = camera->IsOnline() && camera->IsEnabled();
    const char* state = !online ? "CameraOffline" : playing ? "CameraPlaying" : "Camera";
    setData(index, QIcon(QString(":/publicIcon/Images/public/PublicIcon/%1.svg").arg(state)), Qt::DecorationRole);
}

} // namespace quorvex

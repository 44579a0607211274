#include "controller/LiveView/CameraVoiceTalk/CameraVoiceTalkController.h"

template <>
QPointer<CCameraVoiceTalkController> KestGUIToolkit::CObjectSingleton<CCameraVoiceTalkController>::s_object{};

CCameraVoiceTalkController::CCameraVoiceTalkController(QObject* parent) : QObject(parent) {}

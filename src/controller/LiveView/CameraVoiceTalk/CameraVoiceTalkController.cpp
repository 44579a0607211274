#include "controller/LiveView/CameraVoiceTalk/CameraVoiceTalkController.h"

CCameraVoiceTalkController::CCameraVoiceTalkController(QObject* parent) : QObject(parent) {}

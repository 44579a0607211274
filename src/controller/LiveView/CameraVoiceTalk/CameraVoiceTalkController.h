#pragma once
#include "KestGUIToolkit/Singletons.h"

class CCameraVoiceTalkController : public QObject { // two-way audio; one for all play windows, see CObjectSingleton
    Q_OBJECT

public:
    explicit CCameraVoiceTalkController(QObject* parent = nullptr);
};
template <> QPointer<CCameraVoiceTalkController> KestGUIToolkit::CObjectSingleton<CCameraVoiceTalkController>::s_object;

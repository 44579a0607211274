#pragma once
#include <QObject>

class CCameraVoiceTalkController : public QObject { // two-way audio; one for all play windows, see CObjectSingleton
    Q_OBJECT

public:
    explicit CCameraVoiceTalkController(QObject* parent = nullptr);
};

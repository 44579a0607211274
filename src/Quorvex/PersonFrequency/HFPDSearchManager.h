#pragma once
#include <QObject>

namespace kest7310 {

class CHFPDSearchManager
    : public QObject { // asks devices for the captures of a person seen often; see CObjectSingleton
    Q_OBJECT

public:
    using QObject::QObject;
};

} // namespace kest7310

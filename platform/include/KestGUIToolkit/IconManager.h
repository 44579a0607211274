#pragma once
#include "KestGUIToolkit/Singletons.h"
#include <QIcon>
#include <map>

namespace KestGUIToolkit {

enum IconCacheType : int {};

class CIconManager : public CUiSingleton<CIconManager> {
public:
    // The picture ":/KestGUIToolkit/Icon/NUMBER.svg"; an unknown number gives an empty one, which keeps its place.
    QIcon GetIconCacheByType(IconCacheType type);

private:
    std::map<int, QIcon> m_icons;
};

} // namespace KestGUIToolkit

template <> KestGUIToolkit::CIconManager* KestGUIToolkit::CUiSingleton<KestGUIToolkit::CIconManager>::Instance();

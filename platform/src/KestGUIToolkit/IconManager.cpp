/*
 * Loads an icon by its type from the resources when it is first asked for and keeps it in m_icons
 * of the one shared manager.
 */
#include "KestGUIToolkit/IconManager.h"
#include <QFile>

namespace KestGUIToolkit {

QIcon CIconManager::GetIconCacheByType(IconCacheType type)
{
    QIcon& icon = m_icons[type];
    if (!icon.isNull()) return icon;
    const QString file = QString(":/KestGUIToolkit/Icon/%1.svg").arg(int(type));
    if (QFile::exists(file)) return icon = QIcon(file);
    // A null icon would be searched for again at every call.
    QPixmap empty(24, 24);
    empty.fill(Qt::transparent);
    return icon = QIcon(empty);
}

} // namespace KestGUIToolkit

template <> KestGUIToolkit::CIconManager* KestGUIToolkit::CUiSingleton<KestGUIToolkit::CIconManager>::Instance()
{
    static KestGUIToolkit::CIconManager manager;
    return &manager;
}

/*
 * Takes the colour of filter text from the application's palette at the time of the call, through
 * one shared manager.
 */
#include "Cortexkit/ColorManager.h"
#include <QGuiApplication>
#include <QPalette>

QColor cortexkit::CAIColorManager::getFilterTextClr() const { return QGuiApplication::palette().color(QPalette::Link); }

template <> cortexkit::CAIColorManager* KestGUIToolkit::CUiSingleton<cortexkit::CAIColorManager>::Instance()
{
    static cortexkit::CAIColorManager manager;
    return &manager;
}

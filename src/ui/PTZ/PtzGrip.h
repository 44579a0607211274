#pragma once
#include "ui/PTZ/PTZControlWnd.h"
#include <QPointer>

// Lets a play window move the panel's camera. The movement ends with this object, also when the user has lost the
// right.
class PtzGrip {
public:
    PtzGrip(CPTZControlWnd& panel, int keyCode, bool prefer3D, const std::string& cloudSession)
        : m_panel(&panel), m_keyCode(keyCode)
    {
        panel.KeyboardPTZControl(keyCode, false, -1, -1, prefer3D, cloudSession);
    }
    ~PtzGrip()
    {
        if (m_panel) m_panel->KeyboardPTZControl(m_keyCode, true, -1, -1, false, {});
    }

private:
    Q_DISABLE_COPY(PtzGrip)
    const QPointer<CPTZControlWnd> m_panel;
    const int m_keyCode;
};

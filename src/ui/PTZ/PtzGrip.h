#pragma once
#include "ui/PTZ/PTZControlWnd.h"
#include <QPointer>

class PtzGrip { // by which a play window moves the camera of the panel; the movement ends with it, and asks for no
                // right
public:
    PtzGrip(CPTZControlWnd& panel, int keyCode, bool prefer3D, const std::string& cloudSession)
        : m_panel(&panel), m_keyCode(keyCode), m_cloudSession(cloudSession)
    {
        panel.KeyboardPTZControl(keyCode, false, -1, -1, prefer3D, cloudSession);
    }
    ~PtzGrip()
    {
        if (m_panel) m_panel->KeyboardPTZControl(m_keyCode, true, -1, -1, false, m_cloudSession);
    }

private:
    Q_DISABLE_COPY(PtzGrip)
    const QPointer<CPTZControlWnd> m_panel;
    const int m_keyCode;
    const std::string m_cloudSession;
};

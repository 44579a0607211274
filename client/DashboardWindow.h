// The full-screen window that holds the plug-in's dashboard, with the host's own buttons over its empty title area.
#pragma once
#include "Hubstore/Hubstore.h"
#include <QJsonArray>

class DashboardWindow : public QWidget {
    Q_OBJECT

public:
    explicit DashboardWindow(hubstore::IAIWidget* (*getAIWidget)(QWidget* parent));
    void Open();

signals:
    void closing(); // still on the screen

private:
    void Minimize();
    void ReadState(); // of the last run
    QJsonArray GetState() const;
    void KeepState();
    // The window system's order to close: Qt would destroy the native windows of the pictures with this one's.
    bool eventFilter(QObject* nativeWindow, QEvent* event) override;
    bool event(QEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void closeEvent(QCloseEvent* event) override;

    hubstore::IAIWidget* m_dashboard;
    QWidget* m_buttons;
    QJsonArray m_state; // as it was written last
};

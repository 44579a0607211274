// What the host sees of the plug-in: its names and the dashboard widget.
#pragma once
#include "Hubstore/Hubstore.h"
#include <QPointer>

class QTimer;

#undef Q_DECL_HIDDEN_STATIC_METACALL // hosts link all that Qt gives the dashboard
#define Q_DECL_HIDDEN_STATIC_METACALL

namespace quorvex {

class CQuorvexDlg;

class Q_DECL_EXPORT Quorbit : public hubstore::IAIWidget { // the dashboard, as large as the screen that shows it
    Q_OBJECT

public:
    explicit Quorbit(QWidget* parent = nullptr);
    ~Quorbit() override;
    void saveState() override;
    void readState() override;

public slots:
    void onConfigBtnClicked() override;
    void onMinmumBtnClicked() override;
    void onCloseBtnClicked() override;

private:
    void FitToScreen();
    void NoteCameras();

    CQuorvexDlg* m_pDialog;
    QTimer* m_clock; // while it is shown
};

class Q_DECL_EXPORT QuorbitInterface : public hubstore::IAIInterface { // a copy has the same widget
public:
    QuorbitInterface();
    QuorbitInterface(const QuorbitInterface& other);
    QuorbitInterface& operator=(const QuorbitInterface& other);
    ~QuorbitInterface() override;
    QString getObjectName() const override;
    QString getAIName() const override;
    QString getAIIconUrl() const override;
    hubstore::IAIWidget* getAIWidget(QWidget* parent) override; // the same widget as long as it lives
    QString getAIDllName() const override;

private:
    QPointer<Quorbit> m_pWidget; // belongs to the host's parent widget
};

} // namespace quorvex

extern "C" {
Q_DECL_EXPORT hubstore::IAIInterface* getAIInterface();          // a new object on every call, which the host deletes
Q_DECL_EXPORT hubstore::IAIWidget* getAIWidget(QWidget* parent); // the newest interface's; null: there is none
}

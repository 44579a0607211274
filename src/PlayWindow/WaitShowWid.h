// The small window that keeps the user waiting, with an animation and a text. The host's texts and style sheets know
// it, and the label in it, as the dashboard's.
#pragma once
#include <QDialog>

namespace quorvex {

class CWaitShowWid : public QDialog {
    Q_OBJECT

public:
    static constexpr auto s_loading = ":/Kest7310/Dialog/Images/Public/Control/Dialog/Loading.gif"; // an animation

    CWaitShowWid(QWidget* parent, const QString& animation, const QString& text); // an empty text: "Processing"
    void AddCancelButton(); // the button can be pressed once and doesn't close the window
    void done(int result) override;

signals:
    void SignalCancel(); // the dialog was rejected, or its button pressed

public slots:
    void OnWaitTimeOut(); // called each 500 ms: carries out the latest request to stop
    void OnStopChaseByAccept() { m_stop = Stop::Accept; }
    void OnStopChaseByReject() { m_stop = Stop::Reject; }
    void OnImmediatelyStopChase();
    void OnSetProgressValue(int) {} // no progress is shown

private:
    enum class Stop { No, Accept, Reject } m_stop = Stop::No;
};

} // namespace quorvex

// Asks for the key of encrypted video, in place of its picture. A window that is too small for the question has a
// button instead, which opens the same beside it.
#pragma once
#include "Kest7310/Kest7310.h"
#include "PlayWindow/InBackground.h"
#include <QFrame>
#include <memory>

class Ui_UiStreamKeyConfigWindow;

namespace KestPlayWindow {

class CStreamKeyConfigWindow : public QFrame {
    Q_OBJECT

public:
    CStreamKeyConfigWindow(int margin, QWidget* parent, bool isPopup = false);
    ~CStreamKeyConfigWindow() override;
    // The page shows the key that the host keeps, and leaves what was typed for the same camera. Null: none. The stream
    // is the cloud's name for what plays; empty: the camera asks the cloud by itself.
    void SetStreamKey(kest7310::ICamera* camera, const std::string& cloudStream = {});
    kest7310::ICamera* GetCamera() const { return m_camera; }
    void NameCamera() { m_isNamed = true; } // from the next one on; for a window whose title may be another one's
    void TellWrongKey();
    void AdjustGeometry(); // to the place of the picture
    bool IsTyping() const; // a key that isn't accepted yet, or beside the window

signals:
    void SignalStreamKeyCorrect(); // the host keeps it now. Not told of one that was typed beside the window

private slots:
    void OnOKBtnClicked();
    void OnStreamKeyBtnClicked();

private:
    void TakeAnswer(const std::string& key, bool isRight);
    void hideEvent(QHideEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent*) override {} // its second click would close what the first has opened
    void SetChecking(bool isChecking);
    void ShowText(const QString& text);

    std::unique_ptr<Ui_UiStreamKeyConfigWindow> m_ui;
    const int m_margin;
    kest7310::ICamera* m_camera = nullptr;
    std::string m_cloudStream;
    CStreamKeyConfigWindow* m_popup = nullptr; // from its first use on
    bool m_isNamed = false;
    AnswerOwner m_check;
};

} // namespace KestPlayWindow

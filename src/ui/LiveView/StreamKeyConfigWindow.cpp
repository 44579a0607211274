/*
 * Asks for the stream key of an encrypted picture, checks it in the background and stores it in
 * the camera if it is right. OnOKBtnClicked locks the field and hands IsRight to InBackground;
 * TakeAnswer unlocks it and either complains or stores the key, hides the window and emits
 * SignalStreamKeyCorrect. Hiding the window or giving it another camera ends a running check.
 * Where there is too little room for the field, a button opens a second instance of the same class
 * as a popup, whose success hides this one. SetStreamKey has to come first, as nothing is checked
 * without a camera.
 */
#include "ui/LiveView/StreamKeyConfigWindow.h"
#include "Device/DeviceKinds.h"
#include "Device/Errors.h"
#include "Device/StreamKey.h"
#include "KestGUIToolkit/RegExpValidator.h"
#include "KestGUIToolkit/Windows.h"
#include "Livecast/StreamKeys.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/VideoSheet.h"
#include "ui_StreamKeyConfigWindow.h"

namespace KestPlayWindow {

// An unknown stream or a failed connect counts as a wrong key. Once connected, only an answer can
// refuse it: if the wait ends without one, the key passes.
static bool CheckCloudStreamKey(const std::string& stream, const std::string& key)
{
    auto* cloud = Fundo::CSingleton<Livecast::CPlinqDataMgr>::Instance();
    if (!cloud->findTackStreamPlinq(stream)) return false;
    cloud->createOrReset(stream);
    if (!cloud->connect(stream, key, 0)) return false;
    return !cloud->wait(stream, 2000) || cloud->isStreamKeyCorrect(stream);
}

static bool CheckCloudKey(const kest7310::ICamera& camera, const std::string& key)
{
    // Cleared first, or a noAnswer left by an earlier call would let a wrong key pass.
    Fundo::Error::SetLastError({});
    return camera.IsStreamKeyCorrect(key) || Fundo::Error::GetLastError() == device::noAnswer;
}

// Waits for whoever knows: the cloud, the device, or both. Who is silent refuses no key: the stream will tell.
static bool IsRight(const kest7310::ICamera& camera, const std::string& cloudStream, const std::string& key)
{
    const kest7310::CameraDeviceData device = camera.GetDeviceData();
    // A refusal here is final, but a key that passes may still have to pass the device below. A
    // cloud camera on an encoder is thus checked twice, while one that is neither on the cloud nor
    // of the two categories below passes unchecked.
    if (device.accessMode == device::cloud
        && !(cloudStream.empty() ? CheckCloudKey(camera, key) : CheckCloudStreamKey(cloudStream, key)))
        return false;
    const int otherEncoder = 182;
    const bool canCheck = device.category == kest7310::Device::Encoder || device.category == otherEncoder;
    return !canCheck || !device::IsStreamKeyRejected(camera.GetUserID(0), key);
}

CStreamKeyConfigWindow::CStreamKeyConfigWindow(int margin, QWidget* parent, bool isPopup)
    : QFrame(parent, isPopup ? Qt::Popup | Qt::FramelessWindowHint : Qt::WindowFlags()),
      m_ui(std::make_unique<Ui_UiStreamKeyConfigWindow>()), m_margin(margin)
{
    // Set before the style sheet, because Qt doesn't apply style rules again by itself when a
    // property changes later.
    setProperty("popup", isPopup);
    setStyleSheet(VideoSheet());
    m_ui->setupUi(this);
    quorvex::SizeRoom(this);
    const int title = isPopup ? 0 : 24 * quorvex::SizeFactor(); // of the play window, which lies above this one
    m_ui->spaceAbove->changeSize(0, title, QSizePolicy::Minimum, QSizePolicy::MinimumExpanding);
    m_ui->m_pBtnOK->setHidden(isPopup);
    m_ui->m_pPopupBtnOK->setVisible(isPopup);
    m_ui->m_pLineEditStreamKey->setPlaceholderText(tr("StreamKey"));
    const int longest = 16;
    m_ui->m_pLineEditStreamKey->setValidator(new KestGUIToolkit::CRegExpValidator(longest, this));
    // Every instance has both OK buttons and shows one of them. The cast gives the list a single
    // type.
    for (const QPushButton* button : {m_ui->m_pBtnOK, static_cast<KestGUIToolkit::CPushButton*>(m_ui->m_pPopupBtnOK)})
        connect(button, &QPushButton::clicked, this, &CStreamKeyConfigWindow::OnOKBtnClicked);
    connect(m_ui->m_pLineEditStreamKey, &QLineEdit::returnPressed, this, &CStreamKeyConfigWindow::OnOKBtnClicked);
    connect(m_ui->m_pBtnStreamKey, &QPushButton::clicked, this, &CStreamKeyConfigWindow::OnStreamKeyBtnClicked);
    hide();
}

CStreamKeyConfigWindow::~CStreamKeyConfigWindow() = default;

void CStreamKeyConfigWindow::SetStreamKey(kest7310::ICamera* camera, const std::string& cloudStream)
{
    m_cloudStream = cloudStream;
    // The same camera again leaves the field alone, so what the user is typing isn't overwritten;
    // only the cloud stream is taken over.
    if (camera == m_camera) return;
    m_camera = camera;
    SetChecking(false);
    if (!camera) return;
    m_ui->m_pLineEditStreamKey->setText(QString::fromStdString(camera->GetChannelData().streamKey));
}

void CStreamKeyConfigWindow::TellWrongKey() { ShowText(tr("IncorrectStreamKey")); }

void CStreamKeyConfigWindow::ShowText(const QString& text)
{
    const QString name = m_isNamed && m_camera ? PlainText(m_camera->GetName()) + '\n' : QString();
    m_ui->m_pLabelInfo->setText(name + text);
}

// setText clears the modified flag, so a key loaded from the camera doesn't count as typing. An
// open popup does, even when nothing has been entered.
bool CStreamKeyConfigWindow::IsTyping() const
{
    const QLineEdit& field = *m_ui->m_pLineEditStreamKey;
    const bool isHalfTyped = field.isModified() && !field.text().isEmpty();
    return !isHidden() && (isHalfTyped || (m_popup && m_popup->isVisible()));
}

void CStreamKeyConfigWindow::AdjustGeometry()
{
    // Needs a parent, and comes first because the sizes below are those of the new geometry. At
    // factor 1, a window of 300 by 150 shows the field but not the lock, which needs a height of
    // 160.
    setGeometry(parentWidget()->rect().adjusted(1, m_margin, -1, -m_margin)); // as the picture in its place
    const int factor = quorvex::SizeFactor();
    const bool isLarge = width() >= 260 * factor && height() >= 140 * factor;
    m_ui->m_pStackedWidget->setCurrentWidget(isLarge ? m_ui->m_pPageStreamKeyWindow : m_ui->m_pPageStreamKeyButton);
    m_ui->labelLock->setVisible(height() >= 160 * factor);
}

void CStreamKeyConfigWindow::OnOKBtnClicked()
{
    const std::string key = m_ui->m_pLineEditStreamKey->text().toStdString();
    // Read-only means that a check is running, so pressing Enter twice starts only one.
    if (!m_camera || m_ui->m_pLineEditStreamKey->isReadOnly()) return;
    m_ui->m_pLineEditStreamKey->setFocus(); // now, and not with the answer: the user may type elsewhere by then
    if (key.empty()) return;
    // Must come before Renew, since it ends the current check and would otherwise end the new one.
    SetChecking(true);
    // Camera, stream and key are copied, since the fields may change while the check runs; the
    // answer then belongs to the key that was checked and not to what the field holds by then.
    InBackground(
        m_check.Renew(), [camera = m_camera, stream = m_cloudStream, key] { return IsRight(*camera, stream, key); },
        [this, key](bool isRight) { TakeAnswer(key, isRight); });
}

// Ends any check and puts the usual text back, whichever way it switches. A message about a wrong
// key therefore has to be shown after this call.
void CStreamKeyConfigWindow::SetChecking(bool isChecking)
{
    m_check.End();
    ShowText(
        QCoreApplication::translate("UiStreamKeyConfigWindow", "TheVideoIsEncryptedInputTheStreamKeyToViewTheVideo"));
    m_ui->m_pLineEditStreamKey->setReadOnly(isChecking); // disabled, it would pass the focus on
    m_ui->m_pBtnOK->setDisabled(isChecking);
    m_ui->m_pPopupBtnOK->setDisabled(isChecking);
}

void CStreamKeyConfigWindow::hideEvent(QHideEvent* event)
{
    if (m_ui->m_pLineEditStreamKey->isReadOnly()) SetChecking(false); // nobody waits for the answer any more
    // The popup is a window of its own, so Qt doesn't hide it along with this one.
    if (m_popup) m_popup->hide();
    QFrame::hideEvent(event);
}

void CStreamKeyConfigWindow::TakeAnswer(const std::string& key, bool isRight)
{
    SetChecking(false);
    if (!isRight) {
        TellWrongKey();
        return m_ui->m_pLineEditStreamKey->selectAll();
    }
    // Stored before the signal, so whoever hears it finds the new key in the camera.
    m_camera->SetStreamKey(key, true);
    hide();
    emit SignalStreamKeyCorrect();
}

void CStreamKeyConfigWindow::OnStreamKeyBtnClicked()
{
    if (!m_camera) return;
    if (!m_popup) {
        m_popup = new CStreamKeyConfigWindow(1, this, true);
        m_popup->m_isNamed = m_isNamed;
        // The popup checks and stores the key itself; this window only has to go.
        connect(m_popup, &CStreamKeyConfigWindow::SignalStreamKeyCorrect, this, &QWidget::hide);
    }
    m_popup->SetStreamKey(m_camera);
    m_popup->setFixedSize(QSize(280, 160) * quorvex::SizeFactor());

    const QWidget* button = m_ui->m_pBtnStreamKey;
    QPoint place = button->mapToGlobal({button->width() + 6, 0});
    if (const QWidget* window = KestGUIToolkit::GetIndependentWindow(this)) { // it stays inside
        // No room on the right: the popup goes to the left of the button with the same gap of 6.
        // With a button 30 wide at x 900 and a popup 280 wide, place.x() is 936; if the window
        // ends at 1200, 322 is taken off, and the popup spans 614 to 894.
        if (place.x() + m_popup->width() + 6 > window->geometry().right())
            place.rx() -= m_popup->width() + 12 + button->width();
        // Too low: the popup's bottom is aligned with the button's. For a button 30 high at y 700
        // and a popup 160 high, y becomes 570 and both end at 730.
        if (place.y() + m_popup->height() > window->geometry().bottom())
            place.ry() += button->height() - m_popup->height();
    }
    m_popup->move(place);
    m_popup->m_ui->m_pLineEditStreamKey->setFocus();
    m_popup->m_ui->m_pLineEditStreamKey->selectAll();
    m_popup->show();
}

} // namespace KestPlayWindow

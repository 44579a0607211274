// Lets the user name a picture that was just taken. Until then nobody else knows of it.
#pragma once
#include "KestGUIToolkit/BaseDialog.h"
#include "PlayWindow/MediaFiler.h"

class Ui_CCustomCaptureDialog;
namespace Rewindo {
class CBasePlayback;
}

namespace KestPlayWindow {

class CCustomCaptureDialog : public KestGUIToolkit::CBaseDialogWithBottom {
    Q_OBJECT

public:
    explicit CCustomCaptureDialog(QWidget* parent);
    ~CCustomCaptureDialog() override;
    void SetCaptureInfo(const PictureJob& picture);
    // Of a recorded picture: its player, which lives as long as this dialog, hears of the new name.
    void SetPlayback(Rewindo::CBasePlayback* player) { m_playback = player; }
    QString GetPicturePath() const { return QString::fromStdString(m_picture.path); }
    QString GetName() const; // as it stands in the field, without spaces around it
    void SetName(const QString& name);
    void Leave();           // closes it; as when it is deleted or gets another picture, this one keeps its name
    void accept() override; // gives the picture the name, if that is free
    void reject() override; // deletes the picture

private:
    void keyPressEvent(QKeyEvent* event) override;
    QString FileName() const; // what was typed, with the picture's ending; empty: it told what is wrong
    void OnRenamed(const QString& path, const QString& problem); // empty: there was none, it has the path
    void FilePicture();

    const std::unique_ptr<Ui_CCustomCaptureDialog> m_ui;
    PictureJob m_picture;
    Rewindo::CBasePlayback* m_playback = nullptr;
    QString m_path; // of the picture; empty: it is filed, deleted or being renamed
};

} // namespace KestPlayWindow

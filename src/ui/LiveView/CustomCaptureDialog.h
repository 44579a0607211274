// Lets the user name a picture that was just taken. Until then nobody else knows of it.
#pragma once
#include "KestGUIToolkit/BaseDialog.h"
#include "PlayWindow/MediaFiler.h"

class Ui_CCustomCaptureDialog;

namespace KestPlayWindow {

class CCustomCaptureDialog : public KestGUIToolkit::CBaseDialogWithBottom {
    Q_OBJECT

public:
    explicit CCustomCaptureDialog(QWidget* parent);
    ~CCustomCaptureDialog() override;
    void SetCaptureInfo(const PictureJob& picture);
    void Leave();           // closes it; as when it is deleted or gets another picture, this one keeps its name
    void accept() override; // gives the picture the name, if that is free
    void reject() override; // deletes the picture

private:
    QString FileName() const; // what was typed, with the picture's ending; empty: it told what is wrong
    void OnRenamed(const QString& path, const QString& problem); // empty: there was none
    void FilePicture();

    const std::unique_ptr<Ui_CCustomCaptureDialog> m_ui;
    PictureJob m_picture;
    QString m_path; // of the picture; empty: it is filed, deleted or being renamed
};

} // namespace KestPlayWindow

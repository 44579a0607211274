#pragma once
#include "KestGUIToolkit/BaseDialog.h"
#include "controller/Playback/SearchLabelFileController.h"
#include <QPointer>
#include <memory>

class Ui_CPlaybackEditTagClass;

namespace KestPlayWindow {

class CPlaybackEditTag : public KestGUIToolkit::CBaseDialogWithBottom { // the tags of a camera, to be changed
    Q_OBJECT

public:
    CPlaybackEditTag(CSearchLabelFileController* tags, QWidget* parent);
    ~CPlaybackEditTag() override;

signals:
    void SignalSetPlaybackTime(time_t tmTime);

private:
    void OnUpdateTitle();
    void TellChange(bool isDone, const char* done, const char* failure);

    const std::unique_ptr<Ui_CPlaybackEditTagClass> m_ui;
    const QPointer<CSearchLabelFileController> m_tags;
    QString m_camera; // the one that was shown last
};

} // namespace KestPlayWindow

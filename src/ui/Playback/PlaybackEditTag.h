/*
 * A dialog that owns its form but only watches the controller of the tags: the QPointer turns null
 * when that is deleted first, and the title then does without a camera's name.
 */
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

    const std::unique_ptr<Ui_CPlaybackEditTagClass> m_ui;
    const QPointer<CSearchLabelFileController> m_tags;
};

} // namespace KestPlayWindow

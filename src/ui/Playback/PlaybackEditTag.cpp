/*
 * Shows the tags of a camera in a table and names the camera in the title. The table works on the
 * tags itself; its wish to play from some time is passed on as the dialog's own signal.
 */
#include "ui/Playback/PlaybackEditTag.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/VideoSheet.h"
#include "ui/Playback/TagTable.h"
#include "ui_PlaybackEditTag.h"
#include <QHeaderView>
#include <QPushButton>

namespace KestPlayWindow {

CPlaybackEditTag::CPlaybackEditTag(CSearchLabelFileController* tags, QWidget* parent)
    : CBaseDialogWithBottom(parent), m_ui(std::make_unique<Ui_CPlaybackEditTagClass>()), m_tags(tags)
{
    setStyleSheet(VideoSheet());
    m_ui->setupUi(GetSetUpUiWidget());
    quorvex::SizeRoom(this);
    GetConfirmBtn()->hide();
    GetCancelBtn()->setText(tr("Close")); // each change was made at once
    auto* table = new TagTable(m_ui->m_pViewLog, tags);
    m_ui->m_pViewLog->header()->setSectionResizeMode(
        table->GetModel().FindColumn(CBaseFileModel::TagName), QHeaderView::Stretch);
    resize(QSize(650, 600) * quorvex::SizeFactor());
    OnUpdateTitle();
    connect(table, &TagTable::SignalSetPlaybackTime, this, &CPlaybackEditTag::SignalSetPlaybackTime);
    connect(tags, &CSearchLabelFileController::SignalSearchFileStart, this, &CPlaybackEditTag::OnUpdateTitle);
    connect(tags, &CSearchLabelFileController::SignalClearSearch, this, &CPlaybackEditTag::OnUpdateTitle);
}

// Stands here because the header only declares the form's class, and unique_ptr needs the whole of
// it to delete it.
CPlaybackEditTag::~CPlaybackEditTag() = default;

void CPlaybackEditTag::OnUpdateTitle()
{
    const kest7310::ICamera* camera = m_tags ? m_tags->GetCamera() : nullptr;
    // Both texts go into one call of arg, so a %1 in a camera's name isn't taken for a
    // placeholder.
    SetTitle(camera ? QString("%1 (%2)").arg(tr("EditTag"), PlainText(camera->GetName())) : tr("EditTag"));
}

} // namespace KestPlayWindow

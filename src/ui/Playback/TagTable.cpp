/*
 * Does what a click in a tag table asks for, by the kind of column that was hit: two kinds open a
 * modal dialog and then change the model, a third emits the tag's begin time. While a dialog runs
 * its event loop, the table may be deleted or the tags read anew. Rename and Remove therefore hold
 * a guarded pointer to the object and a persistent index, and test the pointer first and the index
 * next before they touch the model.
 */
#include "ui/Playback/TagTable.h"
#include "KestGUIToolkit/TagEditDialog.h"
#include "Panelstore/ModalDialog.h"
#include "PlayWindow/ClockText.h"
#include "PlayWindow/Question.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/ShowInfo.h"
#include "PlayWindow/VideoSheet.h"
#include <QTimer>

namespace KestPlayWindow {

using Model = CEditTagFileModel;

TagTable::TagTable(KestGUIToolkit::CTableView* view, CSearchLabelFileController* tags)
    : QObject(view), m_view(view), m_model(tags, nullptr)
{
    view->setModel(&m_model);
    connect(view, &KestGUIToolkit::CTableView::SignalClicked, this, [this](const QPersistentModelIndex& cell) {
        // The inner lambda copies the persistent index, so a row that goes before the timer fires
        // makes it invalid and the click is dropped.
        QTimer::singleShot(0, this, [=] { // the view still works with the click
            if (cell.isValid()) OnClickAction(cell);
        });
    });
}

void TagTable::OnClickAction(const QModelIndex& cell)
{
    switch (m_model.headerData(cell.column(), Qt::Horizontal, KestGUIToolkit::ColumnKindRole).toInt()) {
    case Model::Edit: return Rename(cell);
    case Model::Remove: return Remove(cell);
    // Nothing may follow the emit, as a listener may delete the view and this object with it.
    // Columns of other kinds do nothing.
    case Model::Location: emit SignalSetPlaybackTime(time_t(cell.data(Model::BeginRole).toLongLong()));
    }
}

QString AskForTagName(QWidget* parent, const QString& title, time_t time, const QString& name)
{
    using KestGUIToolkit::CTagEditDialog;
    // Guarded, since the dialog can die with its parent during exec; the delete below then gets
    // null and does nothing.
    const QPointer<CTagEditDialog> dialog = new CTagEditDialog(parent);
    quorvex::SizeRoom(dialog);
    dialog->setStyleSheet(VideoSheet());
    if (!title.isEmpty()) dialog->SetTitle(title);
    dialog->SetTagTime(DateText(time));
    dialog->SetInputText(name);
    QString chosen;
    // Only saving fills the result, so a closed dialog returns the empty text.
    QObject::connect(dialog, &CTagEditDialog::SignalSaveInput, dialog,
        [&](const QString&, const QString& typed) { chosen = typed; });
    const Panelstore::CModalDialogRAII modal;
    dialog->exec();
    delete dialog;
    return chosen;
}

QModelIndex TagTable::Find(const QModelIndex& cell, Model::Kind kind) const
{
    return cell.siblingAtColumn(m_model.FindColumn(kind));
}

void TagTable::Remove(const QPersistentModelIndex& cell)
{
    const QPointer<QObject> self = this;
    const QString question = tr("DeleteTag%1").arg(Find(cell, Model::TagName).data().toString());
    if (question::Ask(m_view->window(), tr("Tags"), question, tr("DeleteIt")) != question::Yes) return;
    if (!self) return;
    if (!cell.isValid()) return TellOutdated("FailedToDeleteTag");
    m_model.RemoveTag(uint(cell.row()));
}

void TagTable::Rename(const QPersistentModelIndex& cell)
{
    const QPointer<QObject> self = this;
    // Time and name are read before the dialog opens, while the row is surely there.
    const time_t time = time_t(Find(cell, Model::Location).data(Model::BeginRole).toLongLong());
    const QString name = AskForTagName(m_view->window(), {}, time, m_model.GetTagName(uint(cell.row())));
    if (!self || name.isEmpty()) return;
    if (!cell.isValid()) return TellOutdated("ModifyingTagFailed");
    m_model.ModifyTag(uint(cell.row()), name.toStdString());
}

void TagTable::TellOutdated(const char* failure) const // the tags have been read anew
{
    ShowInfo(m_view->window(), CSearchLabelFileController::tr(failure));
}

} // namespace KestPlayWindow

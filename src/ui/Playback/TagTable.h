#pragma once
#include "KestGUIToolkit/TableView.h"
#include "controller/Playback/TagFileModels.h"

namespace KestPlayWindow {

// Modal; the parent may be gone afterwards. Empty: it was cancelled. No title: the dialog's own.
QString AskForTagName(QWidget* parent, const QString& title, time_t time, const QString& name);

// Shows tags in a view, and does what is clicked there. Whoever hears of it may delete the view.
class TagTable : public QObject {
    Q_OBJECT

public:
    TagTable(KestGUIToolkit::CTableView* view, CSearchLabelFileController* tags); // a child of the view
    CEditTagFileModel& GetModel() { return m_model; }

signals:
    void SignalSetPlaybackTime(time_t tmTime);

private:
    void OnClickAction(const QModelIndex& cell);
    void TellOutdated(const char* failure) const;
    void Rename(const QPersistentModelIndex& cell);
    void Remove(const QPersistentModelIndex& cell);
    QModelIndex Find(const QModelIndex& cell, CBaseFileModel::Kind kind) const; // in the same row

    KestGUIToolkit::CTableView* const m_view;
    CEditTagFileModel m_model;
};

} // namespace KestPlayWindow

/*
 * Lists the hits of the player's rule search in a tab and plays the one that is chosen. Follow
 * refills the list and the tab whenever the hits change, while signals of the player mark the
 * scene that plays. Keep and ShowAgain carry the hits over the time when the page is left: Keep
 * has to run while the player still has them, and ShowAgain gives them back only if FindKey still
 * yields the same key.
 */
#include "SceneList.h"
#include "controller/Playback/InstantPlaybackController.h"
#include "ui_VideoWindow.h"
#include <QHeaderView>

using KestPlayWindow::RuleSearch;
using Player = KestPlayWindow::CInstantPlaybackController;

SceneList::SceneList(const Ui_VideoWindow& ui, Player& player, QObject* parent)
    : QObject(parent), m_ui(ui), m_player(player)
{
    QTreeView* list = ui.viewScenes;
    list->setModel(&m_scenes);
    list->setHeaderHidden(true);
    list->header()->setSectionResizeMode(RecordingsModel::Times, QHeaderView::Stretch);
    for (const int same : {RecordingsModel::Kind, RecordingsModel::Size}) list->setColumnHidden(same, true);
    connect(list, &QTreeView::clicked, this, &SceneList::Play);
    connect(list, &QTreeView::activated, this, &SceneList::Play);
    connect(player.GetRules(), &RuleSearch::SignalHitsChanged, this, &SceneList::Follow);
    connect(player.GetRules(), &RuleSearch::SignalFound, this, [this](int hits) {
        if (hits) Open();
    });
    connect(&player, &Player::SignalUpdateOSDTime, &m_scenes, &RecordingsModel::MarkPlaying);
    connect(&player, &Player::SignalPlaceChosen, this, [this, list](time_t place) { // as in the list of recordings
        const QModelIndex scene = m_scenes.index(m_scenes.FindRow(place), 0);
        if (scene != list->currentIndex()) // else it was chosen here
            list->selectionModel()->setCurrentIndex(scene, QItemSelectionModel::Clear);
    });
    // Shows hits that were there before the connections; without any, it hides the tab from the
    // start.
    Follow();
}

void SceneList::Follow()
{
    const Rewindo::PlaybackFiles hits = m_player.GetRules()->GetHits();
    m_scenes.Show(hits, 0, std::numeric_limits<int64_t>::max(), {});
    const int tab = m_ui.tabFound->indexOf(m_ui.pageScenes);
    // Leaves the tab before it is hidden, so that the first one follows and not one that the
    // widget picks.
    if (hits.empty() && m_ui.tabFound->currentIndex() == tab) m_ui.tabFound->setCurrentIndex(0);
    m_ui.tabFound->setTabText(tab, tr("Scenes") + QString(" %1").arg(hits.size()));
    m_ui.tabFound->setTabVisible(tab, !hits.empty());
}

void SceneList::Open()
{
    m_ui.tabFound->setCurrentWidget(m_ui.pageScenes);
    const QModelIndex next = m_scenes.index(m_scenes.FindRow(m_player.GetPlace()), 0); // a day has hundreds
    m_ui.viewScenes->scrollTo(next, QAbstractItemView::PositionAtTop);
}

QString SceneList::FindKey() const
{
    const kest7310::IElement* element = m_player.GetElement(); // null: an analysis task plays, which has its own player
    return !element ? QString() : QString::fromStdString(element->GetID()) + m_ui.editDay->date().toString(Qt::ISODate);
}

void SceneList::Keep()
{
    if (!m_scenes.rowCount()) return;
    // Empty while an analysis task plays, which ShowAgain takes as nothing kept.
    m_key = FindKey();
    m_found = m_player.GetRules()->GetFound();
    m_isOpen = m_ui.tabFound->currentWidget() == m_ui.pageScenes;
}

void SceneList::ShowAgain()
{
    // The key is taken out before the test, so a different camera or day also ends the chance to
    // show these hits again.
    if (const QString kept = std::exchange(m_key, {}); kept.isEmpty() || kept != FindKey()) return;
    m_player.GetRules()->ShowAgain(m_found);
    if (m_isOpen) Open();
}

void SceneList::Play(const QModelIndex& scene)
{
    // The click can be in another column, but the times are read from the first.
    const QModelIndex times = scene.siblingAtColumn(0);
    const time_t begin = times.data(BeginRole).toLongLong() - RuleSearch::around;
    emit chosen(begin, times.data(EndRole).toLongLong() + RuleSearch::around);
    m_player.PlayFrom(begin);
}

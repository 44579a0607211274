// The tab "Tags" beside a recorded picture: the moments of the day that somebody has named.
#pragma once
#include <QObject>

class Ui_VideoWindow;
namespace KestPlayWindow {
class CInstantPlaybackDisplayWnd;
class CPlaybackMenuManager;
class CSearchLabelFileController;
}

class TagList : public QObject {
    Q_OBJECT

public:
    TagList(const Ui_VideoWindow& ui, const KestPlayWindow::CInstantPlaybackDisplayWnd& picture,
        const KestPlayWindow::CPlaybackMenuManager& menu, QObject* parent);

private:
    void PlaceColumns();
    void FitTimes();
    void Follow();

    const Ui_VideoWindow& m_ui;
    const KestPlayWindow::CSearchLabelFileController& m_tags;
};

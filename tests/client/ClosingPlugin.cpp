// A plug-in for the client: while a download runs, it opens what the start page offers, closes every window that the
// program has opened, as a user would, and closes the question, too.
#include "Hubstore/Hubstore.h"
#include "Panelstore/DownloadCentre.h"
#include <QApplication>
#include <QTimer>
#include <QToolButton>
#include <algorithm>
#include <cstdio>

namespace {

// Of its overrides saveState() alone does something: it prints a line to stderr, so the output
// shows that the client has called it.
struct Dashboard : hubstore::IAIWidget {
    using IAIWidget::IAIWidget;
    void saveState() override { fputs("It is saved\n", stderr); }
    void readState() override {}
    void onConfigBtnClicked() override {}
    void onMinmumBtnClicked() override {}
    void onCloseBtnClicked() override {}
};

struct Plugin : hubstore::IAIInterface {
    QString getObjectName() const override { return {}; }
    QString getAIName() const override { return {}; }
    QString getAIIconUrl() const override { return {}; }
    hubstore::IAIWidget* getAIWidget(QWidget* parent) override { return new Dashboard(parent); }
    QString getAIDllName() const override { return {}; }
};

// Its destructor runs when the library is unloaded or the program ends, so the printed line shows
// where in the shutdown that comes.
const struct Library {
    ~Library() { fputs("It was taken away\n", stderr); }
} s_library;

void CloseWindows()
{
    QWidgetList windows = QApplication::topLevelWidgets();
    const auto start = std::find_if(windows.begin(), windows.end(),
        [](const QWidget* window) { return window->isVisible() && window->inherits("StartWindow"); });
    if (start != windows.end())
        for (auto* button : (*start)->findChildren<QToolButton*>()) button->click();
    // The list is taken again because the clicks above may have opened further windows, which the
    // first list doesn't hold.
    windows = QApplication::topLevelWidgets();
    // Start windows go to the end of the list, so the others are closed first. Those may change
    // places, as std::partition keeps no order.
    std::partition(
        windows.begin(), windows.end(), [](const QWidget* window) { return !window->inherits("StartWindow"); });
    // This is set up before the loop because close() doesn't return while a modal question runs;
    // the timer then fires in the event loop of that question.
    QTimer::singleShot(100, [] {
        if (QApplication::activeModalWidget() && QApplication::activeModalWidget()->close()) fputs("It asks\n", stderr);
    });
    for (QWidget* window : windows) {
        if (!window->isVisible() || window->parentWidget()) continue;
        fprintf(stderr, "It closes %s\n", window->metaObject()->className());
        window->close();
    }
}

} // namespace

extern "C" Q_DECL_EXPORT hubstore::IAIInterface* getAIInterface()
{
    protocol::ShowDownloadProgressRequestData message;
    message.progressDList.emplace_back().guid = "download";
    message.progressDList[0].updateType = "add";
    Panelstore::DownloadComm::DownloadProgress(message);
    // The zero delay lets this function return its plug-in before a window is closed.
    QTimer::singleShot(0, CloseWindows); // when they are open
    return new Plugin;
}

extern "C" Q_DECL_EXPORT hubstore::IAIWidget* getAIWidget(QWidget* parent) { return new Dashboard(parent); }

#pragma once
#include <QObject>
#include <QTimer>
#include <set>

class PtzQueue;
namespace KestGUIToolkit {
class CAbstractItemView;
}
class QLabel;
class QTabWidget;

// Says below the panel's pages that the camera has yet to answer. Most answers come sooner than anybody would read it.
class PanelWait : public QObject {
    Q_OBJECT

public:
    static constexpr int unnoticed = 500; // ms
    // The text in an empty table. That of a wait comes only when the wait is noticed.
    static void SetBlankText(KestGUIToolkit::CAbstractItemView* table, const QString& text, bool isWait);
    // Until the wait is noticed, a widget that is disabled for it looks as it does now.
    static void KeepLooks(QWidget* widget);
    static void ShowLooks(QWidget* widget);

    PanelWait(QTabWidget* pages, QWidget* buttons); // the buttons stand at the end of a page, and wait with it
    void SetQueue(const PtzQueue* queue);           // the orders on it count; null: there is no camera
    void SetAsking(const QObject* page, bool isAsking);

private:
    void Follow();
    void Show();

    QTabWidget* const m_pages;
    QWidget* const m_buttons;
    QLabel* const m_sign;
    const PtzQueue* m_queue = nullptr;
    std::set<const QObject*> m_asking; // pages whose user waits for an answer
    QTimer m_clock;
};

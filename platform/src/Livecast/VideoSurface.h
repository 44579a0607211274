// Puts the pictures of one stream on a native window. They are made on the stream's thread; the GUI thread only copies
// what has changed. The widget may be hidden, resized, given to another parent or deleted at any time.
#pragma once
#include "Windows/Windows.h"
#include <QBackingStore>
#include <QImage>
#include <QPointer>
#include <QRegion>
#include <QWidget>
#include <QWindow>
#include <functional>
#include <memory>
#include <mutex>

namespace Livecast {

class VideoSurface : public QObject {
public:
    struct Close { // no picture afterwards
        void operator()(VideoSurface* surface) const;
    };
    using Pointer = std::unique_ptr<VideoSurface, Close>;
    static Pointer Open(HWND window); // any thread, as all others

    QSize GetSize() const;       // the next picture's; empty while the window cannot be seen
    QSize GetWindowSize() const; // also while the window cannot be seen
    // On the GUI thread, whenever the window can be seen again. Null: no call follows, a running one has ended.
    void WhenSeen(const std::function<void()>& call);
    void Show(const QImage& picture, const QRegion& changed); // changed: what differs from the last picture
    void Refresh();                                           // draws the whole last picture again
    void Clear();                                             // shows nothing until the next picture

private:
    explicit VideoSurface(HWND window) : m_handle(window) {}
    void PostFlush();

    void customEvent(QEvent*) override { Flush(); }
    bool eventFilter(QObject* window, QEvent* event) override;
    QWindow* FindWindow(); // null while it cannot be seen
    void Flush();

    mutable std::mutex m_mutex; // guards all members from m_size to m_isNew
    QSize m_size, m_windowSize;
    QImage m_picture;
    QRegion m_changed; // not yet on the window
    std::function<void()> m_whenSeen;
    bool m_isPosted = false, m_isClosed = false;
    bool m_isNew = false; // the picture has not been counted

    // Used by the GUI thread alone.
    HWND m_handle; // 0 once the widget is found
    QPointer<QWidget> m_widget;
    QPointer<QWindow> m_window; // of the store
    std::shared_ptr<QBackingStore> m_store;
    unsigned m_paints = 0;
};

} // namespace Livecast

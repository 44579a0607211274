/*
 * Brings pictures from any thread into a widget's window, which only the application's thread may
 * touch. Show copies what changed into m_picture and posts an event, and Flush paints all that has
 * gathered since the last time. The mutex guards what both sides use. The sizes are those that
 * Flush saw last, empty while the window is not seen.
 */
#include "Livecast/VideoSurface.h"
#include "Site/ShownPictures.h"
#include <QCoreApplication>
#include <QEvent>
#include <QPainter>
#include <QThread>
#include <QVariant>
#include <utility>

using Store = std::shared_ptr<QBackingStore>;
Q_DECLARE_METATYPE(Store)

namespace Livecast {

// It stays with its window for the next stream: the first picture in new memory can take 10 ms.
static Store StoreOf(QWindow* window)
{
    const char* name = "videoStore";
    if (!window->property(name).isValid())
        window->setProperty(name, QVariant::fromValue(std::make_shared<QBackingStore>(window)));
    return window->property(name).value<Store>();
}

VideoSurface::Pointer VideoSurface::Open(HWND window)
{
    Pointer surface(new VideoSurface(window));
    // Posted events are handled in the thread an object belongs to, so this comes before the first
    // Refresh.
    surface->moveToThread(qApp->thread());
    if (QThread::currentThread() == qApp->thread()) surface->Flush(); // tells the size at once
    else surface->Refresh();
    return surface;
}

void VideoSurface::Close::operator()(VideoSurface* surface) const
{
    if (QThread::currentThread() == surface->thread()) {
        delete surface;
        return;
    }
    {
        std::lock_guard lock(surface->m_mutex);
        surface->m_isClosed = true;
    }
    // Outside the lock: the other thread may delete the surface at once, and its mutex with it.
    // Until then m_isClosed keeps Flush from painting.
    surface->deleteLater();
}

QSize VideoSurface::GetSize() const
{
    std::lock_guard lock(m_mutex);
    return m_size;
}

QSize VideoSurface::GetWindowSize() const
{
    std::lock_guard lock(m_mutex);
    return m_windowSize;
}

void VideoSurface::WhenSeen(const std::function<void()>& call)
{
    std::lock_guard lock(m_mutex);
    // Flush calls it in the application's thread with the lock held, so it should be short.
    m_whenSeen = call;
}

void VideoSurface::Show(const QImage& picture, const QRegion& changed)
{
    {
        std::lock_guard lock(m_mutex);
        if (m_picture.size() != picture.size()) {
            // A deep copy, so the caller may go on drawing in its own picture.
            m_picture = picture.copy();
            m_changed = picture.rect();
        } else {
            QPainter painter(&m_picture);
            painter.setCompositionMode(QPainter::CompositionMode_Source);
            for (const QRect& area : changed) painter.drawImage(area.topLeft(), picture, area);
            // Added, not replaced: several pictures may come before one Flush, and none of their
            // areas may be lost.
            m_changed += changed;
        }
        m_isNew = true;
    }
    PostFlush();
}

void VideoSurface::Refresh()
{
    {
        std::lock_guard lock(m_mutex);
        m_changed = m_picture.rect();
    }
    PostFlush();
}

void VideoSurface::Clear()
{
    std::lock_guard lock(m_mutex);
    // The window keeps what it shows; Flush just has nothing more to paint.
    m_picture = {};
}

void VideoSurface::PostFlush()
{
    {
        std::lock_guard lock(m_mutex);
        // One event is enough for however many pictures come before it is handled.
        if (std::exchange(m_isPosted, true)) return;
    }
    QCoreApplication::postEvent(this, new QEvent(QEvent::User));
}

bool VideoSurface::eventFilter(QObject*, QEvent* event)
{
    if (event->type() == QEvent::Expose) Refresh(); // posted: the widget paints its background first
    return false;
}

QWindow* VideoSurface::FindWindow()
{
    if (m_handle) m_widget = QWidget::find(std::exchange(m_handle, 0));
    QWindow* window = m_widget ? m_widget->windowHandle() : nullptr;
    // A widget can get another window, so the filter and the store move along with it.
    if (window != m_window) {
        if (m_window) m_window->removeEventFilter(this);
        m_store.reset();
        m_window = window;
        if (window) {
            window->installEventFilter(this);
            m_store = StoreOf(window);
        }
    }
    return window && m_widget->isVisible() && window->isExposed() ? window : nullptr;
}

void VideoSurface::Flush()
{
    const QWindow* window = FindWindow();
    std::lock_guard lock(m_mutex);
    // Before painting, so that a picture which comes after this Flush posts a new event.
    m_isPosted = false;
    m_windowSize = m_widget ? m_widget->size() : QSize();
    const bool wasSeen = !m_size.isEmpty();
    m_size = window ? m_windowSize : QSize();
    // Only on the change from unseen to seen, not with each Flush.
    if (!wasSeen && !m_size.isEmpty() && m_whenSeen) m_whenSeen();
    if (m_size.isEmpty() || m_picture.isNull() || m_isClosed) return;

    // A repaint after Refresh is not a new picture and does not count.
    if (std::exchange(m_isNew, false)) site::CountPicture(m_widget->internalWinId());

    if (m_store->size() != m_size) {
        m_store->resize(m_size);
        // After a change of size the store needs the whole picture, not just what changed.
        m_changed = m_picture.rect();
    }
    // The picture is not scaled: whatever exceeds the window is cut off.
    const QRegion changed = m_changed & QRect(QPoint(), m_size);
    m_changed = {};
    if (changed.isEmpty()) return;
    // Qt waits here until the screen has taken what was painted last, which it did long before the next picture. Once a
    // second is enough to make Qt forget what it waits for.
    const int often = 25;
    m_store->beginPaint(m_paints++ % often ? QRegion() : QRegion(QRect(QPoint(), m_size)));
    {
        QPainter painter(m_store->paintDevice());
        painter.setCompositionMode(QPainter::CompositionMode_Source);
        for (const QRect& area : changed) painter.drawImage(area.topLeft(), m_picture, area);
    }
    m_store->endPaint();
    m_store->flush(changed);
}

} // namespace Livecast

#include "ui/LiveView/Pane/PaneDrag.h"
#include "PlayWindow/ScreenClass.h"
#include "controller/LiveView/LiveViewController.h"
#include "ui/LiveView/Pane/PaneHover.h"
#include <QApplication>
#include <QDrag>
#include <QDropEvent>
#include <QIcon>
#include <QMimeData>
#include <QPointer>

bool PaneDrag::IsGroupMember(const QObject* object) const
{
    if (!object) return false;
    const QFrame* window = m_pane.Frame();
    const bool isOfPage = object->property("page") == window->property("page"); // elsewhere its index is another one's
    return (isOfPage && object->metaObject() == window->metaObject())
        || std::any_of(
            m_groupWidgets.begin(), m_groupWidgets.end(), [=](const QWidget* widget) { return widget == object; });
}

void PaneDrag::MarkTarget(bool isTarget)
{
    QWidget* holder = m_pane.Frame()->parentWidget(); // it shows whether the window is selected, too
    if (!holder) return;
    holder->setProperty("dropTarget", isTarget);
    quorvex::Repolish(holder);
}

bool PaneDrag::Event(QEvent* event)
{
    switch (event->type()) {
    case QEvent::MouseButtonPress: m_press = static_cast<QMouseEvent*>(event)->pos(); break;
    case QEvent::MouseButtonRelease: m_press.reset(); break;
    case QEvent::MouseMove: return DragOut(static_cast<QMouseEvent*>(event));
    default: break;
    }
    if (event->type() == QEvent::DragLeave || event->type() == QEvent::Drop) {
        m_isEntered = false;
        MarkTarget(false);
    }
    if (event->type() != QEvent::DragEnter && event->type() != QEvent::DragMove && event->type() != QEvent::Drop)
        return false;
    auto* drop = static_cast<QDropEvent*>(event);
    const bool cameras = IsGroupMember(drop->source()) || drop->mimeData()->property("ViewID").isValid();
    if (!cameras || drop->source() == m_pane.Frame()) {
        drop->ignore();
        return true;
    }
    drop->setDropAction(Qt::MoveAction);
    drop->accept();
    m_isEntered = event->type() != QEvent::Drop;
    const QVariant camera = drop->mimeData()->property("CameraGUID");
    const bool isGroup = camera.isValid() && camera.toString().isEmpty();
    if (event->type() == QEvent::DragEnter) MarkTarget(!isGroup || m_pane.takesGroups);
    if (event->type() == QEvent::Drop) Drop(drop);
    return true;
}

bool PaneDrag::DragOut(const QMouseEvent* move)
{
    const bool isHeld = m_press && (move->buttons() & Qt::LeftButton);
    const bool isFar = isHeld && (move->pos() - *m_press).manhattanLength() >= QApplication::startDragDistance();
    if (!isFar || !m_pane.dragOut || !m_pane.ui.source->GetElement()) return false;
    m_press.reset();
    auto* content = new QMimeData;
    content->setProperty(m_pane.traits.dragProperty, m_pane.index);
    auto* drag = new QDrag(m_pane.Frame());
    drag->setMimeData(content);
    const QIcon picture(":/Kest7310/Tree/Images/Public/Control/Tree/Camera.png");
    drag->setPixmap(picture.pixmap(48 * quorvex::SizeFactor()));
    const QPointer<QFrame> window = m_pane.Frame();
    m_isDragged = true;
    drag->exec(Qt::MoveAction);
    if (window) m_isDragged = false;
    return true;
}

void PaneDrag::Close()
{
    if (m_isDragged) QDrag::cancel();
    QDragLeaveEvent leave;
    if (m_isEntered) QCoreApplication::sendEvent(m_pane.Frame(), &leave); // else Qt tells it of the next drag
}

void PaneDrag::Drop(QDropEvent* event)
{
    const QPointer<QFrame> window = m_pane.Frame();
    const QVariant from = event->mimeData()->property(m_pane.traits.dragProperty);
    if (from.isValid()) return m_pane.Exchange(from.toInt(), m_pane.index);
    const bool member = IsGroupMember(event->source());
    m_pane.Dropped(event);
    if (window && member) m_hover.Select();
}

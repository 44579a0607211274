#pragma once
#include "PlayWindow/Overlay.h"
#include <QPointer>
#include <QWidget>

namespace KestPlayWindow {

// What the mouse does in a recorded picture, and what is shown over it meanwhile: a display window has one of them
// attached, or none. They are its children. GUI thread only: the player gets the shapes by SignalDrawDigitalZoom.
class CAbstractDrawDelegate : public QObject {
    Q_OBJECT

public:
    enum Kind { DigitalZoom = 1, AudioLevel = 5, RuleSearch = 6 };
    using QObject::QObject;
    virtual int GetType() const = 0;
    virtual bool Attach(QWidget* picture) // it sees the picture's events from now on
    {
        if (!picture) return false;
        m_picture = picture;
        picture->installEventFilter(this);
        return true;
    }
    virtual void Detach() // nothing of it is left in the picture
    {
        if (!m_picture) return;
        m_picture->removeEventFilter(this);
        m_picture->unsetCursor();
        m_picture = nullptr;
        emit SignalDrawDigitalZoom({});
    }
    bool IsAttached() const { return m_picture; }
    virtual void Reset() // begins anew
    {
        QWidget* const picture = m_picture;
        Detach();
        Attach(picture);
    }

signals:
    void SignalDrawDigitalZoom(QVector<Mediora::Sharp> vsSharp); // all that is shown from now on

protected:
    QPointer<QWidget> m_picture; // null: it is detached
};

} // namespace KestPlayWindow

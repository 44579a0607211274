// Names that lead whoever reads them as markup to a file, and somebody who points at everything to see its tip.
#pragma once
#include "KestGUIToolkit/TimeSlider.h"
#include "Support/Controls.h"
#include <QAbstractItemView>
#include <QApplication>
#include <QHelpEvent>
#include <QLabel>
#include <QPointer>
#include <QTemporaryFile>
#include <QTextDocument>
#include <sys/inotify.h>
#include <unistd.h>

class Bait {
public:
    Bait() : m_notices(inotify_init1(IN_NONBLOCK | IN_CLOEXEC))
    {
        m_isLaid = m_file.open() && inotify_add_watch(m_notices, qPrintable(m_file.fileName()), IN_OPEN) >= 0;
    }
    ~Bait() { close(m_notices); }
    bool IsLaid() const { return m_isLaid; }
    QString Name(const QString& name) const { return "<img src='" + m_file.fileName() + "'>" + name; }

    // Points at all that is on the screen. Comes back with whoever has opened the file meanwhile, or since the last
    // time.
    QStringList FindTakers() const
    {
        QCoreApplication::processEvents();
        QStringList takers;
        if (IsTaken()) takers += "what is shown";
        QVector<QPointer<QWidget>> shown; // tips come and go
        for (QWidget* widget : QApplication::allWidgets())
            if (widget->isVisible() && !widget->inherits("QTipLabel")) shown += widget;
        for (QWidget* widget : qAsConst(shown))
            for (const QPoint& place : widget ? FindPlaces(widget) : QVector<QPoint>()) {
                QHelpEvent event(QEvent::ToolTip, place, widget->mapToGlobal(place));
                QCoreApplication::sendEvent(widget, &event);
                if (IsTaken()) takers += describe(IsPage(widget) ? widget->parentWidget() : widget);
            }
        takers.removeDuplicates();
        return takers;
    }

private:
    bool IsTaken() const
    {
        char notices[4096];
        return read(m_notices, notices, sizeof notices) > 0;
    }
    static bool IsPage(const QWidget* widget) // whose view has a tip for each cell
    {
        const auto* view = qobject_cast<QAbstractItemView*>(widget->parentWidget());
        return view && view->viewport() == widget;
    }
    static QVector<QPoint> FindPlaces(const QWidget* widget)
    {
        QVector<QPoint> places{widget->rect().center()};
        const bool isLine = qobject_cast<const KestGUIToolkit::CTimeSlider*>(widget);
        for (int x = 0; isLine && x < widget->width(); x += 2) places += QPoint(x, widget->height() / 2);
        if (!IsPage(widget)) return places;
        const int step = 8; // no cell is smaller
        for (int y = 0; y < widget->height(); y += step)
            for (int x = 0; x < widget->width(); x += 4 * step) places += QPoint(x, y);
        return places;
    }
    QTemporaryFile m_file;
    const int m_notices;
    bool m_isLaid = false;
};

// Labels and lists with texts that another host's widgets could take for markup.
inline QStringList findMarkup(const QWidget& window)
{
    QStringList found;
    for (const auto* label : window.findChildren<QLabel*>())
        if (Qt::mightBeRichText(label->text()) && !label->inherits("QTipLabel")) found += describe(label);
    for (const auto* view : window.findChildren<QAbstractItemView*>()) {
        const QAbstractItemModel* model = view->inherits("QHeaderView") ? nullptr : view->model();
        const auto isMarkup = [=](const QModelIndex& cell) { return Qt::mightBeRichText(cell.data().toString()); };
        for (int row = 0; model && row < model->rowCount(); ++row)
            for (int column = 0; column < model->columnCount(); ++column)
                if (isMarkup(model->index(row, column))) found += describe(view);
    }
    found.removeDuplicates();
    return found;
}

#include "PlayWindow/OpenDialog.h"
#include <QApplication>
#include <QDialog>
#include <QEvent>
#include <QWindow>

namespace KestPlayWindow {

namespace {
// Qt activates a window that is clicked, also while it waits for a dialog. The second click of the double click that
// has opened one does the same.
class KeyboardKeeper : public QObject { // goes when its dialog closes
public:
    explicit KeyboardKeeper(QDialog* dialog) : QObject(dialog), m_dialog(*dialog)
    {
        dialog->installEventFilter(this);
        connect(qApp, &QGuiApplication::focusWindowChanged, this, &KeyboardKeeper::Follow);
    }

private:
    void Follow(const QWindow* active)
    {
        m_hasKeyboard = active && active == m_dialog.windowHandle();
        for (const QWidget* below = m_dialog.parentWidget(); below; below = below->window()->parentWidget())
            if (active && active == below->window()->windowHandle()) return m_dialog.activateWindow();
    }
    bool eventFilter(QObject* dialog, QEvent* event) override
    {
        if (event->type() != QEvent::Hide || event->spontaneous()) return QObject::eventFilter(dialog, event);
        disconnect(qApp, nullptr, this, nullptr);
        if (m_hasKeyboard) m_dialog.parentWidget()->activateWindow(); // a window manager may be missing
        deleteLater();
        return false;
    }

    QDialog& m_dialog;
    bool m_hasKeyboard = false;
};
}

void OpenDialog(QDialog* dialog)
{
    new KeyboardKeeper(dialog);
    dialog->open();
    dialog->activateWindow();
}

} // namespace KestPlayWindow

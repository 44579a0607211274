#include "Site/Host.h"
#include <QApplication>
#include <QDialog>
#include <QElapsedTimer>
#include <QFont>
#include <QMoveEvent>
#include <QPainter>
#include <QPalette>
#include <QProxyStyle>
#include <QScreen>
#include <QTranslator>
#include <QWindow>

static QPalette DarkColours()
{
    const QColor surface("#17191D"), control("#292C30"), text("#F2F4F5"), faint("#5E646E"), accent("#C3D90A");
    QPalette palette(control, surface); // lines and shadows follow from these
    for (const auto role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText, QPalette::ToolTipText}) {
        palette.setColor(role, text);
        palette.setColor(QPalette::Disabled, role, faint);
    }
    for (const auto role : {QPalette::Base, QPalette::ToolTipBase}) palette.setColor(role, control);
    palette.setColor(QPalette::PlaceholderText, QColor("#8F959F"));
    palette.setColor(QPalette::Highlight, accent);
    palette.setColor(QPalette::HighlightedText, QColor("#14170A"));
    palette.setColor(QPalette::Link, accent);
    return palette;
}

struct HostStyle : QProxyStyle { // Fusion, whatever the desktop prefers: the style sheets build on it
    HostStyle() : QProxyStyle("Fusion") {}
    int pixelMetric(PixelMetric metric, const QStyleOption* option, const QWidget* widget) const override
    {
        const int size = QProxyStyle::pixelMetric(metric, option, widget);
        // Menus ask nobody else for the size of icons, and lists for the gap between icon and text.
        return metric == PM_SmallIconSize || metric == PM_FocusFrameHMargin ? size * scale : size;
    }
    QIcon standardIcon(StandardPixmap which, const QStyleOption* option, const QWidget* widget) const override
    {
        // Qt would search the desktop's themes for it, a tenth of the time in which the dashboard is made.
        if (which == SP_LineEditClearButton) return QIcon(":/Quorvex/Look/close.svg");
        return QProxyStyle::standardIcon(which, option, widget);
    }
    QPixmap generatedIconPixmap(QIcon::Mode mode, const QPixmap& icon, const QStyleOption*) const override
    {
        if (mode != QIcon::Disabled) return icon;
        QPixmap faint(icon.size()); // Fusion's grey is hardly darker than an icon
        faint.setDevicePixelRatio(icon.devicePixelRatio());
        faint.fill(Qt::transparent);
        QPainter painter(&faint);
        painter.setOpacity(.35);
        painter.drawPixmap(0, 0, icon);
        return faint;
    }
    const int scale = site::SizeFactor();
};

// Openbox frames a window in the corner of the screen, and only then moves both to the window's place. If Qt looks in
// between, it believes in the corner from then on, and the lists of a dialog open there. Asked for the place once more,
// openbox tells the truth. Later it is the user who has moved the dialog there.
struct TruePlaces : QObject {
    using QObject::QObject;
    bool eventFilter(QObject* object, QEvent* event) override
    {
        const bool isShown = event->type() == QEvent::Show;
        auto* dialog = isShown || event->type() == QEvent::Move ? qobject_cast<QDialog*>(object) : nullptr;
        if (!dialog) return false;
        if (isShown) m_shown.start();
        else if (dialog->isVisible() && event->spontaneous() && !m_shown.hasExpired(1000))
            Check(*dialog, static_cast<QMoveEvent&>(*event));
        return false;
    }
    static void Check(const QDialog& dialog, const QMoveEvent& move)
    {
        if (move.pos().isNull() && !move.oldPos().isNull()) dialog.windowHandle()->setPosition(move.oldPos());
    }
    QElapsedTimer m_shown; // since the last dialog came
};

int site::SizeFactor() { return QGuiApplication::primaryScreen()->size().width() >= 3200 ? 2 : 1; }

void site::InstallLook()
{
    qApp->installEventFilter(new TruePlaces(qApp));
    QApplication::setStyle(new HostStyle);
    QApplication::setPalette(DarkColours());

    // The forms name families that belong to another system.
    for (const char* family : {"Microsoft YaHei", "微软雅黑"}) QFont::insertSubstitution(family, "Roboto");
    QFont::insertSubstitution("DS-Digital", "Roboto Condensed");
    QFont font("Roboto");
    font.setPixelSize(13);
    QApplication::setFont(font);

    auto* texts = new QTranslator(qApp);
    if (!texts->load(":/Texts/texts_en.qm")) qFatal("The English texts are not in the platform library.");
    QCoreApplication::installTranslator(texts);
}

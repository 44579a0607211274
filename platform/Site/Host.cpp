/*
 * Gives the whole application its look: style, dark palette, fonts and English texts. InstallLook
 * needs an existing QApplication, because it asks for the primary screen and makes the application
 * the owner of the translator.
 */
#include "Site/Host.h"
#include <QApplication>
#include <QFont>
#include <QPalette>
#include <QProxyStyle>
#include <QScreen>
#include <QTranslator>

static QPalette DarkColours()
{
    const QColor surface("#17191D"), control("#292C30"), text("#F2F4F5"), faint("#5E646E"), accent("#C3D90A");
    QPalette palette(control, surface); // lines and shadows follow from these
    for (const auto role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText, QPalette::ToolTipText}) {
        // This sets the colour for all states, so the one for disabled widgets has to follow or it
        // would be overwritten.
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

struct LargeStyle : QProxyStyle { // menus ask the style alone how large their icons are
    LargeStyle() : QProxyStyle("Fusion") {}
    int pixelMetric(PixelMetric metric, const QStyleOption* option, const QWidget* widget) const override
    {
        // Only the small icon size is doubled, for example from 16 to 32; the other metrics stay
        // as Fusion has them.
        return QProxyStyle::pixelMetric(metric, option, widget) * (metric == PM_SmallIconSize ? 2 : 1);
    }
};

void site::InstallLook()
{
    QApplication::setStyle("Fusion"); // whatever the desktop prefers: the style sheets build on it
    if (QGuiApplication::primaryScreen()->size().width() >= 3200) QApplication::setStyle(new LargeStyle);
    QApplication::setPalette(DarkColours());

    // The forms name families that belong to another system.
    for (const char* family : {"Microsoft YaHei", "微软雅黑"}) QFont::insertSubstitution(family, "Roboto");
    QFont::insertSubstitution("DS-Digital", "Roboto Condensed");
    QFont font("Roboto");
    font.setPixelSize(13);
    QApplication::setFont(font);

    // Installing a translator doesn't pass on its ownership, so the application is its parent and
    // keeps it alive. Without the texts the program ends here.
    auto* texts = new QTranslator(qApp);
    if (!texts->load(":/Texts/texts_en.qm")) qFatal("The English texts are not in the platform library.");
    QCoreApplication::installTranslator(texts);
}

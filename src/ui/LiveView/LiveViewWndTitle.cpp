/*
 * Lays a name and a line about the stream over a picture and leaves free what it can of the
 * picture. A change of text or room is stored and ends in ShowStream, for names by way of
 * ShowName, as the room for the stream depends on the name's width. FitStream chooses between the
 * whole text, a short one and none; ShowPicture then cuts the title to the shape of its texts.
 */
#include "ui/LiveView/LiveViewWndTitle.h"
#include "Device/DeviceKinds.h"
#include "Hubrix/Hubrix.h"
#include "KestGUIToolkit/Label.h"
#include "PlayWindow/ClockText.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/ScreenClass.h"
#include <QCoreApplication>
#include <QEvent>
#include <QHBoxLayout>
#include <QStyle>

using KestGUIToolkit::CLabel;

// By stream type; 6 has none.
static const char* const streamNames[]{"Kest-7310_Client.3f0fe9311dfe46ff9ea7f16dab6eef2a.name", "Sub-stream",
    "ThirdStream", "FourthStream", "FifthStream", "SixthStream", nullptr, "SeventhStream", "EighthStream",
    "NinthStream", "TenthStream"};

CLiveViewWndTitle::CLiveViewWndTitle(QWidget* parent)
    : CFancyTitle(parent), m_name(new CLabel(this)), m_stream(new CLabel(this))
{
    setAttribute(Qt::WA_NativeWindow); // else the picture, a native window too, covers it
    setFixedHeight(24);
    SetOpenWidgetMoveEnable(false);
    if (host::IsWrittenLeftwards(Fundo::CSingleton<hubrix::CConfigMgr>::Instance()->language))
        setLayoutDirection(Qt::RightToLeft);

    m_name->setObjectName("m_pWndLabel");
    m_stream->setObjectName("m_pAnalyzeResultLabel");
    m_stream->setAlignment(Qt::AlignTrailing | Qt::AlignVCenter);
    m_stream->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred); // gets what the name leaves
    auto* layout = new QHBoxLayout(this);
    layout->setContentsMargins(4, 0, 4, 0);
    layout->setSpacing(12);
    layout->addWidget(m_name);
    layout->addWidget(m_stream, 1);
    quorvex::SizeRoom(this);
}

void CLiveViewWndTitle::SetTitleText(const QString& text)
{
    m_nameText = KestPlayWindow::PlainText(text);
    ShowName();
}

void CLiveViewWndTitle::SetZoomed(bool isZoomed, int64_t time)
{
    if (isZoomed == m_isZoomed && time == m_time) return;
    m_isZoomed = isZoomed;
    m_time = time;
    ShowName();
}

void CLiveViewWndTitle::ShowName()
{
    QStringList parts{m_nameText.isEmpty() ? m_sought : m_nameText};
    if (m_isZoomed) parts += tr("zoomed");
    if (m_isZoomed && m_time >= 0) parts += KestPlayWindow::DateText(m_time);
    // With neither a name nor a sought one the label stays empty, even when zoomed. A negative
    // time adds no date.
    m_name->setText(parts.first().isEmpty() ? QString() : parts.join(", "));
    ShowStream();
}

void CLiveViewWndTitle::SetStreamInfoVisible(bool visible) { m_stream->setVisible(visible); }

void CLiveViewWndTitle::SetNote(const QString& text)
{
    m_streamText = text;
    // Without a short text, FitStream returns the note whole, whatever its width.
    m_shortText.reset();
    ShowStream();
}

void CLiveViewWndTitle::SetSearch(const QString& name, const QString& text)
{
    m_sought = KestPlayWindow::PlainText(name);
    m_search = text;
    ShowName();
}

void CLiveViewWndTitle::ClearText()
{
    m_frameRate.clear(); // the next camera has its own
    SetNote({});
    SetTitleText({});
}

// Cloud names exist for types 0 to 2 only; type 3 falls through to FourthStream. Type 6 and
// unknown types give an empty name. The space after a cloud name parts it from the bracket and is
// trimmed off for the short text.
static QString NameStream(int type, bool ofCloud)
{
    static const char* const cloudNames[]{"HighDefinition", "Fluent", "Balanced"}; // as the menu has them
    if (ofCloud && type >= 0 && type < int(std::size(cloudNames)))
        return QCoreApplication::translate("CLiveViewMenuMgr", cloudNames[type]) + ' ';
    const bool isNamed = type >= 0 && type < int(std::size(streamNames)) && streamNames[type];
    return isNamed ? CLiveViewWndTitle::tr(streamNames[type]) : QString();
}

// The decimals are cut off, not rounded: 1059 gives 1 and 59 / 10 = 5, padded to "1.05kbps".
// Exactly 1000 still reads "1000bps".
static QString DescribeRate(uint32_t bits)
{
    if (bits <= 1000) return QString("%1bps").arg(bits);
    return QString("%1.%2kbps").arg(bits / 1000).arg(bits % 1000 / 10, 2, 10, QChar('0'));
}

void CLiveViewWndTitle::SetStreamInfo(const Livecast::StreamInfo& info, int streamType, bool ofCloud)
{
    // A rate of 0 keeps the last one known. As a fraction, 4 becomes "1/4", one picture in four
    // seconds.
    if (info.frameRate) m_frameRate = (info.frameRateIsFraction == 1 ? "1/" : "") + QString::number(info.frameRate);
    const QString details = QString("%1, %2*%3, %4fps")
                                .arg(DescribeRate(8 * info.byteRate))
                                .arg(info.width)
                                .arg(info.height)
                                .arg(m_frameRate);
    const QString name = NameStream(streamType, ofCloud);
    // A negative type gives the details without a name. The short text is then empty but set, so
    // FitStream shows nothing where the details don't fit.
    m_streamText = streamType < 0 ? details : name + '(' + details + ')';
    m_shortText = name.trimmed();
    ShowStream();
}

void CLiveViewWndTitle::SetRoomBesidePicture(int room)
{
    m_roomBesidePicture = room;
    ShowStream();
}

QString CLiveViewWndTitle::FitStream() const
{
    // A hidden title measures nothing: that takes long, and there is news every other second.
    if (!isVisible() || !m_shortText) return m_streamText;
    const auto widthOf = [this](const QString& text) { return m_stream->fontMetrics().horizontalAdvance(text); };
    const QMargins margins = layout()->contentsMargins();
    const int ends = margins.left() + margins.right(), name = m_name->sizeHint().width();
    // With margins of 4 + 4, width 600, a name of 100 and 108 beside the picture, half the width
    // leaves 200. A short text of 60 fits into 108 - 8 = 100, so the room shrinks to 100 and a
    // whole text of 150 gives way to the short one. Were the short text 120, the room would stay
    // 200 and the whole text would be shown.
    const int beside = m_roomBesidePicture - ends, shortest = widthOf(*m_shortText);
    int room = width() / 2 - name;                                 // the picture is seen between them
    if (shortest && shortest <= beside) room = qMin(room, beside); // and all of it, if the short text leaves it free
    if (widthOf(m_streamText) <= room) return m_streamText;
    return shortest <= width() - ends - layout()->spacing() - name ? *m_shortText : QString();
}

void CLiveViewWndTitle::ShowStream()
{
    const bool isNamed = m_nameText.isEmpty() || m_nameText == m_sought;
    // If the name shown differs from the sought one, the search text has to carry the latter.
    const QString search = isNamed ? m_search : m_sought + ": " + m_search;
    const QString text = TellsSearch() ? search : FitStream();
    m_stream->setText(text);
    m_stream->setToolTip(TellsSearch() || text == m_streamText ? QString() : m_streamText);
    if (isVisible()) ShowPicture();
}

void CLiveViewWndTitle::ShowPicture()
{
    QRegion texts;
    for (const QLabel* label : {m_name, m_stream}) {
        if (label->isHidden() || label->text().isEmpty()) continue;
        // The stream label is stretched, so the place of its text is found by aligning a rectangle
        // of the text's size within it. The label's width is the limit for a text that is cut.
        const QSize size(qMin(label->sizeHint().width(), label->width()), height());
        const QRect text = QStyle::alignedRect(layoutDirection(), label->alignment(), size, label->geometry());
        const QMargins ends = layout()->contentsMargins();
        texts += QRect(text.x() - ends.left(), 0, text.width() + ends.left() + ends.right(), height());
    }
    setMask(texts);
}

bool CLiveViewWndTitle::event(QEvent* event)
{
    const bool isDone = CFancyTitle::event(event);
    // Show matters as much as Resize, since FitStream doesn't measure while the title is hidden.
    if (event->type() == QEvent::Resize || event->type() == QEvent::Show) ShowStream();
    // A new text moves the labels only with the next layout, so the mask that ShowStream made may
    // still fit their old places.
    if (event->type() == QEvent::LayoutRequest && isVisible()) ShowPicture(); // texts have moved
    return isDone;
}

#include "ui/LiveView/LiveViewWndTitle.h"
#include "Device/DeviceKinds.h"
#include "Hubrix/Hubrix.h"
#include "KestGUIToolkit/Label.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/ScreenClass.h"
#include <QHBoxLayout>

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

void CLiveViewWndTitle::SetTitleText(const QString& text) { m_name->setText(KestPlayWindow::plainText(text)); }
void CLiveViewWndTitle::SetStreamInfoVisible(bool visible) { m_stream->setVisible(visible); }

void CLiveViewWndTitle::SetNote(const QString& text) { m_stream->setText(text); }

void CLiveViewWndTitle::ClearText()
{
    m_name->clear();
    m_stream->clear();
    m_frameRate.clear(); // the next camera has its own
}

void CLiveViewWndTitle::SetStreamInfo(const Livecast::StreamInfo& info, bool withStreamName, int streamType)
{
    const uint32_t bitRate = 8 * info.byteRate;
    const QString rate = bitRate <= 1000
        ? QString("%1bps").arg(bitRate)
        : QString("%1.%2kbps").arg(bitRate / 1000).arg(bitRate % 1000 / 10, 2, 10, QChar('0'));
    if (info.frameRate) m_frameRate = (info.frameRateIsFraction == 1 ? "1/" : "") + QString::number(info.frameRate);
    QString text = QString("%1, %2*%3, %4fps").arg(rate).arg(info.width).arg(info.height).arg(m_frameRate);
    if (withStreamName) {
        const bool named = streamType >= 0 && streamType < int(std::size(streamNames)) && streamNames[streamType];
        text = (named ? tr(streamNames[streamType]) : QString()) + "(" + text + ")";
    }
    m_stream->setText(text);
}

/*
 * Lets the user choose resolution, frame rate and bit rate for transcoding, and emits the choice
 * as codes. SetConvertResolutions stores what is offered and fills the resolution list;
 * OnResolutionChanged then refills the other lists from the chosen entry, and shows either the
 * list of bit rates or a field to type one. UpdateButton keeps the start button off while a shown
 * field holds an unacceptable number. A position in the resolution list is also the index into
 * m_resolutions, so both must change together.
 */
#include "ui/Playback/ConvertPlaybackMenuWidget.h"
#include "KestGUIToolkit/IntValidator.h"
#include "PlayWindow/ScreenClass.h"
#include "ui_ConvertPlaybackMenuWidget.h"
#include <QSignalBlocker>
#include <algorithm>
#include <numeric>

namespace KestPlayWindow {

using Page = CConvertPlaybackMenuWidget;

// These codes have gaps, so each stands beside its name; the two tables below are indexed by the
// code itself.
static constexpr struct {
    int code;
    const char* name;
} allResolutions[] = {{0, "DCIF"}, {1, "CIF"}, {2, "QCIF"}, {3, "4CIF"}, {4, "CIF2"}, {16, "VGA"}, {17, "UXGA"},
    {18, "SVGA"}, {19, "HD720p"}, {20, "XVGA"}, {21, "HD900p"}, {27, "HD1080i"}, {28, "2560*1920"}, {29, "1600*304"},
    {30, "2048*1536"}, {31, "2448*2048"}};

// By their codes. Bit rates are in kbit/s.
static constexpr const char* frameRates[] = {
    "FullFrame", "1/16", "1/8", "1/4", "1/2", "1", "2", "4", "6", "8", "10", "12", "16", "20", "15", "18", "22"};
// The position is the code, so nothing may be inserted in between. The rates must also ascend, as
// OnStartConvertPlayback searches them with upper_bound.
static constexpr int bitRates[] = {0, 16, 32, 48, 64, 80, 96, 128, 160, 192, 224, 256, 320, 384, 448, 512, 640, 768,
    896, 1024, 1280, 1536, 1792, 2048, 3072, 4096, 8192, 16384};

static Page::Resolutions GetAllResolutions()
{
    Featurix::VideoResolutionEntryOfPlayConvert resolution;
    // Sorted by rate, not by code: 14 means "15", so it stands between 11 ("12") and 12 ("16").
    // Code 0, the full rate, leads.
    resolution.frameRates = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 14, 12, 15, 13, 16}; // the slowest first
    // Codes 1 to 27: the table has 28 entries, and its leading 0 is no rate to offer.
    resolution.bitRates.resize(std::size(bitRates) - 1);
    std::iota(resolution.bitRates.begin(), resolution.bitRates.end(), 1);
    resolution.hasBitRateList = true;
    Page::Resolutions all;
    for (const auto& [code, name] : allResolutions) {
        resolution.code = code;
        resolution.name = name;
        all.append(resolution);
    }
    return all;
}

// What was chosen stays, if it is still offered.
template <class Add> static void Refill(QComboBox* list, Add add)
{
    // Without this, clear() would report index -1 to OnResolutionChanged, which would read
    // m_resolutions out of range.
    const QSignalBlocker blocker(list);
    const QVariant chosen = list->currentData();
    list->clear();
    add();
    list->setCurrentIndex(qMax(0, list->findData(chosen)));
}

CConvertPlaybackMenuWidget::CConvertPlaybackMenuWidget(QWidget* parent)
    : CWidgetMenu(parent), m_ui(std::make_unique<Ui_CConvertPlaybackMenuWidgetUi>()),
      m_typedRates(new KestGUIToolkit::CIntValidator(this))
{
    m_ui->setupUi(GetWidget());
    quorvex::SizeRoom(GetWidget());
    m_ui->m_pEditBitrate->setValidator(m_typedRates);
    connect(m_ui->m_pComboResolution, QOverload<int>::of(&QComboBox::currentIndexChanged), this, [this] {
        m_ui->m_pEditBitrate->clear(); // each resolution has its own default
        OnResolutionChanged();
    });
    connect(m_ui->m_pEditBitrate, &QLineEdit::textChanged, this, &Page::UpdateButton);
    connect(m_ui->m_pEditBitrate, &QLineEdit::returnPressed, m_ui->m_pBtnPlayback, &QPushButton::click);
    connect(m_ui->m_pBtnPlayback, &QPushButton::clicked, this, &Page::OnStartConvertPlayback);
    SetConvertResolutions({});
}

CConvertPlaybackMenuWidget::~CConvertPlaybackMenuWidget() = default;

void CConvertPlaybackMenuWidget::SetConvertResolutions(const Resolutions& resolutions)
{
    m_resolutions = resolutions.isEmpty() ? GetAllResolutions() : resolutions;
    Refill(m_ui->m_pComboResolution, [this] {
        for (const auto& resolution : qAsConst(m_resolutions))
            m_ui->m_pComboResolution->addItem(QString::fromStdString(resolution.name), resolution.code);
    });
    // Refill held the list's signal back, so what depends on the resolution is updated here.
    OnResolutionChanged();
}

void CConvertPlaybackMenuWidget::OnResolutionChanged()
{
    const auto& resolution = m_resolutions.at(m_ui->m_pComboResolution->currentIndex());
    Refill(m_ui->m_pComboFrameRate, [&] {
        for (const int code : resolution.frameRates)
            if (code >= 0 && code < int(std::size(frameRates)))
                m_ui->m_pComboFrameRate->addItem(tr(frameRates[code]), code);
    });
    Refill(m_ui->m_pComboVideoBitrate, [&] {
        for (const int code : resolution.bitRates)
            if (code > 0 && code < int(std::size(bitRates)))
                m_ui->m_pComboVideoBitrate->addItem(QString::number(bitRates[code]), code);
    });
    m_ui->m_pComboVideoBitrate->setVisible(resolution.hasBitRateList);
    m_ui->m_pEditBitrate->setVisible(!resolution.hasBitRateList);
    m_typedRates->setRange(resolution.minBitRate, resolution.maxBitRate);
    // The range has to be set before this check: a typed number stays if it fits the new range,
    // else the default replaces it.
    if (!m_ui->m_pEditBitrate->hasAcceptableInput())
        m_ui->m_pEditBitrate->setText(QString::number(resolution.defaultBitRate));
    UpdateButton();
}

void CConvertPlaybackMenuWidget::UpdateButton()
{
    const QLineEdit* typed = m_ui->m_pEditBitrate;
    // isHidden() tells what setVisible() asked for, even before the menu is on screen, when
    // isVisible() would still be false.
    m_ui->m_pBtnPlayback->setEnabled(typed->isHidden() || typed->hasAcceptableInput());
}

void CConvertPlaybackMenuWidget::OnStartConvertPlayback()
{
    const QLineEdit* typed = m_ui->m_pEditBitrate;
    int bitRate = m_ui->m_pComboVideoBitrate->currentData().toInt();
    if (!typed->isHidden()) { // devices know codes only: that of the highest rate that isn't above
        // For 1000 the first rate above is 1024 with code 19, so 18 is sent, which is 896; 1024
        // itself gives 19. Below 16 the result would be code 0, and qMax raises it to 1.
        const auto* above = std::upper_bound(std::begin(bitRates), std::end(bitRates), typed->text().toInt());
        bitRate = qMax(1, int(above - bitRates) - 1);
    }
    emit SignalStartConvertPlayback(
        m_ui->m_pComboResolution->currentData().toInt(), bitRate, m_ui->m_pComboFrameRate->currentData().toInt());
}

} // namespace KestPlayWindow

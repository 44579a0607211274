#include "Quorvex/ShownAlarms.h"
#include "KestGUIToolkit/Singletons.h"
#include "PlayWindow/PlainText.h"
#include "Quorvex/AlarmKinds.h"
#include "Quorvex/PersonFrequency/DeviceTime.h"
#include "Quorvex/PersonFrequency/LFPDAlarmReportTip.h"
#include "Quorvex/PersonFrequency/LFPDAlarmReportWidget.h"
#include "Quorvex/Pictures/PictureLoader.h"
#include "Quorvex/Public/NoDataPanel.h"
#include "Quorvex/Public/QuorixTitle.h"
#include "Quorvex/QuorvexListener.h"
#include "Quorvex/Setup/AlarmSettings.h"
#include "Quorvex/ShowCard/AddFace/AddFaceWnd.h"
#include "ui_QuorvexDlg.h"
#include <QCoreApplication>

using KestGUIToolkit::CObjectSingleton;

namespace quorvex {

static int s_dashboards = 0;

static QString Text(const char* key) { return QCoreApplication::translate("quorvex::CQuorvexDlg", key); }

static QList<SizedWindow*> OpenWindows(const QWidget* dashboard) // not those that they have opened
{
    return dashboard->findChildren<SizedWindow*>(QString(), Qt::FindDirectChildrenOnly);
}

ShownAlarms::ShownAlarms(const Ui_QuorvexDlg& ui, const AlarmSettings& settings, QWidget* dashboard)
    : QObject(dashboard), m_ui(ui), m_settings(settings), m_dashboard(dashboard),
      m_listener(new CQuorvexListener(this)), m_title(new CQuorixTitle(dashboard)), m_strips(dashboard),
      m_rareVisitorTip(new CLFPDAlarmReportTip(dashboard))
{
    ++s_dashboards;
    CreateStrips();
    m_rareVisitorTip->hide();
    for (QPushButton* tab : {ui.btnF, ui.btnH}) tab->setFocusPolicy(Qt::TabFocus); // a click shows what it has done
    for (QWidget* decoration : {ui.HighL, ui.HighR}) decoration->hide();           // one sign for both, which stays

    connect(m_listener, &CQuorvexListener::signalNewAlarmComing, this, &ShownAlarms::OnNewAlarmComing);
    connect(&m_strips, &CardStrips::CardClicked, this, &ShownAlarms::ShowDetails);
    connect(ui.btnF, &QPushButton::clicked, this, &ShownAlarms::OnClickedBtnF);
    connect(ui.btnH, &QPushButton::clicked, this, &ShownAlarms::OnClickedBtnH);
    connect(m_rareVisitorTip, &CLFPDAlarmReportTip::SignalClosed, m_rareVisitorTip, &QWidget::hide);
    connect(m_rareVisitorTip, &CLFPDAlarmReportTip::SignalShowLFPDAlarm, this, &ShownAlarms::OnLFPDAlarmShow);
}

ShownAlarms::~ShownAlarms()
{
    qDeleteAll(OpenWindows(m_dashboard));
    if (--s_dashboards > 0) return; // the others go on with their pictures
    CObjectSingleton<PictureLoader>::DestroyInstance();
}

void ShownAlarms::CreateStrips()
{
    const auto column = [&](Strip strip, QScrollArea* area) {
        m_strips[strip].Create(area, QBoxLayout::BottomToTop, new CNoDataColPanel(area), m_ui.frame);
    };
    const auto row = [&](Strip strip, QScrollArea* area) {
        m_strips[strip].Create(area, QBoxLayout::RightToLeft, new CNoDataRowPanel(area), area->parentWidget());
    };
    column(Strip::Faces, m_ui.m_pFaceContrastScrollArea);
    column(Strip::Frequent, m_ui.m_pHFPDScrollArea);
    row(Strip::Humans, m_ui.m_pScrollAreaHumanBody);
    row(Strip::Snapshots, m_ui.m_pScrollAreaRealSnap);
    row(Strip::Vehicles, m_ui.m_pScrollAreaVehicle);
    for (const CardStrip& strip : m_strips)
        connect(static_cast<CResizeWidget*>(strip.area->widget()), &CResizeWidget::SignalResizeEvent, this,
            &ShownAlarms::OnBottomContentResized);
}

void ShownAlarms::StartAlarmListening() { m_listener->SetAlarmConnected(true); }
void ShownAlarms::StopAlarmListening() { m_listener->SetAlarmConnected(false); }

void ShownAlarms::FitTo(QSize screen)
{
    const bool isOther = std::exchange(m_screen, screen) != screen;
    const int width = screen.width(), height = screen.height();
    m_title->setFixedSize(int(0.38385418 * width), int(0.05925926 * height));
    m_title->move(int(0.3125 * width), int(0.046296295 * height));
    m_title->InitTitle();

    for (const Strip column : {Strip::Faces, Strip::Frequent}) m_strips[column].area->setFixedWidth(int(0.2 * width));
    for (const Strip row : {Strip::Humans, Strip::Snapshots, Strip::Vehicles}) {
        m_strips[row].area->setFixedHeight(int(0.15925926 * height));
        m_strips[row].area->parentWidget()->setFixedHeight(int(0.19629629 * height));
    }
    const int gap = int(0.011111111 * height) + 1; // or a few pixels of a fifth card are seen on the smallest screens
    for (const CardStrip& strip : m_strips) strip.cards->setSpacing(gap);
    m_strips.SetScreen(screen);
    if (isOther) OpenAgain();
}

static bool IsTyping(const QWidget& window) // into its form for a face, which would be lost
{
    const auto* enrolment = window.findChild<CAddFaceWnd*>();
    return enrolment && enrolment->isVisible();
}

template <class Window> static std::vector<CardContent> FindOpen(const QWidget& dashboard)
{
    std::vector<CardContent> open;
    for (const Window* window : dashboard.findChildren<Window*>(QString(), Qt::FindDirectChildrenOnly))
        if (!window->isHidden() && !IsTyping(*window)) open.push_back(window->GetContent());
    return open;
}

void ShownAlarms::OpenAgain()
{
    for (const CardContent& card : FindOpen<DetailWindow>(*m_dashboard)) ShowDetails(card);
    for (const CardContent& alarm : FindOpen<CLFPDAlarmReportWidget>(*m_dashboard)) ShowRareVisitors(alarm);
}

static bool ShowsFaces(const AttributeConfigInfo& settings)
{
    return IsAnySwitchOn(settings, [](const SettingsColumn& column) { return column.needsFaceColumn; });
}

void ShownAlarms::ApplySettings()
{
    ApplyListenerFlags();
    ShowFaceColumn();
    ShowBottomRows();
    if (!m_settings.GetConfig().ShowLowFrequency) m_rareVisitorTip->hide();
    OnBottomContentResized();
}

void ShownAlarms::ApplyListenerFlags()
{
    const auto isShown = [this](AlarmGroup group) {
        return IsAnySwitchOn(
            m_settings.GetConfig(), [=](const SettingsColumn& column) { return column.alarms & group; });
    };
    m_listener->SetShowFaceContrast(isShown(FaceContrastAlarms));
    m_listener->SetShowFaceCapture(isShown(FaceCaptureAlarms));
    m_listener->SetShowTargets(isShown(TargetAlarms));
    m_listener->SetShowFaceList(isShown(FaceListAlarms));
    m_listener->SetShowHFPD(isShown(HFPDAlarms));
    m_listener->SetShowLFPD(isShown(LFPDAlarms));
}

// With both pages in use their buttons switch between them. With one, its button stays as a plain title.
void ShownAlarms::ShowFaceColumn()
{
    const AttributeConfigInfo& c = m_settings.GetConfig();
    const bool faces = ShowsFaces(c), frequent = c.ShowFrequency, both = faces && frequent;

    m_ui.frame->setVisible(faces || frequent);
    m_strips[Strip::Faces].area->setVisible(faces);
    m_strips[Strip::Frequent].area->setVisible(frequent);
    if (!faces) m_strips[Strip::Faces].Clear();
    if (!frequent) m_strips[Strip::Frequent].Clear();
    m_ui.btnH->setVisible(both);
    m_ui.btnF->setEnabled(both);
    m_ui.btnF->setText(Text(faces ? "FaceRecognition" : "Highfrequency"));

    ShowFacePage(both ? m_facePageShown : faces || !frequent);
    if (!both) m_ui.btnF->setChecked(true);
}

void ShownAlarms::ShowFacePage(bool faces)
{
    m_facePageShown = faces;
    m_ui.m_pFaceStackedWidget->setCurrentIndex(faces ? 0 : 1);
    (faces ? m_ui.btnF : m_ui.btnH)->setChecked(true);
}

void ShownAlarms::OnClickedBtnF() { ShowFacePage(true); }
void ShownAlarms::OnClickedBtnH() { ShowFacePage(false); }

void ShownAlarms::ShowBottomRows() // there is room for two
{
    const AttributeConfigInfo& c = m_settings.GetConfig();
    const std::pair<bool, Strip> rows[] = {
        {c.ShowHuman, Strip::Humans},
        {c.ShowCar, Strip::Vehicles},
        {c.ShowSnap && !(c.ShowHuman && c.ShowCar), Strip::Snapshots},
    };
    for (const auto& [shown, strip] : rows) {
        m_strips[strip].area->parentWidget()->setVisible(shown);
        if (!shown) m_strips[strip].Clear();
    }
}

void ShownAlarms::OnBottomContentResized()
{
    for (const CardStrip& strip : m_strips) strip.UpdatePlaceholder();
    if (m_rareVisitorTip->isVisible()) PlaceRareVisitorTip();
}

void ShownAlarms::OnNewAlarmComing(const AlarmPointer& alarm)
{
    const bool ofRareVisitor = FindAlarmKind(alarm->eventType)->group == LFPDAlarms;
    if (ofRareVisitor && m_settings.GetConfig().ShowLowFrequency) ShowRareVisitorTip(alarm); // of any camera
    if (!m_settings.ShowsCamera(alarm->cameraID)) return;

    AlarmCards found = FindAlarmCards(alarm, m_settings.GetConfig());
    auto* saver = CObjectSingleton<QuorixSavePicMgr>::Instance();
    for (CardContent& card : found.cards) {
        for (const SavePicRequest& picture : FindCardKind(card.kind).findSavedPictures(card))
            saver->AddSavePicTask(picture);
        m_strips.Add(std::move(card));
    }
    m_counts.face += found.counts.face;
    m_counts.human += found.counts.human;
    m_counts.nonMotor += found.counts.nonMotor;
    m_counts.vehicle += found.counts.vehicle;
    UpdateTitleCounts();
}

void ShownAlarms::UpdateTitleCounts()
{
    m_title->SetCounts(m_counts.face, m_counts.human, m_counts.nonMotor, m_counts.vehicle);
}

void ShownAlarms::ClearAllCards()
{
    qDeleteAll(OpenWindows(m_dashboard));
    m_counts = {};
    m_strips.Clear();
    UpdateTitleCounts();
}

void ShownAlarms::ShowRareVisitorTip(const AlarmPointer& alarm)
{
    m_rareVisitorAlarm = alarm;
    const QString time = KestPlayWindow::PlainText(FormatLFPDTime(alarm->alarmInfo.LFPD.time));
    m_rareVisitorTip->SetTipText(time + Text("Low-frequencyAlarmReport"));
    PlaceRareVisitorTip();
    m_rareVisitorTip->show();
}

void ShownAlarms::PlaceRareVisitorTip() // below the content; not at its right, where the host shows its messages
{
    const int width = m_dashboard->width(), height = m_dashboard->height();
    m_rareVisitorTip->setFixedSize(
        qMax(int(0.19479166 * width), m_rareVisitorTip->sizeHint().width()), qMax(40, height / 27));
    const int top = m_ui.widgetContent->mapTo(m_dashboard, m_ui.widgetContent->rect().bottomLeft()).y();
    m_rareVisitorTip->move((width - m_rareVisitorTip->width()) / 2, (top + height - m_rareVisitorTip->height()) / 2);
}

void ShownAlarms::ShowDetails(CardContent card)
{
    const CardKindRow& kind = FindCardKind(card.kind);
    if (!kind.makeWindow) return;
    // The card tells of the face, the window of the body.
    if (card.kind == CardKind::FaceWithBody)
        card.withAttributes = HasAttributes(m_settings.GetConfig(), card.targetType);

    for (DetailWindow* open : m_dashboard->findChildren<DetailWindow*>(QString(), Qt::FindDirectChildrenOnly))
        if (FindCardKind(open->GetContent().kind).place == kind.place || open->isHidden()) delete open;
    DetailWindow* window = kind.makeWindow(m_dashboard, card);
    KeepFacesFree(window);
    connect(window, &DetailWindow::CameraClicked, this, &ShownAlarms::CameraClicked);
    window->Open(card, m_screen);
}

void ShownAlarms::OnLFPDAlarmShow()
{
    CardContent content{CardKind::Frequent, m_rareVisitorAlarm};
    content.attributes = m_settings.GetConfig();
    ShowRareVisitors(content);
}

void ShownAlarms::ShowRareVisitors(const CardContent& alarm)
{
    delete m_dashboard->findChild<CLFPDAlarmReportWidget*>();
    auto* window = new CLFPDAlarmReportWidget(m_dashboard, alarm, m_screen);
    KeepFacesFree(window);
    connect(window, &CLFPDAlarmReportWidget::CameraClicked, this, &ShownAlarms::CameraClicked);
    window->show();
}

void ShownAlarms::KeepFacesFree(SizedWindow* window) const
{
    if (!m_ui.frame->isVisible()) return;
    const QPoint top(m_ui.frame->mapToGlobal({}).x(), m_dashboard->mapToGlobal({}).y());
    window->KeepFree({top, QSize(m_ui.frame->width(), m_dashboard->height())});
}

} // namespace quorvex

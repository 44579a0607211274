/*
 * Builds the dashboard from the form, the camera tree, the alarm settings, the play windows and
 * the alarms, and joins them by signals. The play windows refer to the tree and the settings, the
 * alarms to the form and the settings, so those are made before. Nothing is laid out until
 * SetScreenGeometry has stored a screen. From then on a new screen or a resize leads to
 * OnThisResized, which sizes the parts, picks fonts and style sheets by screen class and ends in
 * OnSetupSaved, the step that also follows a change of the settings.
 */
#include "Quorvex/QuorvexDlg.h"
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "KestGUIToolkit/File.h"
#include "KestGUIToolkit/Windows.h"
#include "Livecast/Livecast.h"
#include "Panelstore/Panelstore.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/CameraTree/QuorixCameraTreeWidget.h"
#include "Quorvex/PreviewWindows.h"
#include "Quorvex/Setup/AlarmSettings.h"
#include "Quorvex/Setup/QuorixSetupWid.h"
#include "Quorvex/ShowCard/DetailWindow.h"
#include "Quorvex/ShownAlarms.h"
#include "ui_QuorvexDlg.h"
#include <QApplication>
#include <QDialog>
#include <QScopedValueRollback>

namespace quorvex {

// Runs for each dashboard made, but the static pointer keeps one local data object for the whole
// process: Livecast gets it as a bare pointer, which does not keep the object alive.
static void StartHostServices()
{
    static const auto localData = std::make_shared<hubstore::CLocalDataManagerDelegate>(); // Livecast keeps the pointer
    KestPlayWindow::InitPlayWindowHost(std::make_shared<hubrix::CGroupManagerDeletage>(), localData);
    Livecast::InitLivecast(nullptr, localData.get());
    KestGUIToolkit::CObjectSingleton<Panelstore::CPermissionManager>::CreateInstance();
}

CQuorvexDlg::CQuorvexDlg(QWidget* parent) : QWidget(parent), m_ui(std::make_unique<Ui_QuorvexDlg>())
{
    m_ui->setupUi(this);
    m_cameraTree = new CQuorixCameraTreeWidget(nullptr);
    m_settings = new AlarmSettings(*m_cameraTree->GetCameraModel(), this);
    const std::vector<QWidget*> holders{
        m_ui->widgetPreview1, m_ui->widgetPreview2, m_ui->widgetPreview3, m_ui->widgetPreview4};
    StartHostServices();
    m_previews = std::make_unique<PreviewWindows>(holders, *m_cameraTree, *m_settings, this);
    m_alarms = std::make_unique<ShownAlarms>(*m_ui, *m_settings, this);
    m_cameraTree->setParent(this); // now: Tab leads to it from the others
    ConnectParts();

    m_ui->btnSetup->setToolTip(tr("Configure"));
    m_ui->btnMin->setToolTip(tr("Minimize"));
    m_ui->m_pDlgBtnClose->setToolTip(tr("Close"));
    for (QPushButton* button : {m_ui->btnSetup, m_ui->btnMin, m_ui->m_pDlgBtnClose})
        button->hide(); // the host has its own
}

// Stands here because the header just declares the types held by unique_ptr, and they must be
// complete to be deleted. The members go before QWidget deletes its children, so the previews do
// not outlive the tree they refer to.
CQuorvexDlg::~CQuorvexDlg() = default;

void CQuorvexDlg::ConnectParts()
{
    using Tree = CQuorixCameraTreeWidget;
    connect(m_cameraTree, &Tree::SignalBtnShrink, this, &CQuorvexDlg::OnBtnShrinkCamera);
    connect(m_cameraTree, &Tree::SignalCameraDClicked, m_previews.get(), &PreviewWindows::OnCameraDClicked);
    connect(m_cameraTree, &Tree::signalStartLiveView, m_previews.get(), &PreviewWindows::OnGroupDoubleClicked);
    connect(m_cameraTree, &Tree::SignalCameraRemoved, m_previews.get(), &PreviewWindows::OnCameraRemoved);
    connect(m_previews.get(), &PreviewWindows::SignalUpdateLiveViewState, m_cameraTree, &Tree::RefreshCameraPlayState);
    connect(m_previews.get(), &PreviewWindows::signalUpdateGroupSelectState, this,
        &CQuorvexDlg::onUpdateGroupTreeSelectedCamera);
    connect(m_alarms.get(), &ShownAlarms::CameraClicked, m_previews.get(), &PreviewWindows::ShowMoment);
    connect(m_settings, &AlarmSettings::Changed, this, &CQuorvexDlg::OnSetupSaved);
    connect(m_ui->btnSetup, &QPushButton::clicked, this, &CQuorvexDlg::OnBtnSetUp);
    connect(m_ui->btnMin, &QPushButton::clicked, this, &CQuorvexDlg::OnBtnMinWnd);
    connect(m_ui->m_pDlgBtnClose, &QPushButton::clicked, this, &CQuorvexDlg::OnBtnCloseWnd);
    connect(this, &CQuorvexDlg::SignalResizeEvent, this, &CQuorvexDlg::OnThisResized);
}

void CQuorvexDlg::SetScreenGeometry(const QRect& available, const QRect& screen)
{
    m_availableScreen = available;
    // The new screen is stored before the size is set, because a resize event from setFixedSize
    // lays out from it. A screen of the same size at another place sends no such event, hence the
    // call at the end.
    const bool changed = screen != m_screen;
    m_screen = screen;
    setFixedSize(screen.size());
    if (changed) OnThisResized();
}

void CQuorvexDlg::OnThisResized()
{
    // Ignores a resize event that the steps below cause, and one that comes before a screen is
    // known. QScopedValueRollback resets the flag on every way out.
    if (m_layingOut || m_screen.isNull()) return;
    const QScopedValueRollback<bool> guard(m_layingOut, true);
    const int width = m_screen.width(), height = m_screen.height();
    // The class follows the available width, the fractions below the whole screen. It is set first
    // because ApplyScreenClass picks fonts and margins by it.
    SetScreenClass(m_availableScreen.width());

    m_cameraTree->resize(int(0.19895834 * width), int(0.9425926 * height));
    MoveCameraTree();
    m_cameraTree->show();
    for (QWidget* head : {m_ui->widLiveViewTitle, m_ui->m_pWidgetFace, m_ui->m_pWidgetHigh}) // side by side
        head->setFixedHeight(int(0.039 * height));
    for (QWidget* button : {m_ui->btnSetup, m_ui->btnMin, m_ui->m_pDlgBtnClose})
        button->setFixedSize(int(0.022222223 * height), int(0.022222223 * height));
    QMargins content = m_ui->verticalLayout_3->contentsMargins();
    content.setBottom(qMax(52, int(0.048148148 * height))); // room for the tip of a rare visitor
    m_ui->verticalLayout_3->setContentsMargins(content);

    m_alarms->FitTo(m_screen.size());
    ApplyScreenClass();
    OnSetupSaved();
    // WA_Moved also finds hidden dialogs that were placed before. Just the corner of the returned
    // rectangle is used, so a dialog keeps its size.
    for (QDialog* open : findChildren<QDialog*>()) // one that has stepped aside comes back where it was
        if (open->isVisible() || open->testAttribute(Qt::WA_Moved))
            open->move(KestGUIToolkit::GetAvailableGeometry(open->geometry(), this).topLeft());
}

void CQuorvexDlg::ApplyScreenClass()
{
    if (m_setup) m_setup->ApplyScreenSize();
    m_cameraTree->ApplyScreenObjectNames();

    struct Titles {
        int fontPixels;
        QMargins rows;
    };
    static const Titles titles[] = {
        {10, {10, 2, 0, 2}},
        {12, {10, 8, 0, 4}},
        {13, {}}, // the margins of the form
        {14, {}},
        {16, {}},
    };
    const Titles& t = titles[ScreenClass()];
    QFont font = m_ui->labelCar->font();
    font.setFamily(QStringLiteral("微软雅黑"));
    font.setBold(true);
    font.setPixelSize(t.fontPixels);
    for (QWidget* title : std::initializer_list<QWidget*>{m_ui->labelCar, m_ui->labelHumanBodyConst,
             m_ui->labelRealTime, m_ui->LabelLiveView, m_ui->btnF, m_ui->btnH})
        title->setFont(font);
    if (!t.rows.isNull())
        for (QLayout* row : {m_ui->horizontalLayout_4, m_ui->horizontalLayout_7, m_ui->horizontalLayout_5})
            row->setContentsMargins(t.rows);

    const QString sizes = ScreenSizes();
    // The property remembers which sizes the style sheet was made for. Setting a sheet restyles
    // the widgets below, so a layout with the same sizes stops here.
    if (property("screen") == sizes) return;
    setProperty("screen", sizes);
    // Cards slide over an opaque ground, below thin bars, whatever else the host's sheets, which follow, are about.
    const QString own = QStringLiteral(R"(
        quorvex--CResizeWidget { background-color: palette(window); }
        QFrame#frameContent QScrollBar { border: none; background-color: transparent; }
        QFrame#frameContent QScrollBar:vertical { width: %1px; }
        QFrame#frameContent QScrollBar:horizontal { height: %1px; }
        QFrame#frameContent QScrollBar::add-page, QFrame#frameContent QScrollBar::sub-page,
        QFrame#frameContent QScrollBar::add-line, QFrame#frameContent QScrollBar::sub-line {
            border: none; width: 0px; height: 0px; }
        QFrame#frameContent QScrollBar::handle {
            background-color: #32353C; border: none; border-radius: %2px; min-height: 15px; })")
                            .arg(4 * SizeFactor())
                            .arg(2 * SizeFactor());
    // Between rules of equal weight the later one wins, so the files can override the rules above.
    // With a size factor of 1 the bars are 4 pixels wide and their corners have a radius of 2.
    setStyleSheet(own
        + KestGUIToolkit::CFile::ReadAll({"Quorvex.qss", "ShowCard.qss", "Screen" + sizes + ".qss"},
            QStringLiteral(":/Quorvex/Qss/QuorixDetectionAlarm/")));
}

// Runs at the end of each layout as well as on AlarmSettings::Changed, so it has to bear being
// called when no setting has changed.
void CQuorvexDlg::OnSetupSaved()
{
    m_previews->ApplySettings();
    m_alarms->ApplySettings();
    // QWidget::focusWidget remembers the dashboard's own focus child even while another window has
    // the keyboard. isVisibleTo asks whether that child would show if the dashboard did, so a
    // hidden dashboard is no reason to move the focus.
    const QWidget* focus = focusWidget(); // it may have gone while the settings had the keys
    if (focus && !focus->isVisibleTo(this)) m_previews->FocusSelected();
}

void CQuorvexDlg::MoveCameraTree()
{
    const int strip = SizeFactor() == 1 ? 26 : 44; // of the collapsed tree that stays on the screen
    m_cameraTree->move(m_treeCollapsed ? strip - m_cameraTree->width() : 1, height() - m_cameraTree->height() - 1);
}

void CQuorvexDlg::OnBtnShrinkCamera()
{
    m_treeCollapsed = !m_treeCollapsed;
    MoveCameraTree();
    m_cameraTree->SetOpen(!m_treeCollapsed);
    const QWidget* focus = focusWidget(); // it may have left the screen with the cameras
    if (m_treeCollapsed && focus && focus->focusPolicy() == Qt::NoFocus) m_previews->FocusSelected();
}

void CQuorvexDlg::onUpdateGroupTreeSelectedCamera(std::string idCamera)
{
    // With no focus widget at all isAncestorOf gives false, and the tree follows the selection.
    const bool isInHand = m_cameraTree->isAncestorOf(QApplication::focusWidget()); // it stays where its user is
    if (!isInHand) m_cameraTree->SelectCamera(idCamera);
}

void CQuorvexDlg::OnBtnSetUp()
{
    // Deleting null does nothing, and the QPointer turns null by itself when WA_DeleteOnClose
    // deletes the window.
    delete m_setup; // with whatever was not saved
    m_setup = new CQuorixSetupWid(this, *m_settings);
    m_setup->setAttribute(Qt::WA_DeleteOnClose);
    m_setup->ApplyScreenSize();
    m_setup->show();
}

// Listening stops before the cards are cleared, or an alarm in between could leave a new card
// behind.
void CQuorvexDlg::OnBtnCloseWnd()
{
    delete m_setup;
    m_alarms->StopAlarmListening();
    m_alarms->ClearAllCards();
    m_previews->StopAllPreviews();
    close();
}

void CQuorvexDlg::OnBtnMinWnd() { showMinimized(); }

bool CQuorvexDlg::focusNextPrevChild(bool next)
{
    const QWidget* focus = QApplication::focusWidget();
    const bool hasGone = isVisible() && isAncestorOf(focus) && !focus->isVisible();
    // True tells Qt that the key is used up. isAncestorOf is false for null, so focus is not
    // followed above when no widget has it.
    if (hasGone) m_previews->FocusSelected(); // not whoever comes next
    return hasGone || QWidget::focusNextPrevChild(next);
}

void CQuorvexDlg::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    emit SignalResizeEvent();
}

} // namespace quorvex

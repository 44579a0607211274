// The sizes of the dashboard, as fractions of its screen, and what the settings show of it.
#include "KestGUIToolkit/File.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/CameraTree/QuorixCameraTreeWidget.h"
#include "Quorvex/PersonFrequency/LFPDAlarmReportTip.h"
#include "Quorvex/Public/QuorixTitle.h"
#include "Quorvex/QuorvexDlg.h"
#include "Quorvex/QuorvexListener.h"
#include "Quorvex/Setup/AlarmSettings.h"
#include "Quorvex/Setup/QuorixSetupWid.h"
#include "Quorvex/Setup/SettingsColumns.h"
#include "ui/LiveView/StreamPlayWindowWithTask.h"
#include "ui_QuorvexDlg.h"
#include <QScopedValueRollback>
#include <tuple>

namespace quorvex {

// The call at the end serves what sends no resize event at once: a screen of the same size
// elsewhere, or a dashboard that is still hidden.
void CQuorvexDlg::SetScreenGeometry(const QRect& available, const QRect& screen)
{
    m_availableScreen = available;
    const bool changed = screen != m_screen;
    m_screen = screen;
    setGeometry(screen);
    if (changed) OnThisResized();
}

void CQuorvexDlg::OnThisResized()
{
    if (m_layingOut || m_screen.isNull()) return;
    const QScopedValueRollback<bool> guard(m_layingOut, true);
    const int width = m_screen.width(), height = m_screen.height();
    SetScreenClass(m_availableScreen.width());

    m_cameraTree->resize(int(0.19895834 * width), int(0.9425926 * height));
    MoveCameraTree();
    m_cameraTree->show();
    m_strips.SetScreen(m_screen.size());
    for (QWidget* head : {m_ui->widLiveViewTitle, m_ui->m_pWidgetFace, m_ui->m_pWidgetHigh}) // side by side
        head->setFixedHeight(int(0.039 * height));
    // int cuts off the rest: a height of 1080 gives strips of 172, a width of 1920 columns of 384,
    // and both together a title of 737 by 64 at (600, 49).
    for (const Strip row : {Strip::Humans, Strip::Snapshots, Strip::Vehicles})
        m_strips[row].area->setFixedHeight(int(0.15925926 * height));
    for (const Strip column : {Strip::Faces, Strip::Frequent}) m_strips[column].area->setFixedWidth(int(0.2 * width));
    m_title->setFixedSize(int(0.38385418 * width), int(0.05925926 * height));
    m_title->move(int(0.3125 * width), int(0.046296295 * height));
    for (QWidget* button : {m_ui->btnSetup, m_ui->btnMin, m_ui->m_pDlgBtnClose})
        button->setFixedSize(int(0.022222223 * height), int(0.022222223 * height));
    // At a height of 1080 the product stays just below 12 and is cut to 11; with the one added the
    // gap is 12.
    const int gap = int(0.011111111 * height) + 1; // or a few pixels of a fifth card are seen on the smallest screens
    for (const CardStrip& strip : m_strips) strip.cards->setSpacing(gap);
    QMargins content = m_ui->verticalLayout_3->contentsMargins();
    content.setBottom(qMax(52, int(0.048148148 * height))); // room for the tip of a rare visitor
    m_ui->verticalLayout_3->setContentsMargins(content);

    ApplyScreenClass();
    OnSetupSaved();
    // Comes last, because the place of the tip depends on where the content ends.
    if (m_rareVisitorTip) PlaceRareVisitorTip();
}

void CQuorvexDlg::PlaceRareVisitorTip() // below the content; not at its right, where the host shows its messages
{
    // At least as wide as its size hint asks and at least 40 pixels high; a height of 2160 makes
    // it 80.
    m_rareVisitorTip->setFixedSize(
        qMax(int(0.19479166 * width()), m_rareVisitorTip->sizeHint().width()), qMax(40, height() / 27));
    // The tip is centred between the end of the content and the lower edge: with the content
    // ending at 1027, a height of 1080 and a tip of 40, its top is (1027 + 1080 - 40) / 2 = 1033.
    const int top = m_ui->widgetContent->mapTo(this, m_ui->widgetContent->rect().bottomLeft()).y();
    m_rareVisitorTip->move(
        (width() - m_rareVisitorTip->width()) / 2, (top + height() - m_rareVisitorTip->height()) / 2);
}

void CQuorvexDlg::ApplyScreenClass()
{
    m_title->InitTitle();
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
    // ScreenClass() is the index into the five rows above, so it has to stay within 0 to 4, and a
    // new class needs a row of its own.
    const Titles& t = titles[ScreenClass()];
    QFont font = m_ui->labelCar->font();
    font.setFamily(QStringLiteral("微软雅黑"));
    font.setBold(true);
    font.setPixelSize(t.fontPixels);
    for (QWidget* title : std::initializer_list<QWidget*>{m_ui->labelCar, m_ui->labelHumanBodyConst,
             m_ui->labelRealTime, m_ui->LabelLiveView, m_ui->btnF, m_ui->btnH})
        title->setFont(font);
    // Margins that are all zero count as null, so classes 2 to 4 do not touch the rows.
    if (!t.rows.isNull())
        for (QLayout* row : {m_ui->horizontalLayout_4, m_ui->horizontalLayout_7, m_ui->horizontalLayout_5})
            row->setContentsMargins(t.rows);

    // A size factor of 1 gives a frame of 1 pixel, a factor of 2 one of 3.
    const int frame = 2 * SizeFactor() - 1; // beside the picture; the play window leaves the last pixel
    for (const QWidget* holder : PreviewHolders()) holder->layout()->setContentsMargins(frame, frame, frame, frame);

    const QString sizes = ScreenSizes();
    // The steps above are repeated on each layout; the style sheet, which restyles the whole
    // dashboard, is set when the sizes differ from those kept in the property.
    if (property("screen") == sizes) return;
    setProperty("screen", sizes);
    setStyleSheet(KestGUIToolkit::CFile::ReadAll({"Quorvex.qss", "ShowCard.qss", "Screen" + sizes + ".qss"},
        QStringLiteral(":/Quorvex/Qss/QuorixDetectionAlarm/")));
}

void CQuorvexDlg::OnSetupSaved()
{
    ShowCounters();
    ShowPreviewWindows();
    ApplyListenerFlags();
    ShowFaceColumn();
    ShowBottomRows();
    if (m_rareVisitorTip && !m_settings->Current().ShowLowFrequency) m_rareVisitorTip->hide();
    // Follows the calls that show rows and clear strips, so that the placeholders are updated from
    // the final state.
    OnBottomContentResized();
    const QWidget* focus = focusWidget(); // it may have gone while the settings had the keys
    if (focus && !focus->isVisibleTo(this)) FocusSelected();
}

static bool ShowsFaces(const AttributeConfigInfo& settings)
{
    return IsAnySwitchOn(settings, [](const SettingsColumn& column) { return column.needsFaceColumn; });
}

void CQuorvexDlg::ShowCounters()
{
    const AttributeConfigInfo& c = m_settings->Current();
    m_title->ShowCounters(ShowsFaces(c) || c.ShowFrequency || c.ShowSnap, c.ShowHuman, c.ShowCar);
}

// The selected place counts as shown in each mode. With place 3 selected, mode 0 shows it alone,
// mode 1 shows places 2 and 3, as both give 1 when halved, and from mode 2 on all are shown.
bool CQuorvexDlg::IsPlaceShown(int place) const
{
    const int mode = m_settings->Current().PreviewMode, selected = GetSelectedPlace();
    return mode >= 2 || (mode == 1 ? place / 2 == selected / 2 : place == selected); // two: those of one row
}

void CQuorvexDlg::ShowPreviewWindows()
{
    QVector<CStreamPlayWindowWithTask*> left;
    for (int place = 0; place < m_playWindows.size(); ++place) {
        CStreamPlayWindowWithTask* window = m_playWindows[place];
        QWidget* frame = window->parentWidget()->parentWidget();
        const bool isShown = IsPlaceShown(place);
        // isHidden tells of the frame itself, so the comparison does not depend on the dashboard
        // being on the screen.
        if (frame->isHidden() != isShown) continue; // nothing changes
        frame->setVisible(isShown);                 // a talk ends when it is hidden
        // An occupied window keeps what it is doing; just its frame has been shown or hidden.
        if (window->IsOccupied()) continue;
        const std::string camera = window->GetWantedCamera();
        if (!isShown) left += window;
        else if (!camera.empty() && !window->GetPreviewCamera()) ShowCamera(window, camera);
    }
    // The windows just hidden leave their previews after the others have started theirs. Await
    // hands on the wanted camera, which this method looks for when the place is shown again.
    for (CStreamPlayWindowWithTask* window : left) window->LeavePreview();
    for (CStreamPlayWindowWithTask* window : left) window->Await(window->GetWantedCamera());
}

void CQuorvexDlg::ApplyListenerFlags()
{
    const auto isShown = [this](AlarmGroup group) {
        // alarms is a set of bits: a flag is on as long as one switched-on column shares a bit
        // with the group, and goes off with the last of them.
        return IsAnySwitchOn(
            m_settings->Current(), [=](const SettingsColumn& column) { return column.alarms & group; });
    };
    m_listener->SetShowFaceContrast(isShown(FaceContrastAlarms));
    m_listener->SetShowFaceCapture(isShown(FaceCaptureAlarms));
    m_listener->SetShowTargets(isShown(TargetAlarms));
    m_listener->SetShowFaceList(isShown(FaceListAlarms));
    m_listener->SetShowHFPD(isShown(HFPDAlarms));
    m_listener->SetShowLFPD(isShown(LFPDAlarms));
}

// With both pages in use their buttons switch between them. With one, its button stays as a plain title.
void CQuorvexDlg::ShowFaceColumn()
{
    const AttributeConfigInfo& c = m_settings->Current();
    const bool faces = ShowsFaces(c), frequent = c.ShowFrequency, both = faces && frequent;

    m_ui->frame->setVisible(faces || frequent);
    m_strips[Strip::Faces].area->setVisible(faces);
    m_strips[Strip::Frequent].area->setVisible(frequent);
    // Emptied when hidden, or old cards would come back with the column.
    if (!faces) m_strips[Strip::Faces].Clear();
    if (!frequent) m_strips[Strip::Frequent].Clear();
    m_ui->btnF->setVisible(faces || frequent);
    m_ui->btnH->setVisible(both);
    m_ui->btnF->setEnabled(both);
    m_ui->btnH->setEnabled(both);
    m_ui->btnF->setText(faces || !frequent ? tr("FaceRecognition") : tr("Highfrequency"));

    // With both in use the page last shown stays. Otherwise the page is forced and m_facePageShown
    // with it, so when faces join a column that had frequent visitors alone, it still opens on the
    // visitors.
    ShowFacePage(both ? m_facePageShown : faces || !frequent);
    // For frequent visitors alone ShowFacePage has checked btnH, which is hidden, so the visible
    // btnF is checked after it.
    if (!both) m_ui->btnF->setChecked(true);
    if (faces || frequent)
        for (int i = 0; i < 3; ++i) m_ui->horizontalLayout->setStretch(i, i < 2 ? 120 : 76);
}

void CQuorvexDlg::ShowFacePage(bool faces)
{
    m_facePageShown = faces;
    m_ui->m_pFaceStackedWidget->setCurrentIndex(faces ? 0 : 1);
    (faces ? m_ui->btnF : m_ui->btnH)->setChecked(true);
}

void CQuorvexDlg::OnClickedBtnF() { ShowFacePage(true); }
void CQuorvexDlg::OnClickedBtnH() { ShowFacePage(false); }

void CQuorvexDlg::ShowBottomRows() // there is room for two
{
    const AttributeConfigInfo& c = m_settings->Current();
    // With all three switched on, humans and vehicles take the two places and the snapshots give
    // way. A hidden row loses its cards.
    const std::tuple<bool, QWidget*, Strip> rows[] = {
        {c.ShowHuman, m_ui->widgetHuman, Strip::Humans},
        {c.ShowCar, m_ui->widgetVehicle, Strip::Vehicles},
        {c.ShowSnap && !(c.ShowHuman && c.ShowCar), m_ui->widgetRealSnap, Strip::Snapshots},
    };
    for (const auto& [shown, row, strip] : rows) {
        row->setVisible(shown);
        if (!shown) m_strips[strip].Clear();
    }
}

void CQuorvexDlg::OnBottomContentResized()
{
    const int height = m_screen.height();
    for (QWidget* row : {m_ui->widgetHuman, m_ui->widgetRealSnap, m_ui->widgetVehicle})
        row->setFixedHeight(int(0.19629629 * height));
    for (const CardStrip& strip : m_strips) strip.UpdatePlaceholder();
}

void CQuorvexDlg::MoveCameraTree()
{
    // On 3840 by 2160 with a factor other than 1 the tree is 764 by 2036: collapsed it sits at x =
    // 44 - 764 = -720, open at 1, and y is 123 in both cases.
    const int strip = SizeFactor() == 1 ? 26 : 44; // of the collapsed tree that stays on the screen
    m_cameraTree->move(m_treeCollapsed ? strip - m_cameraTree->width() : 1, height() - m_cameraTree->height() - 1);
}

void CQuorvexDlg::OnBtnShrinkCamera()
{
    m_treeCollapsed = !m_treeCollapsed;
    MoveCameraTree();
    m_cameraTree->SetOpen(!m_treeCollapsed);
    const QWidget* focus = focusWidget(); // which may have left the screen with the cameras
    // A policy of NoFocus after SetOpen means that neither Tab nor a click would bring the keys
    // back to that widget, so the current play window takes them.
    if (m_treeCollapsed && focus && focus->focusPolicy() == Qt::NoFocus) m_currentWindow->setFocus();
}

} // namespace quorvex

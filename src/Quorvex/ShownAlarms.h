// The alarms on the dashboard. It owns the listener that takes them from the host, their cards in strips, the counts at
// the top, the tip for a rare visitor, and the windows that a click on these opens. It leaves to others which cards an
// alarm gives (AlarmCards.h), when they appear (CardStrip.h), and to play the moment that a window offers.
#pragma once
#include "Quorvex/AlarmCards.h"
#include "Quorvex/CardStrips.h"

class Ui_QuorvexDlg;

namespace quorvex {

class AlarmSettings;
class CLFPDAlarmReportTip;
class CQuorixTitle;
class CQuorvexListener;
class SizedWindow;
struct Moment;

class ShownAlarms : public QObject {
    Q_OBJECT

public:
    ShownAlarms(const Ui_QuorvexDlg& ui, const AlarmSettings& settings, QWidget* dashboard);
    ~ShownAlarms() override;

    void StartAlarmListening();
    void StopAlarmListening();
    void FitTo(QSize screen);
    void ApplySettings();
    void ClearAllCards(); // and the windows; the tip waits for its reader

signals:
    void CameraClicked(const quorvex::Moment& moment, bool isPast); // in a window, as DetailWindow tells it

private slots:
    void OnNewAlarmComing(const quorvex::AlarmPointer& alarm);
    void OnBottomContentResized();
    void OnClickedBtnF();
    void OnClickedBtnH();
    void OnLFPDAlarmShow();

private:
    void CreateStrips();
    void ApplyListenerFlags();
    void ShowFaceColumn();
    void ShowFacePage(bool faces);
    void ShowBottomRows();
    void UpdateTitleCounts();
    void ShowRareVisitorTip(const AlarmPointer& alarm);
    void PlaceRareVisitorTip();
    void ShowDetails(CardContent card);
    void ShowRareVisitors(const CardContent& alarm);
    void OpenAgain();                              // the windows that are open, for another screen
    void KeepFacesFree(SizedWindow* window) const; // while there is room beside their strip

    const Ui_QuorvexDlg& m_ui;
    const AlarmSettings& m_settings;
    QWidget* const m_dashboard; // the parent of the windows
    QSize m_screen;
    CQuorvexListener* const m_listener;
    CQuorixTitle* const m_title;
    CardStrips m_strips;
    TargetCounts m_counts;
    bool m_facePageShown = true; // else the page of frequent visitors
    CLFPDAlarmReportTip* const m_rareVisitorTip;
    AlarmPointer m_rareVisitorAlarm; // the alarm in the tip
};

} // namespace quorvex

// The dashboard, as large as its screen: the frame around play windows, alarms, camera tree and settings. It makes them
// known to each other and gives each its place. What they do is told by their own headers.
#pragma once
#include <QPointer>
#include <QWidget>
#include <memory>

class Ui_QuorvexDlg;

namespace quorvex {

class AlarmSettings;
class CQuorixCameraTreeWidget;
class CQuorixSetupWid;
class PreviewWindows;
class ShownAlarms;

class CQuorvexDlg : public QWidget {
    Q_OBJECT

public:
    explicit CQuorvexDlg(QWidget* parent);
    ~CQuorvexDlg() override;

    void SetScreenGeometry(const QRect& available, const QRect& screen);
    PreviewWindows& Previews() const { return *m_previews; }
    ShownAlarms& Alarms() const { return *m_alarms; }

signals:
    void SignalResizeEvent();

public slots:
    void OnBtnSetUp();
    void OnBtnCloseWnd();

protected:
    void resizeEvent(QResizeEvent* event) override;
    bool focusNextPrevChild(bool next) override;

private slots:
    void OnBtnMinWnd();
    void OnBtnShrinkCamera();
    void OnThisResized();
    void OnSetupSaved();
    void onUpdateGroupTreeSelectedCamera(std::string idCamera);

private:
    void ConnectParts();
    void ApplyScreenClass();
    void MoveCameraTree();

    std::unique_ptr<Ui_QuorvexDlg> m_ui;
    QRect m_availableScreen, m_screen; // every fraction of the screen refers to the second
    bool m_layingOut = false;
    bool m_treeCollapsed = true;

    CQuorixCameraTreeWidget* m_cameraTree;
    AlarmSettings* m_settings;
    QPointer<CQuorixSetupWid> m_setup; // while it is open
    std::unique_ptr<PreviewWindows> m_previews;
    std::unique_ptr<ShownAlarms> m_alarms;
};

} // namespace quorvex

#pragma once
#include "Featurix/RecordAbility.h"
#include "KestGUIToolkit/WidgetMenu.h"
#include <QVector>
#include <memory>

class QIntValidator;
class Ui_CConvertPlaybackMenuWidgetUi;

namespace KestPlayWindow {

class CConvertPlaybackMenuWidget : public KestGUIToolkit::CWidgetMenu { // asks how records are to be transcoded
    Q_OBJECT

public:
    using Resolutions = QVector<Featurix::VideoResolutionEntryOfPlayConvert>;
    explicit CConvertPlaybackMenuWidget(QWidget* parent);
    ~CConvertPlaybackMenuWidget() override;
    void SetConvertResolutions(const Resolutions& resolutions); // the camera's; none: all that there are

signals:
    void SignalStartConvertPlayback(int iResolution, int iBitRate, int iFrameRate); // codes

private:
    void OnResolutionChanged();
    void OnStartConvertPlayback();
    void UpdateButton();

    const std::unique_ptr<Ui_CConvertPlaybackMenuWidgetUi> m_ui;
    QIntValidator* const m_typedRates;
    Resolutions m_resolutions; // as they are listed
};

} // namespace KestPlayWindow

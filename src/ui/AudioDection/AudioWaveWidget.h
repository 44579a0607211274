#pragma once
#include "PlayWindow/SoundLevels.h"
#include <QWidget>

namespace KestPlayWindow {

class CAudioWaveWidget : public QWidget { // how loud it has been lately
    Q_OBJECT

public:
    using QWidget::QWidget;
    void ClearLevels();

public slots:
    void onDbCallBack(float fValue); // the newest level

private:
    void paintEvent(QPaintEvent*) override;
    void resizeEvent(QResizeEvent*) override { m_levels.SetWidth(width()); }

    SoundLevels m_levels;
};

} // namespace KestPlayWindow

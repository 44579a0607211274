// Where the user tells how a fisheye camera hangs, and chooses the views of its window.
#pragma once
#include "Domeview/Domeview.h"
#include <QFrame>

class QAbstractButton;
class QButtonGroup;

namespace domeview {

struct FisheyeStateInfo {
    int window = -1; // window and camera are the caller's, and carried unchanged
    std::string cameraID;
    int mountType = 0, displayMode = 0;
    QVector<FisheyeCruiseInfo> views; // where each view looks; empty: as the mode begins
};

class FishEyeModeFrame : public QFrame {
    Q_OBJECT

public:
    FishEyeModeFrame(const QString& layoutFile, Domeview* window, const QVector<QWidget*>&, QWidget* parent);
    void getFisheyeState(FisheyeStateInfo& state) const;
    void setFisheyeState(const FisheyeStateInfo& state); // an unknown mode becomes the first one

signals:
    void signalMountChanged(MountType::Type type);
    void signalExpandModeTriggered(); // the window has other views

public slots:
    void onNormal();
    void onMaximized(QWidget* window);

private:
    static QString Describe(const DisplayMode& mode);
    QAbstractButton* AddButton(QButtonGroup* group, int number, const QPixmap& picture, QSize size);

    Domeview* const m_window;
    std::vector<DisplayMode> m_modes; // in the layout file's order
    QButtonGroup *m_mountButtons, *m_modeButtons;
};

} // namespace domeview

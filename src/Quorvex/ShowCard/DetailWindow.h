// Base of the windows that tell all of an alarm, opened by a click on its card. They differ by their forms and by what
// they show of it.
#pragma once
#include "Quorvex/Public/SizedWindow.h"
#include "Quorvex/ShowCard/CardContent.h"
#include "Quorvex/ShowCard/SceneWindow.h"
#include <QPointer>
#include <map>

class QHBoxLayout;
class QLabel;
class QTreeView;

namespace quorvex {

class CAddFaceWnd;
class CPictureWidget;
class CQuorixPropItem;

struct Moment {           // of a camera
    std::string cameraID; // empty: its device and channel tell which one it is
    QDateTime time;       // by the recorder's clock; invalid when it isn't known
    std::string deviceID = {};
    int channel = 0;
};

class DetailWindow : public SizedWindow {
    Q_OBJECT

public:
    void Open(const CardContent& content, QSize screen); // once
    const CardContent& GetContent() const { return m_content; }

signals:
    void CameraClicked(const quorvex::Moment& moment, bool isPast); // it is to be played; else the camera is to be seen

protected:
    using SizedWindow::SizedWindow;

    struct Parts { // of a form that is set up
        QPushButton* close;
        QLayout* room; // of all that stands in the frame
        QLabel *camera, *time;
    };
    void SetParts(const Parts& parts);
    virtual void ShowContent() = 0;       // the window has its size
    void SetMoment(const Moment& moment); // the moment that the window tells of; at first it is the alarm's

    // A click on the picture, or Enter, opens its scene, if there is one, as large as it gets.
    void OpenByClick(CPictureWidget* picture, const protocol::AlarmPictureInfo& scene, const char* title);
    void OpenByClick(CPictureWidget* picture, const Scene& scene, const char* title);
    // The second picture is hidden when it could only show the same.
    void ShowSceneAndFace(CPictureWidget* scene, CPictureWidget* closeUp, const protocol::IntelAlarmFaceInfo& face);

    // Gives pictures that lie beside each other one height, so that they fill the window's width, and the window the
    // height that it needs then.
    void FitToPictures(const std::vector<CPictureWidget*>& row);

    void ShowAttributes() const; // of a face, a person or a rider
    void ShowAttributes(const protocol::IntelAlarmFaceInfo& face) const;
    QList<CQuorixPropItem*> SizeAttributes() const;         // returns those for which the form has room
    void SetElectricalInfo(QWidget* tab, QTreeView* table); // phones near the target, in some editions of the host
    void AddEnrolButton();                                  // hands the face on to a library
    void Enrol(const QByteArray& picture);                  // the user may do it; this may be gone afterwards
    void mousePressEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;

private slots:
    void OnAddFDLibClicked();

private:
    bool OpenScene(const QWidget* picture);                           // if it has one
    QPushButton* AddButton(const char* name, const QString& toolTip); // beside the time
    enum Seen { Live, Past };
    QPushButton* AddCameraButton(int icon, const QString& toolTip, Seen seen);

    CardContent m_content;
    Moment m_moment;
    Parts m_parts{};
    QPushButton *m_live = nullptr, *m_past = nullptr;
    QHBoxLayout* m_buttons = nullptr;                                 // from the first one on
    CAddFaceWnd* m_enrolment = nullptr;                               // from its first use on
    std::map<const QWidget*, std::pair<Scene, const char*>> m_scenes; // with their titles, by what opens them
    QPointer<SceneWindow> m_scene;                                    // the open one
};

} // namespace quorvex

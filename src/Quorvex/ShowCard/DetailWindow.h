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

class DetailWindow : public SizedWindow {
    Q_OBJECT

public:
    void Open(const CardContent& content, QSize screen); // once
    const CardContent& GetContent() const { return m_content; }

signals:
    void CameraClicked(bool isPast); // of the alarm: it is to be seen live, or the moment is to be played

protected:
    using SizedWindow::SizedWindow;

    struct Parts { // of a form that is set up
        QPushButton* close;
        QLayout* room; // of all that stands in the frame
        QLabel *camera, *time;
        bool isOfAlarm = true; // both; else of whatever the user chooses
    };
    void SetParts(const Parts& parts);
    virtual void ShowContent() = 0; // the window has its size

    // A click on the picture opens its scene, if there is one, as large as it gets.
    void OpenByClick(CPictureWidget* picture, const protocol::AlarmPictureInfo& scene, const char* title);
    void OpenByClick(CPictureWidget* picture, const Scene& scene, const char* title);
    // The second picture is hidden when it could only show the same.
    void ShowSceneAndFace(CPictureWidget* scene, CPictureWidget* closeUp, const protocol::IntelAlarmFaceInfo& face);

    static bool TellsOfPhones(); // in this edition of the host
    void ShowAttributes() const; // of a face, a person or a rider
    void ShowAttributes(const protocol::IntelAlarmFaceInfo& face) const;
    QList<CQuorixPropItem*> SizeAttributes() const; // that the form has room for
    void ShowPhones(QTreeView* table);              // that were caught near the target
    void AddEnrolButton();                          // hands the face on to a library
    QString Enrol(const QByteArray& picture); // returns the library that has it now; empty: none, or this has gone
    void mousePressEvent(QMouseEvent* event) override;

private slots:
    void OnAddFDLibClicked();

private:
    void ShowLibrary();                                               // that has the face
    QPushButton* AddButton(const char* name, const QString& toolTip); // beside the camera's name
    void AddCameraButton(int icon, const QString& toolTip, bool isPast);

    CardContent m_content;
    Parts m_parts{};
    QHBoxLayout* m_buttons = nullptr;                                 // from the first one on
    CAddFaceWnd* m_enrolment = nullptr;                               // from its first use on
    std::map<const QWidget*, std::pair<Scene, const char*>> m_scenes; // with their titles, by what opens them
    QPointer<SceneWindow> m_scene;                                    // that is open
};

} // namespace quorvex

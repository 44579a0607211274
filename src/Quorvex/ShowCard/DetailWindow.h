// Base of the windows that tell all of an alarm, opened by a click on its card. They differ by their forms and by what
// they show of it.
#pragma once
#include "Quorvex/Public/SizedWindow.h"
#include "Quorvex/ShowCard/CardContent.h"

class QLabel;
class QTreeView;

namespace quorvex {

class CAddFaceWnd;
class CQuorixPropItem;

class DetailWindow : public SizedWindow {
    Q_OBJECT

public:
    void Open(const CardContent& content, QSize screen); // once
    const CardContent& GetContent() const { return m_content; }

protected:
    using SizedWindow::SizedWindow;

    struct Parts { // of a form that is set up
        QPushButton* close;
        QLayout* room; // of all that stands in the frame
        QLabel *camera, *time;
    };
    void SetParts(const Parts& parts);
    virtual void ShowContent() = 0; // the window has its size

    static bool TellsOfPhones(); // in this edition of the host
    void ShowAttributes() const; // of a face, a person or a rider
    void ShowAttributes(const protocol::IntelAlarmFaceInfo& face) const;
    QList<CQuorixPropItem*> SizeAttributes() const; // that the form has room for
    void ShowPhones(QTreeView* table);              // that were caught near the target
    void AddEnrolButton(double x, double y);        // hands the face on to a library; shares of the window
    void Enrol(const QByteArray& picture);

private slots:
    void OnAddFDLibClicked();

private:
    CardContent m_content;
    Parts m_parts{};
    CAddFaceWnd* m_enrolment = nullptr; // from its first use on
};

} // namespace quorvex

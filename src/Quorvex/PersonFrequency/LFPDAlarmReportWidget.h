// The report of an alarm for a rare visitor: all persons whom the device has seen as seldom, page by page. A click on
// one opens that person's captures. At first the one who has raised the alarm is chosen.
#pragma once
#include "PlayWindow/InBackground.h"
#include "Quorvex/PersonFrequency/PersonSearch.h"
#include "Quorvex/Pictures/DevicePictures.h"
#include "Quorvex/Public/TargetPageController.h"
#include "Quorvex/ShowCard/DetailWindow.h"
#include <QDeadlineTimer>
#include <QPointer>

class Ui_CLFPDAlarmReportWidget;

namespace quorvex {

class CLFPDAlarmReportWidget : public SizedWindow {
    Q_OBJECT

public:
    CLFPDAlarmReportWidget(QWidget* parent, const CardContent& content, QSize screen);
    ~CLFPDAlarmReportWidget() override;
    const CardContent& GetContent() const { return m_content; }

signals:
    void CameraClicked(const quorvex::Moment& moment, bool isPast); // in the details of a person

private:
    using Result = Featurix::LFPDSearchTaskResult;
    void keyPressEvent(QKeyEvent* event) override;
    int PageStart() const; // the first person's place in the whole list
    void OnChangePage(uint page);
    void RequestPage(); // for the wanted page; again, while the device still searches
    void TakePage(const std::optional<Result>& result);
    void ShowPersons();
    void OnGetDetailClicked(int position);

    std::unique_ptr<Ui_CLFPDAlarmReportWidget> m_ui;
    const CardContent m_content;      // of the windows that tell of a person
    int m_page = 0, m_wantedPage = 0; // none is shown until the first one has come
    KestPlayWindow::AnswerOwner m_search;
    QDeadlineTimer m_end;                      // of the search
    std::vector<HFPDSearchTaskInfo> m_persons; // on the one that is shown
    int m_chosen = -s_pageSize;                // of all, not only of this page; before the first one: nobody
    DevicePictures m_faces;
    QPointer<SizedWindow> m_details; // of one of them
};

} // namespace quorvex

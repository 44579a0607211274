// The report of an alarm for a rare visitor: all persons whom the device has seen as seldom, page by page. A click on
// one opens that person's captures.
#pragma once
#include "Quorvex/PersonFrequency/PersonSearch.h"
#include "Quorvex/Pictures/DevicePictures.h"
#include "Quorvex/Public/SizedWindow.h"
#include "Quorvex/ShowCard/CardContent.h"
#include <QPointer>

class Ui_CLFPDAlarmReportWidget;

namespace quorvex {

class CLFPDAlarmReportWidget : public SizedWindow {
    Q_OBJECT

public:
    using Result = Featurix::LFPDSearchTaskResult;
    // Asks the device under a wait dialog. Nothing: the user knows why, and the parent may have been deleted.
    static std::optional<Result> RequestPage(QWidget* parent, const AlarmPointer& alarm, int page);

    CLFPDAlarmReportWidget(QWidget* parent, const CardContent& content, const Result& firstPage, QSize screen);
    ~CLFPDAlarmReportWidget() override;

private:
    void OnChangePage(uint page);
    void ShowPersons(int page, const Result& result);
    void OnGetDetailClicked(int position);

    std::unique_ptr<Ui_CLFPDAlarmReportWidget> m_ui;
    const CardContent m_content; // of the windows that tell of a person
    int m_page = 1;
    std::vector<HFPDSearchTaskInfo> m_persons; // on it
    DevicePictures m_faces;
    QPointer<SizedWindow> m_details; // of one of them
};

} // namespace quorvex

#include "ui/Playback/PrecisePositionMenuWidget.h"
#include "PlayWindow/ScreenClass.h"
#include "ui_PrecisePositionMenuWidget.h"

namespace KestPlayWindow {

CPrecisePositionMenuWidget::CPrecisePositionMenuWidget(QWidget* parent)
    : CWidgetMenu(parent), m_ui(std::make_unique<Ui_CPrecisePositionMenuWidgetClassUi>())
{
    m_ui->setupUi(GetWidget());
    quorvex::SizeRoom(GetWidget());
    connect(m_ui->m_pCalendarTimeWidget, &KestGUIToolkit::CCalendarTimeWidget::SignalClickedConfirmBtn, this,
        [this] { emit SignalDateChanged(m_ui->m_pCalendarTimeWidget->GetDateTime()); });
}

CPrecisePositionMenuWidget::~CPrecisePositionMenuWidget() = default;

void CPrecisePositionMenuWidget::Offer(const QDateTime& first, const QDateTime& last, const QDateTime& now)
{
    m_ui->m_pCalendarTimeWidget->SetDateTimeRange(first, last);
    m_ui->m_pCalendarTimeWidget->SetDateTime(now);
    // Within one day there is no month. What is hidden tells nobody of its new size, and a menu measures only entries
    // that have changed.
    for (QWidget* part : {m_ui->m_pCalendarTimeWidget->parentWidget(), GetWidget()}) part->updateGeometry();
    actions().first()->setData(first.date() == last.date());
}

} // namespace KestPlayWindow

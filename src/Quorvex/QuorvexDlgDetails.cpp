// A click on a card opens its detail window.
#include "Quorvex/QuorvexDlg.h"
#include "Quorvex/ShowCard/AlarmCard.h"
#include "Quorvex/ShowCard/Face/CmpFailShowDetailWnd.h"
#include "Quorvex/ShowCard/Face/FaceShowDeatilWid.h"
#include "Quorvex/ShowCard/Face/FaceSnapShowDetailWnd.h"
#include "Quorvex/ShowCard/Object/HumanShowDeatilWid.h"
#include "Quorvex/ShowCard/Vehicle/VehicleWithDetailWnd.h"

namespace quorvex {

template <class Window> static DetailWindow* Make(QWidget* parent, const CardContent&) { return new Window(parent); }
static DetailWindow* MakeForCapture(QWidget* parent, const CardContent& content)
{
    if (content.showElectricalInfo) return new CFaceShowDeatilWid(parent);
    return new CFaceSnapShowDetailWnd(parent);
}

struct DetailRow { // for which there is one window at a time
    CardKind kinds[2];
    DetailWindow* (*make)(QWidget* parent, const CardContent& content);
};
static constexpr DetailRow s_rows[] = {
    {{CardKind::Match, CardKind::FaceWithBody}, Make<CFaceShowDeatilWid>},
    {{CardKind::Failed, CardKind::Failed}, Make<CCmpFailShowDetailWnd>},
    {{CardKind::Stranger, CardKind::Stranger}, Make<CCmpFailShowDetailWnd>},
    {{CardKind::FaceCapture, CardKind::FaceCapture}, MakeForCapture},
    {{CardKind::Body, CardKind::SmartBody}, Make<CHumanShowDeatilWid>},
    {{CardKind::Vehicle, CardKind::SmartVehicle}, Make<CVehicleWithDetailWnd>},
};
static const DetailRow* FindRow(CardKind kind)
{
    for (const DetailRow& row : s_rows)
        if (row.kinds[0] == kind || row.kinds[1] == kind) return &row;
    return nullptr;
}

void CQuorvexDlg::OnCardClicked(const AlarmCard* card)
{
    // Not out of the card's own signal: alarms that arrive while a window opens may push the card out.
    QMetaObject::invokeMethod(
        this, [this, content = card->GetContent()] { ShowDetails(content); }, Qt::QueuedConnection);
}

void CQuorvexDlg::ShowDetails(CardContent content)
{
    const DetailRow* row = FindRow(content.kind);
    if (!row) return;
    for (DetailWindow* window : DetailWindows())
        if (FindRow(window->GetContent().kind) == row) delete window;

    // The card tells of the face, the window of the body.
    if (content.kind == CardKind::FaceWithBody) content.withAttributes = HasAttributes(content.targetType);
    row->make(this, content)->Open(content, m_screen.size());
}

QList<DetailWindow*> CQuorvexDlg::DetailWindows() const
{
    return findChildren<DetailWindow*>(QString(), Qt::FindDirectChildrenOnly);
}

} // namespace quorvex

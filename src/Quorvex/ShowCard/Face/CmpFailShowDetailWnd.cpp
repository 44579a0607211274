#include "Quorvex/ShowCard/Face/CmpFailShowDetailWnd.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/ScreenClass.h"
#include "ui_CmpFailShowDetailWnd.h"

namespace quorvex {

CCmpFailShowDetailWnd::CCmpFailShowDetailWnd(QWidget* parent)
    : DetailWindow(parent, 0.471875, 0.60925925), m_ui(std::make_unique<Ui_CmpFailShowDetailWnd>())
{
    m_ui->setupUi(this);
    SetParts({m_ui->m_pPBtClose, m_ui->gridLayout_2, m_ui->m_pCameraLabel, m_ui->m_pTimeLabel});
    NameByScreen(m_ui->m_pPromptlabel, "m_pPromptlabel");
}

CCmpFailShowDetailWnd::~CCmpFailShowDetailWnd() = default;

void CCmpFailShowDetailWnd::ShowContent()
{
    const CardContent& content = GetContent();
    m_ui->m_pTitle->setText(tr(content.kind == CardKind::Stranger ? "StrangerDetail" : "FaceContrastFailedDetail"));
    m_ui->m_pPromptlabel->setFixedWidth(int(0.17727272 * width()));
    m_ui->m_pPromptlabel->setText(
        KestPlayWindow::PlainText(content.alarm->alarmInfo.FaceContrast.IntelAlarmPeopleInfo.Prompt));
    ShowSceneAndFace(m_ui->m_pImageLabel, m_ui->m_pFaceLabel, *content.face);
    ShowAttributes();
    AddEnrolButton();
    FitToPictures({m_ui->m_pImageLabel, m_ui->m_pFaceLabel});
}

} // namespace quorvex

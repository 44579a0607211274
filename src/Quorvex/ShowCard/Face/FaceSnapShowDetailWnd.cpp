#include "Quorvex/ShowCard/Face/FaceSnapShowDetailWnd.h"
#include "ui_CmpFailShowDetailWnd.h"
#include <QCoreApplication>

namespace quorvex {

CFaceSnapShowDetailWnd::CFaceSnapShowDetailWnd(QWidget* parent)
    : DetailWindow(parent, 0.471875, 0.6527778), m_ui(std::make_unique<Ui_CmpFailShowDetailWnd>())
{
    m_ui->setupUi(this);
    m_ui->m_pTitle->setText(QCoreApplication::translate("FaceSnapShowDetailWnd", "FaceSnapDetail"));
    m_ui->m_pPromptlabel->hide();
    SetParts({m_ui->m_pPBtClose, m_ui->gridLayout_2, m_ui->m_pCameraLabel, m_ui->m_pTimeLabel});
}

CFaceSnapShowDetailWnd::~CFaceSnapShowDetailWnd() = default;

void CFaceSnapShowDetailWnd::ShowContent()
{
    ShowSceneAndFace(m_ui->m_pImageLabel, m_ui->m_pFaceLabel, *GetContent().face);
    ShowAttributes();
    AddEnrolButton();
    FitToPictures({m_ui->m_pImageLabel, m_ui->m_pFaceLabel});
}

} // namespace quorvex

/*
 * Shows or hides the parts of a form that is built once; each setter touches only its own parts,
 * so their order doesn't matter.
 */
#include "Quorvex/Public/LayoutPreviewQuorix.h"
#include "ui_LayoutPreviewQuorix.h"

namespace quorvex {

CLayoutPreviewQuorix::CLayoutPreviewQuorix(QWidget* parent)
    : QWidget(parent), m_ui(std::make_unique<Ui_LayoutPreviewQuorix>())
{
    m_ui->setupUi(this);
}

CLayoutPreviewQuorix::~CLayoutPreviewQuorix() = default;

void CLayoutPreviewQuorix::SetPreviewMode(int mode)
{
    // Mode 1 adds one label to the view that is left alone here, mode 2 adds two more.
    m_ui->label_LiveView->setVisible(mode >= 1);
    m_ui->label_LiveView3->setVisible(mode >= 2);
    m_ui->label_LiveView4->setVisible(mode >= 2);
}

void CLayoutPreviewQuorix::ShowHumanArea(bool show) { m_ui->frameH->setVisible(show); }
void CLayoutPreviewQuorix::ShowCarArea(bool show) { m_ui->frameV->setVisible(show); }
void CLayoutPreviewQuorix::ShowSnapArea(bool show) { m_ui->frameFaceSnap->setVisible(show); }

void CLayoutPreviewQuorix::SetRightAreas(bool match, bool noMatch, bool stranger, bool faceAndBody, bool highFrequency,
    bool faceSnap, bool lowFrequency, bool faceMonitor)
{
    QString text;
    // Six of the flags share one line: match and stranger together still name it once. Without any
    // flag the text is empty and the frame goes.
    if (match || noMatch || stranger || faceAndBody || faceSnap || faceMonitor) text += tr("FaceRecognition") + '\n';
    if (highFrequency) text += tr("HighFrequencyDetection") + '\n';
    if (lowFrequency) text += tr("LowFrequencyDetection");
    m_ui->frameF->setVisible(!text.isEmpty());
    m_ui->label_5->setText(text);
}

} // namespace quorvex

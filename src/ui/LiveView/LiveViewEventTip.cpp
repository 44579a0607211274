/*
 * Puts a notice into a label and switches that label between a normal and a small look as the
 * frame is resized.
 */
#include "ui/LiveView/LiveViewEventTip.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/ShowInfo.h"
#include "PlayWindow/VideoSheet.h"
#include "ui_LiveViewEventTip.h"

CLiveViewEventTip::CLiveViewEventTip(QWidget* parent) : QFrame(parent), m_ui(std::make_unique<Ui_LiveViewEventTip>())
{
    setStyleSheet(KestPlayWindow::VideoSheet());
    m_ui->setupUi(this);
    hide();
}

CLiveViewEventTip::~CLiveViewEventTip() = default;

void CLiveViewEventTip::SetTipText(const QString& text)
{
    hide();
    m_ui->m_pLabel_Info->setText(KestPlayWindow::ToLines(KestPlayWindow::PlainText(text)));
    m_ui->m_pLabel_Info->setToolTip(m_ui->m_pLabel_Info->text()); // a small window cuts it
}

void CLiveViewEventTip::resizeEvent(QResizeEvent* event)
{
    const bool isSmall = width() < 260 * quorvex::SizeFactor(); // each sentence still fits its line
    // A style sheet doesn't notice a changed property by itself, hence the Repolish. It is done
    // only when the width crosses the limit, not at each step of a resize.
    if (property("isSmall") != isSmall) {
        setProperty("isSmall", isSmall);
        m_ui->m_pLabel_Info->setMargin(isSmall ? 4 : 10);
        quorvex::Repolish(m_ui->m_pLabel_Info);
    }
    QFrame::resizeEvent(event);
}

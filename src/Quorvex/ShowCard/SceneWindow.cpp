/*
 * Fills a window with one scene under a title, framing the target if its rectangle is known.
 */
#include "Quorvex/ShowCard/SceneWindow.h"
#include "ui_SceneWindow.h"
#include <QCoreApplication>

namespace quorvex {

SceneWindow::SceneWindow(QWidget* parent, const QString& title, const Scene& scene, QSize screen)
    : SizedWindow(parent, 0.77, 0.83)
{
    // May be local: it merely holds pointers, and the widgets that setupUi makes belong to the
    // window.
    Ui_SceneWindow ui;
    ui.setupUi(this);
    ui.m_pTitle->setText(title);
    SetFrame(ui.m_pPBtClose, ui.verticalLayout);
    FitTo(screen);
    ui.m_pPBtClose->setToolTip(QCoreApplication::translate("quorvex::CHumanShowDeatilWid", "Close"));
    ui.m_pImageLabel->CutEdges(); // of a picture that has nearly the window's shape
    ui.m_pImageLabel->ShowPictureByBuffer(
        scene.picture, scene.target, scene.target.IsEmpty() ? PictureView::Whole : PictureView::Framed);
}

} // namespace quorvex

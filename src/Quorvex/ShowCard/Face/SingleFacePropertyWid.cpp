#include "Quorvex/ShowCard/Face/SingleFacePropertyWid.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/ShowCard/ShowPictures.h"
#include "ui_SingleFacePropertyWid.h"

namespace quorvex {

SingleFacePropertyWid::SingleFacePropertyWid(QWidget* parent)
    : AlarmCard(parent), m_ui(std::make_unique<Ui_SingleFacePropertyWid>())
{
    m_ui->setupUi(this);
    unsetCursor();
    NameByScreen(m_ui->m_pCameraLabel, "m_pCameraLabel");
    m_time = AddOverPicture(m_ui->imgFace, "m_pTime");
    m_time->hide();
}

SingleFacePropertyWid::~SingleFacePropertyWid() = default;

void SingleFacePropertyWid::ShowContent()
{
    ShowCameraAndTime(m_ui->m_pCameraLabel, m_time);
    m_time->hide();
    ShowTarget(m_ui->imgFace, FindSnapshotPicture(GetContent()));
}

void SingleFacePropertyWid::enterEvent(QEvent*) { m_time->show(); }
void SingleFacePropertyWid::leaveEvent(QEvent*) { m_time->hide(); }

} // namespace quorvex

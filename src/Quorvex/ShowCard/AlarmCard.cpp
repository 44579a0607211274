#include "Quorvex/ShowCard/AlarmCard.h"
#include "Quorvex/Public/PictureWidget.h"
#include <QDateTime>
#include <QMouseEvent>

namespace quorvex {

AlarmCard::AlarmCard(QWidget* parent) : QWidget(parent) { setCursor(Qt::PointingHandCursor); }

void AlarmCard::Fill(const CardContent& content)
{
    m_content = content;
    ShowContent();
}

void AlarmCard::mousePressEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton) emit SignalClicked();
}

void AlarmCard::ShowCameraAndTime(QLabel* camera, QLabel* time) const
{
    camera->setText(QString::fromStdString(m_content.alarm->cameraName));
    time->setText(QDateTime::fromSecsSinceEpoch(uint32_t(m_content.alarm->alarmTime)).toString("MM/dd HH:mm:ss"));
}

void AlarmCard::ShowTarget(
    CPictureWidget* widget, const protocol::AlarmPictureInfo& closeUp, const protocol::AlarmPictureInfo& scene)
{
    const TargetPicture target = FindTargetPicture(closeUp, scene);
    if (target.picture) widget->ShowPictureByBuffer(*target.picture, target.isScene, false);
}

} // namespace quorvex

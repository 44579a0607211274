#include "Quorvex/ShowCard/AlarmCard.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/Pictures/PictureWidget.h"
#include "Quorvex/Public/OrSlash.h"
#include <QBoxLayout>
#include <QCoreApplication>
#include <QMouseEvent>

namespace quorvex {

AlarmCard::AlarmCard(QWidget* parent) : QWidget(parent) { setCursor(Qt::PointingHandCursor); }

void AlarmCard::Fill(const CardContent& content)
{
    m_content = content;
    if (m_size.isEmpty()) {
        m_size = size();
        Arrange();
        for (auto* picture : findChildren<CPictureWidget*>()) picture->CutEdges();
    }
    for (auto* picture : findChildren<CPictureWidget*>()) picture->Clear();
    ShowContent();
}

void AlarmCard::mousePressEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton) emit SignalClicked();
}

void AlarmCard::ScaleRoom()
{
    const auto scaled = [&](int pixels) { return qRound(pixels * width() / 380.0); };
    for (QLayout* layout : findChildren<QLayout*>()) {
        const QMargins m = layout->contentsMargins();
        layout->setContentsMargins(scaled(m.left()), scaled(m.top()), scaled(m.right()), scaled(m.bottom()));
        layout->setSpacing(scaled(layout->spacing()));
    }
}

void AlarmCard::ShowCameraAndTime(QLabel* camera, QLabel* time) const
{
    camera->setText(OrSlash(m_content.alarm->cameraName));
    time->setText(TimeText(m_content.alarm));
}

void AlarmCard::ShowText(QLabel* line, const std::string& text)
{
    const QString shown = OrSlash(text);
    const bool repolish = (shown == Slash()) != (line->text() == Slash()); // the slash has its own looks
    line->setText(shown);
    if (repolish) Repolish(line);
}

QLabel* AlarmCard::AddOverPicture(CPictureWidget* picture, const QString& name)
{
    auto* label = new QLabel(picture);
    NameByScreen(label, name);
    auto* place = new QVBoxLayout(picture);
    place->setContentsMargins(0, 0, 0, 4);
    place->addWidget(label, 0, Qt::AlignHCenter | Qt::AlignBottom);
    return label;
}

QString AlarmCard::Translate(const char* key) const
{
    return QCoreApplication::translate(metaObject()->className(), key);
}

} // namespace quorvex

// Base of the cards in the strips. They differ by their forms and by what they show of an alarm.
#pragma once
#include "Quorvex/ShowCard/CardContent.h"
#include <QWidget>

class QLabel;

namespace quorvex {

class CPictureWidget;

class AlarmCard : public QWidget {
    Q_OBJECT

public:
    explicit AlarmCard(QWidget* parent);

    void Fill(const CardContent& content); // once, when the card has its size
    const CardContent& GetContent() const { return m_content; }

signals:
    void SignalClicked();

protected:
    virtual void ShowContent() = 0;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent*) override {} // the first press counts

    void ScaleRoom(); // gaps and margins, which the forms give for a card of 380 pixels
    void ShowCameraAndTime(QLabel* camera, QLabel* time) const;
    static QLabel* AddOverPicture(CPictureWidget* picture, const QString& name); // a text at its foot
    QString Translate(const char* key) const;                                    // as a text of the card's own class

private:
    CardContent m_content;
};

} // namespace quorvex

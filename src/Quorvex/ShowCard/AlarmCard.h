// Base of the cards in the strips. They differ by their forms and by what they show of an alarm. A card is filled again
// and again: nothing of one alarm may stay for the next.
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

    void Fill(const CardContent& content); // when the card has its size
    const CardContent& GetContent() const { return m_content; }
    QSize GetSize() const { return m_size; } // the card was made for it; what it shows may need more

signals:
    void SignalClicked();

protected:
    virtual void Arrange() {} // once, for the card's size
    virtual void ShowContent() = 0;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent*) override {} // the first press counts

    void ScaleRoom(); // gaps and margins, which the forms give for a card of 380 pixels
    void ShowCameraAndTime(QLabel* camera, QLabel* time) const;
    static void ShowText(QLabel* line, const std::string& text);
    static QLabel* AddOverPicture(CPictureWidget* picture, const QString& name); // a text at its foot
    QString Translate(const char* key) const;                                    // as a text of the card's own class

private:
    CardContent m_content;
    QSize m_size;
};

} // namespace quorvex

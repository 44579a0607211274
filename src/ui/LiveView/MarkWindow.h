// What is to be known of a camera beside its picture: that its recorder records, which alarm is on, that its siren or
// light runs. Each is a sign, with what it means where there is room.
#pragma once
#include <QIcon>
#include <QWidget>
#include <array>

class MarkWindow : public QWidget { // a window of its own, which lies over the native one of the picture
public:
    enum Kind { Recording, Alarm, AudibleWarning, Light }; // from right to left
    explicit MarkWindow(QWidget* parent);
    void SetState(int kind, bool isOn);
    void SetIconSize(int size, bool showText); // 24 pixels, unless the picture is small
    void SetSeen(bool isSeen);                 // else its window is there, but nothing of it can be seen
    bool IsAnyActive() const;
    QString FindText(const QPoint& place) const; // of the mark that is seen there; empty: none is

protected:
    void SetAlarm(int type, const QString& text);
    QSize FindSize(int size, bool showText) const; // with the marks that are on

private:
    struct Mark {
        QIcon sign;
        QString text;
        bool isOn = false;
    };
    bool IsWritten(const Mark& mark, bool showText) const { return showText && &mark != &m_marks[Recording]; }
    int FindWidth(const Mark& mark, int size, bool showText) const;
    template <class Use> void Each(const Use& use) const; // mark that is on, with its place
    void Update();
    void paintEvent(QPaintEvent*) override;

    std::array<Mark, 4> m_marks; // by kind
    int m_size = 24;
    bool m_showText = true, m_isSeen = true;
};

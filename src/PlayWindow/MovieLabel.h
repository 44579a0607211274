#pragma once
#include <QLabel>

namespace quorvex {

class CMovieLabel : public QLabel { // a movie, and a text over it
public:
    using QLabel::QLabel;

protected:
    void paintEvent(QPaintEvent* event) override;

    QString m_text; // QLabel's own text would take the movie away
};

} // namespace quorvex

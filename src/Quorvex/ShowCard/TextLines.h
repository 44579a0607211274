// A text on a card: it goes on in further lines where there is room for them, and ends in an ellipsis where there is
// none.
#pragma once
#include "KestGUIToolkit/Label.h"

namespace quorvex {

class TextLines : public KestGUIToolkit::CLabel {
    Q_OBJECT

public:
    using CLabel::CLabel;
    QSize sizeHint() const override; // for its present width

protected:
    void resizeEvent(QResizeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    QRect Room() const { return contentsRect().adjusted(qMax(indent(), 0), 0, 0, 0); }
    QStringList Break(int most) const;
};

} // namespace quorvex

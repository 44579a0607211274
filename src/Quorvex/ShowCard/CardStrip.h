#pragma once
#include <QBoxLayout>
#include <QScrollArea>
#include <memory>

namespace quorvex {

// A strip of cards, the newest first, with a placeholder that covers it while it is empty.
struct CardStrip {
    QScrollArea* area = nullptr;
    QBoxLayout* cards = nullptr; // its first item is a spacer; added cards stand in front of the others
    QWidget* placeholder = nullptr;

    template <class Placeholder> static CardStrip In(QScrollArea* area, QBoxLayout::Direction direction)
    {
        auto* cards = new QBoxLayout(direction, area->widget());
        cards->setContentsMargins(0, 0, 0, 0);
        const bool column = direction == QBoxLayout::BottomToTop;
        cards->addItem(new QSpacerItem(1, 1, column ? QSizePolicy::Minimum : QSizePolicy::Expanding,
            column ? QSizePolicy::Expanding : QSizePolicy::Minimum));
        return {area, cards, new Placeholder(area)};
    }
    void Clear() const
    {
        while (cards->count() > 1) {
            const std::unique_ptr<QLayoutItem> card(cards->takeAt(1));
            card->widget()->hide();
            card->widget()->deleteLater(); // it may be handling a click
        }
        UpdatePlaceholder();
    }
    void UpdatePlaceholder() const
    {
        placeholder->setGeometry(QRect(QPoint(), area->size()));
        placeholder->setVisible(cards->count() <= 1);
    }
};

} // namespace quorvex

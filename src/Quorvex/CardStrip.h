#pragma once
#include "Quorvex/ShowCard/CardContent.h"
#include <QBoxLayout>
#include <QCoreApplication>
#include <QScrollArea>
#include <QScrollBar>
#include <deque>

namespace quorvex {

// A strip of cards, the newest first, with a placeholder that covers it while it is empty. Alarms can come faster than
// cards are made: what newer ones would push out again is never made.
struct CardStrip {
    static constexpr int limit = 50;

    QScrollArea* area = nullptr;
    QBoxLayout* cards = nullptr; // its first item is a spacer; added cards stand in front of the others
    QWidget* placeholder = nullptr;
    std::deque<CardContent> waiting; // to be made, the oldest first

    template <class Placeholder> static CardStrip In(QScrollArea* area, QBoxLayout::Direction direction)
    {
        auto* cards = new QBoxLayout(direction, area->widget());
        cards->setContentsMargins(0, 0, 0, 0);
        area->widget()->setAttribute(Qt::WA_StaticContents);   // it grows at its far end
        area->widget()->setAttribute(Qt::WA_OpaquePaintEvent); // so that it can be moved on the screen
        const bool column = direction == QBoxLayout::BottomToTop;
        cards->addItem(new QSpacerItem(1, 1, column ? QSizePolicy::Minimum : QSizePolicy::Expanding,
            column ? QSizePolicy::Expanding : QSizePolicy::Minimum));
        return {area, cards, new Placeholder(area), {}};
    }
    void Wait(CardContent content)
    {
        waiting.push_back(std::move(content));
        if (waiting.size() > limit) waiting.pop_front();
    }
    void Add(QWidget* card)
    {
        const bool column = cards->direction() == QBoxLayout::BottomToTop;
        QScrollBar* bar = column ? area->verticalScrollBar() : area->horizontalScrollBar();
        const int scrolled = bar->value(), room = (column ? card->height() : card->width()) + cards->spacing();
        if (cards->count() > limit) RemoveOldest();

        // Makes room for it by moving what is on the screen. The layout would have every card painted again.
        area->widget()->scroll(column ? 0 : room, column ? room : 0);
        cards->addWidget(card);
        card->show(); // else the layout would first close the gap again
        UpdatePlaceholder();
        if (!scrolled) return;

        // Whoever looks at older cards keeps them in view.
        QCoreApplication::sendPostedEvents(area->widget(), QEvent::LayoutRequest);
        bar->setValue(scrolled + room);
    }
    void Clear()
    {
        waiting.clear();
        while (cards->count() > 1) RemoveOldest();
        UpdatePlaceholder();
    }
    void UpdatePlaceholder() const
    {
        placeholder->setGeometry(QRect(QPoint(), area->size()));
        placeholder->setVisible(cards->count() <= 1);
    }

private:
    void RemoveOldest()
    {
        const std::unique_ptr<QLayoutItem> card(cards->takeAt(1));
        card->widget()->hide();
        card->widget()->deleteLater(); // it may be handling a click
    }
};

} // namespace quorvex

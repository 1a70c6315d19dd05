#pragma once

#include "cardGames/cards/CardsList.h"

namespace cardGames {

// A feature that puts its mark on some of the cards at the table.
class CardMarker {
public:
    virtual ~CardMarker() = default;

    // Returns null when the card carries no mark in the running match.
    virtual SpritePointer MarkOf(Card card) const = 0;
    // Returns the marked cards that these melds use up. They carry no mark from now on.
    virtual CardsList UsedIn(const std::vector<CardsList>& melds) = 0;
};

// The extension point through which the table asks for marks. Without a marker no card has one.
class MarkedCards {
public:
    // The marker has to be an Owner, such as a component. It is asked until it is destroyed.
    static void Add(const Ref<CardMarker>& marker);

    static SpritePointer MarkOf(Card card); // of the first marker that has one, or null
    static CardsList UsedIn(const std::vector<CardsList>& melds);

    // A marker raises this when it has chosen other cards.
    static inline Event<> Changed;
};

}

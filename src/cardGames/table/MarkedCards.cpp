/*
 * Keeps one list of markers for the whole program and asks them in the order they were added. Each
 * access first drops the markers that have been destroyed.
 */
#include "cardGames/table/MarkedCards.h"

namespace cardGames {

namespace {

std::vector<Ref<CardMarker>>& LiveMarkers()
{
    static std::vector<Ref<CardMarker>> markers;
    std::erase(markers, nullptr);
    return markers;
}

}

void MarkedCards::Add(const Ref<CardMarker>& marker)
{
    auto& markers = LiveMarkers();
    if (std::ranges::find(markers, marker) == markers.end())
        markers.push_back(marker);
}

SpritePointer MarkedCards::MarkOf(Card card)
{
    for (const auto& marker : LiveMarkers())
        if (auto mark = marker->MarkOf(card))
            return mark;
    return nullptr;
}

CardsList MarkedCards::UsedIn(const std::vector<CardsList>& melds)
{
    CardsList used;
    // Unlike MarkOf, this asks every marker, as each gives up its own marks.
    for (const auto& marker : LiveMarkers())
        used += marker->UsedIn(melds);
    return used;
}

}

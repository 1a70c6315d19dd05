#pragma once

#include "engine/data/Json.h"

#include <algorithm>
#include <string>

namespace server {

using engine::data::Json;

// An album as the player has filled it. A card's index counts over all its sets.
struct Album {
    static constexpr int cardsInSet = 10;
    // The letters are the client's.
    enum State : char { InProgress = 'I', Complete = 'C', Awarded = 'A', Ended = 'R' };

    int id = 0;
    int asset = 0; // chooses the client's art
    std::string name{};
    int64_t start = 0;
    int64_t end = 0;
    int offer = -1; // the entry of "reactivation" from which the player has chosen it
    char state = InProgress;
    std::string sets{};  // a state for each
    std::string cards{}; // how many of each the player has, up to nine

    static Album From(const Json& json)
    {
        return {json["id"].Int(),           json["asset"].Int(), json["name"].Text(),
                json["start"].Long(),       json["end"].Long(),  json["offer"].Int(),
                json["state"].Text().at(0), json["sets"].Text(), json["cards"].Text()};
    }
    Json ToJson() const
    {
        return Json::Object({{"id", id},
                             {"asset", asset},
                             {"name", name},
                             {"start", start},
                             {"end", end},
                             {"offer", offer},
                             {"state", std::string(1, state)},
                             {"sets", sets},
                             {"cards", cards}});
    }

    bool Has(size_t card) const { return cards[card] > '0'; }
    int64_t Collected() const
    {
        return std::ranges::count_if(cards, [](char count) { return count > '0'; });
    }
    // Returns whether the player had it before.
    bool Add(size_t card)
    {
        const bool isDuplicate = Has(card);
        cards[card] = std::min<char>('9', char(cards[card] + 1));
        const size_t set = card / cardsInSet;
        if (sets[set] == InProgress &&
            cards.substr(set * cardsInSet, cardsInSet).find('0') == std::string::npos)
            sets[set] = Complete;
        if (state == InProgress && sets.find(InProgress) == std::string::npos)
            state = Complete;
        return isDuplicate;
    }
};

}

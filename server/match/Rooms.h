#pragma once

#include "engine/data/Json.h"

#include <map>

namespace server {

using engine::data::Json;

// One table that the lobby offers.
struct TableOffer {
    struct Star {
        int threshold; // the multiplier applies to gaps of fewer points
        double multiplier;
    };

    int id = 0;
    bool isRummy51 = false;
    char variant = 'R'; // the letters of docs/rules.md
    char subVariant = 'R';
    int minLevel = 1;
    int64_t buyIn = 0;
    int targetPoints = 0; // 0 if points do not end the match
    int rounds = 0;       // 0 if the number of rounds does not end it

    int64_t coinsPerPoint = 0; // 0 unless the table pays coins for points
    int64_t cap = 0;
    int quitPoints = 0;
    std::vector<Star> stars{};

    Json json{}; // as the client reads it

    bool HasStars() const { return stars.size() > 1; }
    // A win lights one star, and one more for each threshold that the difference of the scores reaches.
    int StarsFor(int gap) const;
    bool Accepts(const Json& voucher) const; // in place of the buy-in
    static TableOffer FromJson(const Json& json);
};

// The rooms of data/rooms.json and their tables.
class Rooms {
public:
    Rooms();

    const Json& Lobby() const { return m_lobby; }
    const std::string& Edition() const { return m_edition; } // is another one after each change of the lobby
    const std::map<int, TableOffer>& Tables() const { return m_tables; }
    const TableOffer* Find(int id) const;
    // Adds a table that the lobby does not list, such as one that a promotion opens.
    void Add(const Json& table);

private:
    Json m_lobby;
    std::string m_edition;
    std::map<int, TableOffer> m_tables;
};

}

#pragma once

#include "engine/data/Json.h"
#include "engine/data/Random.h"

#include <cstdint>
#include <map>
#include <set>
#include <vector>

namespace server {

using engine::data::Json;
using engine::data::Random;

// A bomb daubs the tiles around it when its own tile is daubed in time.
struct BingoBomb {
    int kind = 0;
    int64_t end = 0; // in seconds since 1970
    std::vector<int> pattern{};
};

// What a draw or a booster has changed on a card.
struct BingoChanges {
    std::vector<int> daubed{};
    std::vector<int> melted{};
    std::map<int, BingoBomb> exploded{}; // by tile, as everything on a card
    Json prizes = Json::Array();         // of the daubed crates
};

// A bingo card of five rows and columns. Tiles count from 0, row by row.
class BingoCard {
public:
    static constexpr int side = 5;
    static constexpr int tiles = side * side;
    static constexpr int numbersInColumn = 15; // the first column has the numbers 1 to 15
    static constexpr int numberCount = side * numbersInColumn;

    struct Plan {
        int lines;   // that complete the card
        int blocked; // tiles under ice
        int magnetPairs;
        int stars;
        int crates;
        Json crateGoods{}; // the goods lists of which each crate gets one
        Json prize{};
    };
    BingoCard(const Plan& plan, Random& random);
    explicit BingoCard(const Json& saved); // by Save

    Json Save() const;
    Json Describe(int64_t now) const; // for the client

    int lines;
    Json prize;
    bool isCollected = false;
    std::vector<int> numbers{};
    std::set<int> marked{};
    std::set<int> blocked{};
    std::set<int> stars{};
    std::map<int, int> magnets{}; // both tiles of a pair name the other one
    std::map<int, BingoBomb> bombs{};
    std::map<int, Json> crates{};

    static bool HasTile(const Json& index);
    int TileWith(int number) const; // or -1
    // Returns the tiles with nothing on them that a bomb or a crate may be placed on.
    std::vector<int> FreeTiles() const;

    // Daubs the tile, with its partner and what its bomb reaches. Ice only melts. A marked tile stays as it
    // is.
    void Hit(int tile, int64_t now, BingoChanges& changes);
    // Counts the complete lines, and one more for each star in them.
    int CountBingos() const;
    bool IsComplete() const { return CountBingos() >= lines; }
    bool IsInPlay() const { return !IsComplete(); }
    bool WaitsForCollection() const { return IsComplete() && !isCollected; }
    const char* State() const { return IsInPlay() ? "I" : isCollected ? "A" : "C"; } // for the client

    void AddBomb(int tile, int kind, int64_t end);
    static Json Describe(const std::map<int, BingoBomb>& bombs, int64_t now);
    static Json Describe(const std::map<int, Json>& crates);
};

std::vector<int> NumbersFrom(int first, int count);
// Removes an item from the list and returns it.
int TakeOne(std::vector<int>& items, Random& random);

}

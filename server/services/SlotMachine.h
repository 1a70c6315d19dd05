#pragma once

#include "engine/data/Json.h"
#include "engine/data/Random.h"

#include <map>
#include <string>
#include <vector>

namespace server {

using engine::data::Json;
using engine::data::Random;

// The rules of one slot machine (data/slots.json). Each reel shows three rows. A line is won by equal symbols
// from the left, at least three, and pays for each share of the bet; the wild symbol counts as any other.
class SlotMachine {
public:
    // Stands where no symbol stops. A reel of the three-reel machine stops either with one symbol in the
    // middle row, or with the middle row between two symbols.
    static constexpr const char* noSymbol = "Z";

    explicit SlotMachine(const Json& data);

    int Id() const { return m_id; }
    // The end of the members' names in the answers: "ThreeReelsSlot".
    const std::string& Member() const { return m_member; }
    bool HasFreeGames() const { return bool(m_freeGames); }

    using Symbols = std::vector<std::string>; // three for each reel, from top to bottom
    Symbols Draw(Random& random) const;

    struct Result {
        std::vector<int> points; // of each line
        int total = 0;
        int freeGames = 0;
    };
    Result Judge(const Symbols& symbols, int bet) const;

private:
    struct Symbol {
        int weight;
        std::vector<int> pays; // for three in a line, four and five
    };

    std::string DrawSymbol(Random& random) const;
    int PayOf(const std::string& line, const Symbols& symbols) const;
    int PayOfRun(const std::string& symbol, const Symbols& reached) const;

    int m_id;
    std::string m_member;
    int m_shares;
    std::string m_wild;
    std::vector<std::string> m_lines;   // the row on each reel: "01210"
    std::map<std::string, int> m_stops; // "1" for each reel that stops with a symbol in the middle; or none
    std::map<std::string, Symbol> m_symbols;
    Json m_freeGames;
};

}

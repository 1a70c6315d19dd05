#pragma once

#include "cardGames/lobby/MetaType.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace rummy {

class RummySitAndGoMatch;

// The lobby's tables that count for a feature: those that carry its mark (TableMarks). A feature that counts
// at some tables only says from where on, and leads there:
//
//     m_hint->SetText(CountingTables::Of("Race").Text()); // "Counts at tables from 5K on"
//     CountingTables::Of("Race").Show();                  // after its popup has closed
//     CountingTables::Where(counts).Play();               // joins one, from the lobby and the results
//
// The answer holds for the moment: ask again when TableMarks::Changed is raised.
class CountingTables {
public:
    using Predicate = std::function<bool(const RummySitAndGoMatch&)>;

    static CountingTables Of(MetaType feature);
    static CountingTables Where(const Predicate& counts);

    bool IsEmpty() const { return m_least == 0; }
    // Returns an empty text if there is no such table. It names the variant if only one counts, gin if
    // Rummy 51 doesn't, and the marks if some dearer tables don't count.
    std::string Text() const;
    // Shows the page with the most of them that the player can join and pay, in the game that the player
    // plays if it has any. The player gets into the room with the most, unless the one on show has at least
    // half as many. Returns false outside the lobby, or if there is none.
    bool Show() const;
    // The table at which Play() seats the player: the cheapest one of the game that the player plays. Another
    // one with the last match's variant, or else without any, comes first if it costs no more than that match
    // and the player can afford it several times. Null if all of them are locked.
    const std::shared_ptr<RummySitAndGoMatch>& Offer() const { return m_offer; }
    void Play() const; // shows the tables if none can be joined

private:
    struct LobbyTable;
    using Tables = std::vector<LobbyTable>;

    static Tables TablesOfTheLobby();
    void Describe(const Tables& counting, const Tables& all);
    void ChoosePage(const Tables& counting);
    void ChooseOffer(const Tables& counting);

    int64_t m_least = 0;        // buy-in, or 0 if there is no table
    std::string m_game;         // empty if both games count
    bool m_isWholeGame = false; // all tables of these games from the least buy-in on
    int m_room = 0;
    std::string m_page;
    std::shared_ptr<RummySitAndGoMatch> m_offer;
};

}

#pragma once

#include "common/goods/IMSGoodsList.h"
#include "foundation/Callback.h"

namespace cardGames {

struct EndGameAwards;
struct EndGameExtraData;

// The extension point through which features take part in the results of a match. The sequence knows no
// feature and is complete without one. See docs/extension-points.md.
//
//     EndOfMatch::Planning.Add(this, [this](EndOfMatch::Plan& plan) {
//         plan.phases[EndOfMatch::Position::Contest] = {.play = {this, &ContestPanel::ShowStandings}};
//         plan.rows.push_back({.position = 6, .icon = m_icon, .count = [this] { return m_itemsWon; }});
//     });
struct EndOfMatch {
    // The numbers are the positions in the sequence.
    enum class Position {
        PiggyDeposit = 4,
        AdHocMissions = 5,
        Contest = 7,
        Quest = 9,
        MissionProgress = 10,
        Topical = 11,
        RaceLeaderboard = 13, // after control has returned to the player
    };

    // Both steps get the same `done`, and only its first call counts.
    struct Phase {
        // Runs when the features that still hold MatchLife::MatchEnded have their answers, or after a few
        // seconds without them.
        Callback<Callback<>> play{};
        // Runs in place of `play` after the player has skipped, or cuts it short. Without it the phase is
        // always played, once and to its end.
        Callback<Callback<>> skip{};
    };
    struct SummaryRow {
        int position = 0; // The summary shows the lowest first.
        SpritePointer icon{};
        // Asked when the summary opens, because a message of the feature may follow the end of the match.
        // With 0 there is no row.
        std::function<int()> count{};
        bool isAmount = false;                        // of coins or points: "6,000" in place of "6000x"
        GoodsListType goods = GoodsListType::Invalid; // the kind of the match's goods that the row tells of
        // A row that needs more than an icon and a count brings its own view, and fills it in `show`.
        TemplatePointer view{};
        Callback<Ref<SceneObject>> show{};
    };
    struct Plan {
        const EndGameAwards& awards;
        const EndGameExtraData& data;
        std::map<Position, Phase> phases{};
        std::vector<SummaryRow> rows{};
    };

    static inline Event<Plan&> Planning;    // once for each match, before anything plays
    static inline Event<bool> Covering;     // the results cover the table, or have left it
    static inline Event<> ResultShown;      // the player has seen who won
    static inline Event<> UnlockingContent; // the sequence waits for the popups that are queued now
    static inline Event<> ControlReturned;
};

}

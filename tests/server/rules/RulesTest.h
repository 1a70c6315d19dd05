#pragma once

#include "engine/data/Random.h"
#include "server/match/MatchMessages.h"

namespace server {

inline Cards CardsOf(std::string_view text)
{
    return ParseCards(text).value();
}

// Reads moves as the client writes them: "{{3,KS}}".
inline Move MoveOf(const std::string& text)
{
    return messages::ReadMove(Message::Read("C4{" + text + "}").value()[0]).value();
}

// Returns all that a move can change, for comparisons.
inline auto Everything(const Round& round)
{
    return std::tuple(round.hands, round.stock, round.pile, round.melds, round.phase, round.toMove,
                      round.turn, round.turnsPlayed, round.meldsLaid, round.hasPassed, round.hasOpened,
                      round.pickedUp, round.result.has_value());
}

struct MoveCase {
    std::vector<std::string> moves; // all but the last must be accepted
    Verdict verdict;
};

// Plays each case from the start for the player to move. A refused move must change nothing.
inline void ExpectVerdicts(const Round& start, const std::vector<MoveCase>& cases)
{
    for (const MoveCase& one : cases) {
        SCOPED_TRACE(testing::PrintToString(one.moves));
        Round round = start;
        for (size_t i = 0; i + 1 < one.moves.size(); ++i)
            ASSERT_EQ(Play(round, round.toMove, MoveOf(one.moves[i])), Verdict::Accepted) << one.moves[i];
        const auto before = Everything(round);
        EXPECT_EQ(int(Play(round, round.toMove, MoveOf(one.moves.back()))), int(one.verdict));
        EXPECT_EQ(Everything(round) == before, one.verdict != Verdict::Accepted);
    }
}

inline Round Dealt(const Rules& rules, const FixedCards& fixed)
{
    engine::data::Random random(1);
    return Deal(rules, North, random, fixed);
}

}

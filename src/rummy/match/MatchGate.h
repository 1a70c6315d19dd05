#pragma once

#include "common/comm/CommandsManager.h"
#include "engine/core/Enum.h"

namespace rummy {

// How far the player's match is, as the client knows it.
enum class MatchProgress {
    None,      // The player has asked for no table, or has left it.
    Searching, // for an opponent
    Dealing,   // An opponent is found, and the table is not shown yet.
    Playing,   // until the match is decided, also between rounds
    Away,      // The game is in the background, or has just come back.
    Fetching,  // The table's state has been asked for.
    LastHand,  // The match is decided, and the table still shows how.
    Results,
    Rematch, // An agreed rematch has been created, but not dealt.
};
ENUM_NAMES(MatchProgress, None, Searching, Dealing, Playing, Away, Fetching, LastHand, Results, Rematch)

MatchProgress ProgressOfMatch();
// Whether the player misses nothing if the game stands still: in a quiet lobby, and at results without a
// rematch. On the way between them and during any wait, the next match may already need the player.
bool MayRest();

// Drops the messages of the match that come too late or too early, so that their handlers need not ask.
class MatchGate final : public Component, public MessageGate {
    COMPONENT(MatchGate)

public:
    bool Admits(const MMessage& message) override;
};

}

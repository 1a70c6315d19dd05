#pragma once

#include "common/comm/CommandsManager.h"

namespace rummy {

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

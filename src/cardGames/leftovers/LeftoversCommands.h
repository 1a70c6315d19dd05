#pragma once

#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/leftovers/Leftovers.h"

namespace cardGames {

// The commands for the main backend about what ended seasons have left.
class LeftoversCommands : CardGamesCommands {
public:
    using Claim = CardGamesCommands::Claim;

    // Also reads a login's reply.
    static Leftovers ParseLeftovers(const Json& reply);
    static Query<Leftovers> GetLeftovers()
    {
        return {Plain("getLeftovers").ThatFailsQuietly(), ParseLeftovers};
    }
    static Query<Claim> ClaimLeftovers(const std::vector<Leftover>& entries);
};

}

#pragma once

#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/matchReports/MatchReport.h"

namespace cardGames {

// The commands for the main backend about matches whose results the player has not seen.
class MatchReportCommands : CardGamesCommands {
public:
    // Also reads a login's reply.
    static std::vector<MatchReport> ParseReports(const Json& reply);
    static Query<std::vector<MatchReport>> GetReports()
    {
        return {Plain("getMatchReports").ThatFailsQuietly(), ParseReports};
    }
    // Tells the server that the player has seen how these matches ended.
    static RequestSignature DropReports(const std::vector<int>& matchIds);
};

}

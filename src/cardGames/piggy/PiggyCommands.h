/*
 * Describes the two questions that the game asks about the piggy bank and pairs each with the
 * parser of its reply. Nothing is sent here: the caller adds its handler with Then and passes the
 * request on.
 */
#pragma once

#include "cardGames/comm/JavaCommands.h"
#include "cardGames/piggy/PiggyModelParser.h"

namespace cardGames {

// The piggy bank's commands for the second backend.
class PiggyCommands {
    using Request = RequestSignature;
    using Text = std::string;

public:
    static Query<std::shared_ptr<UserPiggyData>> GetPiggy()
    {
        return {JavaCommand("piggy", "getPiggy", {ThePlayer()}).ThatFailsQuietly(),
                PiggyModelParser::ParseUserPiggyData};
    }
    static Query<EndGamePiggyData> GetEndGameSingleMatchPiggyUpdate(const Text& tableId, int userId,
                                                                    int64_t c4pContribution,
                                                                    int64_t hiloContribution)
    {
        // The reply has the short form with the change made by one match, so it goes to another
        // parser than the whole bank.
        return {JavaCommand(
                    "piggy", "endGameSingle",
                    {{"cCn", c4pContribution}, {"hLCn", hiloContribution}, {"tId", tableId}, {"uId", userId}})
                    .ThatMovesNothing()
                    .ThatFailsQuietly(), // The player looks at the results.
                PiggyModelParser::ParseEndGamePiggyData};
    }
};

}

/*
 * Counts the gin and contract matches of a player and reports them relative to a given game.
 * Callers that may report the same match twice need CountMatch, since IncreaseGamePlayed adds one
 * on each call for either game.
 */
#include "rummy/models/RummyUser.h"

#include "common/base/Log.h"

#include "engine/data/Format.h"

namespace rummy {

void GamesPlayed::IncreaseGamePlayed(GameType game)
{
    if (game == GameType::Gin)
        ++ginGamesPlayed;
    else if (game == GameType::Contract)
        ++contractGamesPlayed;
    Log(Format("Increase game played to {0},{1}", contractGamesPlayed, ginGamesPlayed));
}

void RummyUser::CountMatch(const std::string& gameId, GameType game)
{
    // exchange stores the new id and returns the previous one, so the ids A, A, B add two matches.
    if (std::exchange(m_countedMatch, gameId) != gameId)
        gamesPlayed.IncreaseGamePlayed(game);
}

std::int32_t RummyUser::GetGamesPlayedInThisApp(GameType currentGame) const
{
    switch (currentGame) {
    case GameType::Gin:
        return gamesPlayed.ginGamesPlayed;
    case GameType::Contract:
        return gamesPlayed.contractGamesPlayed;
    default:
        return 0;
    }
}

std::int32_t RummyUser::GetOtherGameGamesPlayed(GameType currentGame) const
{
    switch (currentGame) {
    case GameType::Gin:
        return gamesPlayed.contractGamesPlayed;
    case GameType::Contract:
        return gamesPlayed.ginGamesPlayed;
    default:
        return 0;
    }
}

}

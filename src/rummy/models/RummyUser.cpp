#include "rummy/models/RummyUser.h"

#include "common/base/Log.h"

#include "engine/data/Format.h"

namespace rummy {

void GamesPlayed::IncreaseGamePlayed(GameType game)
{
    if (game == GameType::Gin)
        ++GinGamesPlayed;
    else if (game == GameType::Contract)
        ++ContractGamesPlayed;
    Log(Format("Increase game played to {0},{1}", ContractGamesPlayed, GinGamesPlayed));
}

std::int32_t RummyUser::GetGamesPlayedInThisApp(GameType currentGame) const
{
    switch (currentGame) {
    case GameType::Gin:
        return gamesPlayed.GinGamesPlayed;
    case GameType::Contract:
        return gamesPlayed.ContractGamesPlayed;
    default:
        return 0;
    }
}

std::int32_t RummyUser::GetOtherGameGamesPlayed(GameType currentGame) const
{
    switch (currentGame) {
    case GameType::Gin:
        return gamesPlayed.ContractGamesPlayed;
    case GameType::Contract:
        return gamesPlayed.GinGamesPlayed;
    default:
        return 0;
    }
}

}

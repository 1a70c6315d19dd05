#pragma once

#include "rummy/rules/GameType.h"

#include "cardGames/models/User.h"

namespace rummy {

// How often the player has played each game.
struct GamesPlayed {
    void IncreaseGamePlayed(GameType game);

    std::int32_t ginGamesPlayed = 0;
    std::int32_t contractGamesPlayed = 0;
};

class RummyUser final : public User {
public:
    std::int32_t GetTotalGamesPlayed() const
    {
        return gamesPlayed.ginGamesPlayed + gamesPlayed.contractGamesPlayed;
    }
    std::int32_t GetGamesPlayedInThisApp(GameType currentGame) const;
    std::int32_t GetOtherGameGamesPlayed(GameType currentGame) const;
    // Gin is this program's game.
    bool IsNeverPlayedInThisApp() const override { return gamesPlayed.ginGamesPlayed == 0; }
    bool IsNeverPlayedInAnyApp() const override
    {
        return gamesPlayed.ginGamesPlayed == 0 && gamesPlayed.contractGamesPlayed == 0;
    }
    bool IsBeginner() const override { return gamesPlayed.ginGamesPlayed < 5; }
    bool MeetsOnlyDrawnBots() const override { return gamesPlayed.ginGamesPlayed < 6; }

    // Counts each match once, also if the player comes back to it.
    void CountMatch(const std::string& gameId, GameType game);

    GamesPlayed gamesPlayed;

private:
    std::string m_countedMatch; // the last one
};

}

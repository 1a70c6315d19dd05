/*
 * Keeps the user's statistics as short JSON text. Saving stamps the time, serializes the record
 * and passes the text to HandleSaveUserStatsJson; loading takes it from LoadUserStatsJson and
 * parses it back. The keys in SerializeUserStats and ParseUserStats must match.
 */
#include "dormant/cardGames/profile/UserStatsController.h"

#include "cardGames/models/ModelManager.h"
#include "foundation/DateUtils.h"

namespace cardGames {

UserStatsController::Stats UserStatsController::GetUserStats()
{
    const auto& user = ModelManager::Instance()->user;
    return user ? user->stats : nullptr;
}

Json UserStatsController::SerializeUserStats(const UserStats& stats) const
{
    Json json = Json::Object({{"ts", stats.saveTimeStamp},
                              {"rp", stats.roundPlayed},
                              {"ap", stats.arenaPlayed},
                              {"cw", stats.coinsWon},
                              {"bw", stats.biggestCoinsWin}});
    std::string lastGames;
    // The states are joined without a separator, so 1, 0, 2 becomes "102". Each must be a single
    // digit, because the parser reads one state per character.
    for (const int32_t state : stats.fiveGamesState)
        lastGames += std::to_string(state);
    if (!lastGames.empty())
        json.Set("flg", lastGames);
    return json;
}

UserStatsController::Stats UserStatsController::ParseUserStats(const Json& statsJson) const
{
    const Stats stats = CreateUserStats();
    stats->saveTimeStamp = statsJson["ts"].Int();
    stats->roundPlayed = statsJson["rp"].Int();
    stats->arenaPlayed = statsJson["ap"].Int();
    stats->coinsWon = statsJson["cw"].Long();
    stats->biggestCoinsWin = statsJson["bw"].Long();
    for (const char digit : statsJson["flg"].Text()) {
        // Other characters are skipped.
        if (digit >= '0' && digit <= '9')
            stats->fiveGamesState.push_back(digit - '0');
    }
    return stats;
}

void UserStatsController::SaveUserStatsLocally(UserStats& stats)
{
    // Set first, so that the saved text carries the new time; the caller's record changes too.
    stats.saveTimeStamp = int32_t(DateUtils::UnixTimestamp());
    HandleSaveUserStatsJson(SerializeUserStats(stats).Write());
}

UserStatsController::Stats UserStatsController::LoadUserStatsLocally() const
{
    const Json saved = Json::TryParse(LoadUserStatsJson());
    // Text that does not parse gives null, not an empty record.
    return saved ? ParseUserStats(saved) : nullptr;
}

void UserStatsController::UpdateStartArena()
{
    // Without a user or statistics nothing is counted or saved.
    if (const Stats stats = GetUserStats()) {
        ++stats->arenaPlayed;
        SaveUserStatsLocally(*stats);
    }
}

}

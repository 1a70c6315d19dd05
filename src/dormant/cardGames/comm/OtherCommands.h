#pragma once

#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/contests/Contest.h"
#include "cardGames/missions/Mission.h"
#include "cardGames/quests/Quest.h"

namespace cardGames {

// Commands of both backends that the games of this family know, and that this one never sends.
class OtherCommands : CardGamesCommands {
public:
    // --- the main backend
    static Request UpdateUserIDFA(const Text& deviceId, const Text& idfa, int status);
    struct ArenaEntry {
        int curStage = 0;
        int64_t newDiamondsBalance = -1;
    };
    static Query<ArenaEntry> ArenaBuyIn(bool rebuy, int arenaId);
    struct MiniLeaderboard {
        int contestId = 0;
        Contest::Players top3;
        Contest::Players ranking; // around the player
    };
    static Query<MiniLeaderboard> GetContestsMiniLeaderboard(int contestId);
    struct ChallengesClaim {
        int64_t newCoinsBalance = -1;
        std::vector<ChallengeGoodsData> imsGoodsList;
    };
    static Query<ChallengesClaim> ClaimChallenges(const Text& missionId); // all at once

    // --- the second backend, about the match that begins or that the player returns to
    static Request GetCollectibleForGame(bool isReconnect, const Text& tableId, const Text& matchTransId);
    static Query<std::vector<QuestBoostAward>> GetQuestForGame(bool isReconnect, const Text& tableId,
                                                               const Text& matchTransId,
                                                               const std::shared_ptr<Quest>& active);
    static Request GetInGameFeaturesSpadesPostBid(const Text& tableId, const Text& matchTransId);

    // --- the second backend
    static Request GetArenaEndGamePiggyUpdate(int xpDelta);
    static Request GetArenaEndGamePiggyUpdate(int arenaId, int xpDelta, int stageId, int userId);
    static Request ClaimTopicalProgressBarRewards(int checkpointId);
    static Request NewUser(); // for testers
};

}

#pragma once

#include "cardGames/contests/Contest.h"
#include "cardGames/endGame/EndGameExtraData.h"
#include "cardGames/models/User.h"

#include "common/models/ModelParser.h"

namespace cardGames {

class World;

// Parses the data that all card games share: players, missions and contests. Each game creates its own
// derived models.
class CardGamesModelParser : public ModelParser {
public:
    static const CardGamesModelParser& Instance() { return static_cast<const CardGamesModelParser&>(Game()); }

    virtual std::shared_ptr<User> CreateUser() const = 0;
    virtual std::shared_ptr<Mission> CreateMission(DateTime end) const = 0;
    virtual std::shared_ptr<Mission>
    CreateMissionWithProgress(const Mission& mission, const AdHocMissionProgress& missionProgress) const = 0;
    virtual std::shared_ptr<Challenge> CreateChallenge(int32_t order_id, int32_t progress, int32_t prize,
                                                       ChallengeStatus status,
                                                       GoodsPointer imsGoodsList) const = 0;

    // --- players and rooms
    static void ParseWorldCommonData(World& world, const Json& json);
    static void ParseUserCommonData(User& user, const Json& player);
    static std::vector<std::shared_ptr<CardDeckModel>> ParseCardDecksData(const Json& reply);

    // --- missions
    struct ClaimMissionData {
        int32_t m_mission_id = 0;
        GoodsPointer m_mission_prize;
        Mission::MissionTypes m_missionType{};
    };
    struct Missions {
        std::vector<std::shared_ptr<Mission>> missions;
        std::vector<ClaimMissionData> missions_to_claim;
        int64_t next_mission_date = -1; // in ticks of local time; -1 if the server sends none
    };
    static Missions ParseMissions(const Json& reply);
    static std::shared_ptr<Mission> ParseMission(const Json& mission); // null for an empty one
    static MissionEndGameExtraData ParseMissionUpdate(const Json& update);

    // --- contests
    using Contests = std::vector<std::shared_ptr<Contest>>;
    static Contests ParseContests(const Json& lists);
    static ContestPaytable ParsePaytable(const Json& paytable);
    static Contest::Players ParseContestPlayers(const Json& players);
    // Fills the mini leaderboards of the contest that the data names. Returns that contest, or null.
    static std::shared_ptr<Contest> ParseMiniLeaderBoard(const Json& leaderBoard);
    static std::vector<ClaimContestData> ParseAwards(const Json& awards);
    static std::vector<ContestDynamicData> ParseDynamicDataList(const Json& reply);

protected:
    virtual std::shared_ptr<Challenge> ParseChallengePackage(const Json& challenge) const;
    virtual FilterPointer ReadContestFilter(const Json& contest) const = 0;

private:
    static std::shared_ptr<Contest> ParseContest(const Json& json, Contest::ContestStatus contestStatus);
};

}

#pragma once

#include "cardGames/models/Contest.h"
#include "cardGames/models/EndGameExtraData.h"
#include "cardGames/models/User.h"

#include "common/parsers/ModelParser.h"

namespace cardGames::parsers {

// Reads what all card games know: players, missions and contests. The game that is played makes its own kinds
// of them.
class CardGamesModelParser : public common::parsers::ModelParser {
public:
    using AvatarPointer = std::shared_ptr<common::models::MAvatarModel>;

    static const CardGamesModelParser& Instance() { return static_cast<const CardGamesModelParser&>(Game()); }

    virtual std::shared_ptr<models::User> CreateUser() const = 0;
    virtual std::shared_ptr<models::Mission> CreateMission(engine::data::DateTime end) const = 0;
    virtual std::shared_ptr<models::Mission>
    CreateMissionWithProgress(const models::Mission& mission,
                              const models::AdHocMissionProgress& missionProgress) const = 0;
    virtual std::shared_ptr<models::Challenge> CreateChallenge(int32_t order_id, int32_t progress,
                                                               int32_t prize, models::ChallengeStatus status,
                                                               GoodsPointer imsGoodsList) const = 0;

    // --- players
    static void ParseUserCommonData(models::User& user, const Json& player);
    // For the popup that offers to sign in again as before: what the login told, without what gives access.
    static void KeepForSignIns(const Json& player);
    static std::vector<std::shared_ptr<common::models::CardDeckModel>> ParseCardDecksData(const Json& reply);

    // An avatar as the server keeps it, or one made up where there is none. Whoever draws avatars sets it.
    static std::function<AvatarPointer(const Json& avatar, bool isBot, int32_t level)> DeserializeAvatarData;
    // "Facebook", "Apple" or "Google". Whoever signs players in sets it.
    static std::function<bool(std::string_view platform)> IsSignedInWith;

    // --- missions
    struct ClaimMissionData {
        int32_t m_mission_id = 0;
        GoodsPointer m_mission_prize;
        models::Mission::MissionTypes m_missionType{};
    };
    struct Missions {
        std::vector<std::shared_ptr<models::Mission>> missions;
        std::vector<ClaimMissionData> missions_to_claim;
        int64_t next_mission_date = -1; // in ticks of local time; -1 when the server tells none
    };
    static Missions ParseMissions(const Json& reply);
    static std::shared_ptr<models::Mission> ParseMission(const Json& mission); // null for an empty one
    static models::MissionEndGameExtraData ParseMissionUpdate(const Json& update);

    // --- contests
    using Contests = std::vector<std::shared_ptr<models::Contest>>;
    static Contests ParseContests(const Json& lists);
    static models::ContestPaytable ParsePaytable(const Json& paytable);
    static models::Contest::Players ParseContestPlayers(const Json& players);
    // Fills the small leaderboards of the contest that is told of, and answers it, or null.
    static std::shared_ptr<models::Contest> ParseMiniLeaderBoard(const Json& leaderBoard);
    static std::vector<models::ClaimContestData> ParseAwards(const Json& awards);
    static std::vector<models::ContestDynamicData> ParseDynamicDataList(const Json& reply);

protected:
    virtual std::shared_ptr<models::Challenge> ParseChallengePackage(const Json& challenge) const;
    virtual FilterPointer ReadContestFilter(const Json& contest) const = 0;

private:
    static std::shared_ptr<models::Contest> ParseContest(const Json& json,
                                                         models::Contest::ContestStatus contestStatus);
};

}

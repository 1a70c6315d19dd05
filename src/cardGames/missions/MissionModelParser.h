/*
 * Gives the mission-parsing code one access point to the running game's own factory methods.
 * Constructing a derived parser records it in a static pointer, and Instance() dereferences that
 * pointer, so the derived object has to exist before the first call and outlive the last one.
 */
#pragma once

#include "cardGames/missions/Mission.h"

#include "engine/data/Json.h"

namespace cardGames {

// Parses missions and their challenges. Each game derives its own class, which creates that game's models.
class MissionModelParser {
public:
    using GoodsPointer = std::shared_ptr<IMSGoodsList>;

    MissionModelParser(const MissionModelParser&) = delete;

    static const MissionModelParser& Instance() { return *game; }

    static Missions ParseMissions(const Json& reply);
    static std::shared_ptr<Mission> ParseMission(const Json& mission); // null for an empty one
    static MissionEndGameExtraData ParseMissionUpdate(const Json& update);

    virtual std::shared_ptr<Mission> CreateMission(DateTime end) const = 0;
    virtual std::shared_ptr<Mission>
    CreateMissionWithProgress(const Mission& mission, const AdHocMissionProgress& missionProgress) const = 0;
    virtual std::shared_ptr<Challenge> CreateChallenge(int32_t orderId, int32_t progress, int64_t prize,
                                                       ChallengeStatus status,
                                                       GoodsPointer imsGoodsList) const = 0;

protected:
    // Runs before the derived constructor, so only the address is stored here and no virtual
    // method is called. If two parsers are constructed, the later one becomes the instance.
    MissionModelParser() { game = this; }
    virtual ~MissionModelParser() = default;

    virtual std::shared_ptr<Challenge> ParseChallengePackage(const Json& challenge) const;

private:
    static const MissionModelParser* game;
};

}

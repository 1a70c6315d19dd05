#pragma once

#include "engine/core/Ref.h"

#include <cstdint>
#include <string>
#include <vector>

namespace common {
class IMSInteractionZone;
}

namespace cardGames {

// A room of the lobby.
class World : public Owner {
public:
    enum class WorldTypes : int32_t { Regular, Promo, Virtual };

    // The lowest level that opens one of its tables.
    virtual int32_t LowestUnlockLevel() const = 0;

    std::string m_id;
    int32_t m_index = 0; // in the lobby
    std::string m_name;
    WorldTypes m_worldType = WorldTypes::Regular;
    std::shared_ptr<IMSInteractionZone> m_promo_iZone; // what a promotional world shows
};

// A table offer of the lobby.
class Match {
public:
    virtual ~Match() = default;

    bool IsLocked() const; // for the signed-in player
    // The largest difference of points that still changes the coins.
    int32_t Coins4PointsMaxPointsDifference() const;

    std::string m_id;
    std::string world_id;
    Ref<World> World;
    int32_t m_min_level = 0; // -1 locks it for everybody
    int32_t m_buy_in = 0;
    int64_t m_max_balance = 0;
    std::string Graphics_path;
    int32_t Coins4PointsFactor = 0; // coins for each point of difference
    int32_t Coins4PointsCap = 0;
    int32_t Coins4PointsQuitPenaltyPoints = 0;
};

// A table for one against one. On a stars table the coins grow with the difference of points.
class SingleMatch : public Match {
public:
    bool IsStarsMatch() const { return StarsThresholds.size() > 1; }
    float MaxMultiplier() const;

    bool is_special = false;
    bool IsClassicC4P = false;
    std::vector<int32_t> StarsThresholds; // rising
    std::vector<float> StarsMultipliers;  // one for each threshold
};

// A tab of a world.
struct Page {
    // An index of -1 appends the match.
    void AddMatch(std::shared_ptr<Match> match, int32_t idx);

    int32_t ID = 0;
    std::string Title;
    std::string SubTitle;
    std::vector<std::shared_ptr<Match>> Matches;
};

}

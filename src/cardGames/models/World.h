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

    std::string id;
    int32_t index = 0; // in the lobby
    std::string name;
    WorldTypes worldType = WorldTypes::Regular;
    std::shared_ptr<IMSInteractionZone> promoIZone; // what a promotional world shows
};

// A table offer of the lobby.
class Match {
public:
    virtual ~Match() = default;

    bool IsLocked() const; // for the signed-in player
    // The largest difference of points that still changes the coins.
    int32_t Coins4PointsMaxPointsDifference() const;

    std::string id;
    std::string worldId;
    Ref<World> world;
    int32_t minLevel = 0; // -1 locks it for everybody
    int64_t buyIn = 0;
    int64_t maxBalance = 0;         // No message fills this.
    std::string graphicsPath;       // No message fills this.
    int64_t coins4PointsFactor = 0; // coins for each point of difference
    int64_t coins4PointsCap = 0;
    int32_t coins4PointsQuitPenaltyPoints = 0;
};

// A table for one against one. On a stars table the coins grow with the difference of points.
class SingleMatch : public Match {
public:
    bool IsStarsMatch() const { return starsThresholds.size() > 1; }
    float MaxMultiplier() const;

    bool isSpecial = false; // No message fills this.
    bool isClassicC4P = false;
    std::vector<int32_t> starsThresholds; // rising
    std::vector<float> starsMultipliers;  // one for each threshold
};

// A tab of a world.
struct Page {
    // An index of -1 appends the match.
    void AddMatch(std::shared_ptr<Match> match, int32_t idx);

    int32_t id = 0;
    std::string title;
    std::string subTitle;
    std::vector<std::shared_ptr<Match>> matches;
};

}

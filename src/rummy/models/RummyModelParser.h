#pragma once

#include "rummy/models/RummyTableFilterData.h"
#include "rummy/models/RummyUser.h"
#include "rummy/models/RummyWorld.h"

#include "cardGames/models/CardGamesModelParser.h"

namespace cardGames {
struct EndGameExtraData;
}

namespace common {
struct LevelData;
}

namespace rummy {

// Parses the data that is specific to rummy: its lobby, its players, and the results of its matches.
class RummyModelParser final : public CardGamesModelParser {
public:
    using WorldPointer = std::shared_ptr<World>;

    // --- the lobby and its players
    static std::vector<WorldPointer> ParseLobbyRooms(const Json& lobby);
    static std::shared_ptr<RummyWorld> ParseWorld(const Json& json); // one room in the older format
    static std::shared_ptr<RummySitAndGoMatch> ParseRummyMatch(const Json& json, RummyWorld* world = nullptr);
    static std::shared_ptr<RummyUser> ParseUser(const Json& player);

    // --- a match
    static std::optional<std::string> GetVoucherID(const std::string& data);
    // Parses the data from the end of a match. A balance that looks wrong is reported.
    static EndGameExtraData ParseEndGameExtraData(const Json& data);
    // The same for the end of a round, which need not carry a balance.
    static EndGameExtraData ParseEndRoundExtraData(const Json& data);
    static LevelData ParseLevelData(const Json& levelUp);

    static Event<std::int32_t> LevelUp; // the new level

    // --- descriptions of table filters
    static std::string HandleVariants(const RummyTableFilterData& filter);
    static std::string HandleSubVariants(const RummyTableFilterData& filter);

    std::shared_ptr<User> CreateUser() const override;

private:
    FilterPointer ReadTableFilter(const Json& json) const override;
};

}

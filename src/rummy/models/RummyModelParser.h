#pragma once

#include "rummy/models/RummyTableFilterData.h"
#include "rummy/models/RummyUser.h"
#include "rummy/models/RummyWorld.h"

#include "cardGames/models/CardGamesModelParser.h"

namespace rummy {

// Parses the data that is specific to rummy: its lobby and its players.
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

    // --- descriptions of table filters
    static std::string HandleVariants(const RummyTableFilterData& filter);
    static std::string HandleSubVariants(const RummyTableFilterData& filter);

    std::shared_ptr<User> CreateUser() const override;
    std::shared_ptr<MAvatarModel> ReadAvatar(const Json& avatar) const override;

private:
    FilterPointer ReadTableFilter(const Json& json) const override;
};

}

#pragma once

#include "cardGames/models/User.h"

#include "common/models/ModelParser.h"

namespace cardGames {

class World;

// Parses the players, rooms and decks that all card games share. Each game creates its own derived models.
class CardGamesModelParser : public ModelParser {
public:
    static const CardGamesModelParser& Instance() { return static_cast<const CardGamesModelParser&>(Game()); }

    virtual std::shared_ptr<User> CreateUser() const = 0;
    virtual std::shared_ptr<MAvatarModel> ReadAvatar(const Json& avatar) const = 0;

    static void ParseWorldCommonData(World& world, const Json& json);
    static void ParseUserCommonData(User& user, const Json& player);
    static std::vector<std::shared_ptr<CardDeckModel>> ParseCardDecksData(const Json& reply);
};

}

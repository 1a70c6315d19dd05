#pragma once

#include "server/services/Service.h"

namespace server {

// Keeps what players have earned without a request that could bring it, such as the prizes that they had not
// collected when a season ended. The client hears of it with the sign-in, and asks again when a season has
// ended meanwhile. The goods are granted when the client claims them, and not before, so the player is always
// told.
//
// The record holds the "open" entries, each with an id, where its goods ("gLt") come from ("org"), and the
// "last" id. The origin is the name of a service, unless the goods name another one, as the strongbox of the
// season's road does.
class Leftovers : public Service {
public:
    explicit Leftovers(World& world);

    // Further goods of an origin go to its open entry, which gets a new id then. So a claim never brings
    // goods that the player has not been shown.
    static void Keep(Player& player, const std::string& service, const Json& goods);
    // Returns false, and changes nothing, if the open entries do not hold all of these goods.
    static bool TakeBack(Player& player, const std::string& service, const Json& goods);
    // Returns the goods of an origin, which are no longer kept then.
    static Json Take(Player& player, const std::string& origin);

    // Accounts of earlier versions keep such prizes in the features' own records, and goods in a form that no
    // feature can use. This service enters the seasons before the features do, which would drop the prizes.
    void EnterSeasons(Player& player) override;
    Json Waiting(Player& player) override;
    void ReadLogin(Player& player, const Json& request) override;
    void AddToLogin(Player& player, Json& reply) override;

private:
    static void Replace(Player& player, const std::string& origin, const Json& goods);
    Json Describe(Player& player);
    Json Claim(Player& player, const Json& body);
};

}

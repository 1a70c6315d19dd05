/*
 * Registers commands that change a player's coins, level or game counts, or look up how another
 * player signs in, each of them for testers. The changing ones share one helper, which applies the
 * change and answers with success.
 */
#include "server/RestApi.h"
#include "server/World.h"
#include "server/commands/Commands.h"

#include <algorithm>

namespace server {

namespace {

constexpr std::string_view social = "eUy:";

}

// What only testers may do. Most paths hold two slashes: the name of their service ends in one.
void AddTesting(RestApi& api, World& world)
{
    // `change` is captured by value because the registered command outlives this call.
    const auto add = [&api](const std::string& path, auto change) {
        api.Add(path, RestApi::Needs::Tester, [change](Player& player, const Json& body) {
            change(player, body);
            return Success();
        });
    };
    add("/services/admin//updateCoins",
        [](Player& player, const Json& body) { player.coins = std::max<int64_t>(0, body["cos"].Long()); });
    add("/services/admin//updateLevel", [](Player& player, const Json& body) {
        // The level stays at 1 or above, and xp starts over, so nothing gained on the old level
        // counts towards the new one.
        player.level = std::max(1, body["lel"].Int());
        player.xp = 0;
    });
    add("/services/admin//setTotalGames",
        [](Player& player, const Json& body) { player.ginGames = std::max(0, body["nGs"].Int()); });
    add("/services/admin//resetGinGames", [](Player& player, const Json&) { player.ginGames = 0; });
    add("/services/admin//resetContractGames", [](Player& player, const Json&) { player.contractGames = 0; });

    // Whoever knows a device's id can sign in as its owner.
    api.Add("/services/agentsmith/getUserIdentity", RestApi::Needs::Tester, [&](Player&, const Json& body) {
        const Player* other = world.players.Find(body["oUId"].Int());
        if (!other)
            return Refusal();
        std::string socialId;
        // If several names carry the prefix, the last one wins: "eUy:123" gives "123". Without
        // such a name the id stays empty.
        for (const std::string& name : other->names)
            if (name.starts_with(social))
                socialId = name.substr(social.size());
        return Success({{"dId", other->device}, {"eUId", socialId}});
    });
}

}

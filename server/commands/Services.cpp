/*
 * Registers small commands that need little more than the player: a store of flags for the client,
 * two short status answers, and a bundle command that runs other commands through the same
 * RestApi.
 */
#include "server/Players.h"
#include "server/RestApi.h"
#include "server/commands/Commands.h"

namespace server {

namespace {

// { "mRs": { "/piggy/getPiggy": { ... }, ... } }: answers in the same order, each below its command's name.
Json RunAll(const RestApi& api, Player& player, const Json& body)
{
    Json answers = Json::Array();
    // The commands run one after the other on the same player, so a later one sees what an earlier
    // one has changed. "/piggy/getPiggy" runs as "/services/piggy/getPiggy" and is answered below
    // "getPiggy". A path without a slash keeps its whole name, because npos + 1 is 0.
    for (const auto& [path, parameters] : body["mRs"].Members())
        answers.Add(Json::Object(
            {{path.substr(path.rfind('/') + 1), api.Run("/services" + path, player, parameters)}}));
    return Success({{"res", answers}});
}

}

void AddServices(RestApi& api)
{
    using enum RestApi::Needs;
    api.Add("/services/multirequests/getMultiRequests", Signature,
            [&](Player& player, const Json& body) { return RunAll(api, player, body); });

    api.Add("/services/clientcache/getAll", Signature, [](Player& player, const Json&) {
        return Success({{"cachedData", player.flags}});
    });
    api.Add("/services/clientcache/set", Signature, [](Player& player, const Json& body) {
        player.flags.Set(body["key"].Text(), body["value"]);
        return Success();
    });
    api.Add("/services/clientcache/delete", Signature, [](Player& player, const Json& body) {
        player.flags.Remove(body["key"].Text());
        return Success();
    });

    api.Add("/services/quests/getQuests", Signature, [](Player&, const Json&) {
        return Success({{"uQDa", Json::Array()}});
    });
    api.Add("/services/general/accessClientLogs", Signature, [](Player& player, const Json&) {
        return Success({{"aCe", player.isTester}});
    });
}

}

/*
 * Signs players in and answers with all they need at the start. Login collects the ids in the
 * request, has the world recognise a player by them, and builds the reply from the bonuses, the
 * offers and a description that holds a new session token. Maintenance, a request without ids and
 * a ban each end it early, before a session is opened. The second command, for a match to resume,
 * answers that there is none.
 */
#include "server/RestApi.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/commands/Bonuses.h"
#include "server/commands/Commands.h"

namespace server {

namespace {

constexpr int64_t day = 24 * 3600;

// What signs a player in, the surest first. Nothing proves the ids of other services: the request has no
// place for it, and only this machine gets in here.
std::vector<std::string> NamesIn(const Json& body)
{
    // The key in front keeps equal ids of different kinds apart. Empty ids are left out, or all
    // players who lack one would share a name.
    std::vector<std::string> names;
    for (const std::string key : {"eUy", "eUy2", "eUy3", "dId"})
        if (const std::string id = body[key].Text(); !id.empty())
            names.push_back(key + ":" + id);
    return names;
}

Json Describe(const Player& player, const std::string& token)
{
    const Json games = Json::Array({
        Json::Object({{"gId", "G"}, {"nGs", player.ginGames}}),
        Json::Object({{"gId", "C"}, {"nGs", player.contractGames}}),
    });
    // Both day counts are whole days, rounded down: 47 hours since the last login give 1.
    return Json::Object({
        {"uky", player.id},
        {"cBe", player.coins},
        {"gBe", player.gems},
        {"lel", player.level},
        {"xTd", XpOfLevel(player.level)},
        {"xp", player.xp},
        {"coy", "US"},
        {"sGh", 0},
        {"uTe", 1},
        {"iNTn", "REF" + std::to_string(player.id)},
        {"uvs", 0},
        {"aLl", 0},
        {"rDs", (Now() - player.firstLogin) / day},
        {"dFLLn", (Now() - player.lastLogin) / day},
        {"aSs", 1},
        {"tPs2", 0},
        {"aPs", 0},
        {"nOPs", 0},
        {"aDs", 1},
        {"iWd", "1"},
        {"gSs", games},
        {"lTn", token},
    });
}

Json Login(World& world, Tables& tables, const Json& body)
{
    if (world.isMaintained)
        return Success({{"mae", 1}});
    const auto names = NamesIn(body);
    if (names.empty())
        return Refusal();
    Player& player = world.players.Recognise(names);
    if (player.isBanned)
        return Refusal(Refused::Banned);
    // A sign-in from another device sends word to the player's table connection first, then
    // remembers the new device, so that the next login from it sends nothing.
    if (const std::string device = body["dId"].Text(); device != player.device) {
        tables.SendTo(player.id, {"RH", {1}});
        player.device = device;
    }

    // Only ever switches the mark on: a tester remains one after makesTesters is turned off.
    player.isTester |= world.makesTesters;

    Json reply = Success({{"bDa", BonusesOf(player)}});
    for (const auto& [key, value] : world.offers.Members())
        reply.Set(key, value);
    Json description = Describe(player, world.players.OpenSession(player));
    if (player.avatar) // who has none makes one and tells
        description.Set("avr", player.avatar);
    // Set after Describe, which counts the days since the previous login from the old value.
    player.lastLogin = Now();
    return reply.Set("plr", description);
}

}

// The handler keeps references to the world and the tables, so both must outlive the api.
void AddLogin(RestApi& api, World& world, Tables& tables)
{
    api.AddForEverybody("/api/login", [&](const Json& body) { return Login(world, tables, body); });
    // A match that still runs would be told here.
    api.Add("/services/hybrid/login", RestApi::Needs::Signature, [](Player&, const Json&) {
        return Success({{"sTr", false}});
    });
}

}

/*
 * Answers requests about profiles and tables, changes a player's avatar and name, and resets
 * accounts. Each handler gets the player from the api, which is told per path whether a token or a
 * signature is needed. Several reporting paths are accepted and answered with success, but leave
 * no trace.
 */
#include "server/RestApi.h"
#include "server/World.h"
#include "server/commands/Commands.h"

namespace server {

namespace {

constexpr size_t longestAvatar = 4096;

Json Profile(World& world, Player& self, const Json& body)
{
    // Without an id the players see themselves; an id that is not found is refused.
    const Player* player = body["tPId"] ? world.players.Find(body["tPId"].Int()) : &self;
    if (!player)
        return Refusal();
    return Success({
        {"cWSk", 0},
        {"lHWSk", 0},
        {"nGWTl", 0},
        {"nGPTl", player->ginGames + player->contractGames},
        {"nRPd", 0},
        {"nRWn", 0},
        {"gPGe", 0},
        {"kPGe", 0},
        {"coy", "US"},
        {"lel", player->level},
        {"xTd", XpOfLevel(player->level)},
        {"xp", player->xp},
    });
}

Json UpdateUserInfo(Player& player, const Json& body)
{
    Json avatar = body["avr"] ? body["avr"] : player.avatar; // a name alone leaves the rest as it is
    if (avatar && !avatar.IsObject())
        return Refusal();
    // Set after the avatar is chosen, so this name wins over one that the sent avatar holds.
    if (const std::string name = body["nie"].Text(); !name.empty())
        avatar.Set("n", name);
    // Measured with the name in it, so a long name counts towards the limit too. The player is
    // changed only after this check.
    if (!avatar || avatar.Write().size() > longestAvatar)
        return Refusal();
    player.avatar = avatar;
    return Success();
}

}

void AddProfile(RestApi& api, World& world)
{
    using enum RestApi::Needs;
    api.Add("/api/playerProfile", Signature,
            [&](Player& player, const Json& body) { return Profile(world, player, body); });
    api.Add("/api/updateUserInfo", Token, UpdateUserInfo);
    api.Add("/api/getTable", Token, [&](Player&, const Json& body) {
        Json table = world.FindTable(body["gTId"].Int());
        return table ? table.Set("sts", "S") : Refusal();
    });

    // Nobody can sign in to it any more, and nobody gets its id.
    api.Add("/api/revokeUser", Signature, [](Player& player, const Json&) {
        // Every field but these two falls back to its default, coins and games included, and so
        // would a field added to Player later.
        player = {.id = player.id, .device = player.device};
        return Success();
    });

    // Reports that nobody reads here.
    const auto takeNote = [](const auto&...) { return Success(); };
    // The generic lambda takes any arguments, so it fits handlers with a player and those without.
    for (const char* path : {"/api/saveLog", "/api/updateExternalTracking", "/funnel"})
        api.AddForEverybody(path, takeNote);
    for (const char* path : {"/api/savePushToken", "/api/addInvitedFriend", "/api/trackVideoImpressions"})
        api.Add(path, Token, takeNote);
    for (const char* path : {"/api/saveAdsData", "/api/trackImsImpression"})
        api.Add(path, Signature, takeNote);
}

}

/*
 * Answers the commands that show, change and delete a player's account. Both ways of showing a
 * profile build it with DescribeProfile, one as a flat reply and the other nested beside level and
 * balance. Updates pass through CleanAvatar before anything is stored, so a refused request leaves
 * the player as he was. Deletion lets every service carry data over before the account is
 * overwritten.
 */
#include "server/services/Profile.h"

#include "server/services/Service.h"

namespace server {

namespace {

constexpr size_t longestAvatar = 1024;

// An account that has begun at a higher level counts as one that needs no lessons, without having played.
int64_t SkippedGamesOf(const Player& player)
{
    // The player is const here, so a missing record is looked up with find and counts as no
    // skipped games.
    const auto record = player.records.find("profile");
    return record == player.records.end() ? 0 : record->second["skippedGames"].Long();
}

int Percentage(int part, int whole)
{
    // Adding half of the whole rounds to the nearest percent: 2 of 3 gives (200 + 1) / 3 = 67, and
    // 1 of 3 gives 101 / 3 = 33.
    return whole > 0 ? (100 * part + whole / 2) / whole : 0;
}

// A player's name, avatar and statistics, and the deletion of the account.
class Profile : public Service {
public:
    explicit Profile(World& world) : Service(world, "profile")
    {
        Add("/api/playerProfile", Needs::Signature, &Profile::Show);
        Add("/api/getOpponentStats", Needs::Token, &Profile::ShowWithBalance);
        Add("/api/updateUserInfo", Needs::Token, &Profile::Update);
        Add("/api/revokeUser", Needs::Signature, &Profile::Delete);
    }

private:
    Json Show(Player& self, const Json& body)
    {
        // Without "tPId" the player sees himself; an id that isn't found is refused instead of
        // falling back to him.
        const Player* player = body["tPId"] ? m_world.players.Find(body["tPId"].Int()) : &self;
        return player ? DescribeProfile(*player, m_world.wallet).Set("sts", "S") : Refusal();
    }

    Json ShowWithBalance(Player&, const Json& body)
    {
        const Player* player = m_world.players.Find(body["uky"].Int());
        if (!player)
            return Refusal();
        return Success({{"uSs", DescribeProfile(*player, m_world.wallet)},
                        {"lel", player->level},
                        {"xp", player->xp},
                        {"xTd", m_world.wallet.ExperienceOfLevel(player->level)},
                        {"cBe", player->coins}});
    }

    Json Update(Player& player, const Json& body)
    {
        Json avatar = body["avr"] ? body["avr"] : player.avatar; // a name alone leaves the rest as it is
        if (avatar && !avatar.IsObject())
            return Refusal();
        // A name sent by itself wins over the "n" inside the avatar. It is merged before the
        // cleaning, so the size limit covers it too.
        if (const std::string name = body["nie"].Text(); !name.empty())
            avatar.Set("n", name);
        avatar = CleanAvatar(avatar);
        if (!avatar)
            return Refusal();
        player.avatar = avatar;
        return Success();
    }

    // The empty account stays, so that its id is not given to another player.
    Json Delete(Player& player, const Json&)
    {
        m_world.players.ForgetDevice(player);
        // The services need both accounts at once, the old one to read and the empty one to fill,
        // so the old one is replaced only after the loop.
        Player empty{.id = player.id};
        for (const auto& service : m_world.services)
            service->KeepAfterDeletion(player, empty);
        player = std::move(empty);
        return Success();
    }
};

const Registered<Profile> registeredProfile;

}

Json DescribeProfile(const Player& player, const Wallet& wallet)
{
    const Player::Statistics& statistics = player.statistics;
    const int knocks = statistics.gins + statistics.knocks;
    // The share of plain knocks is the remainder to 100, because rounding both could exceed it: 3
    // gins and 5 knocks would give 38 and 63, but here give 38 and 62. Without either, both shares
    // are 0.
    const int byGin = Percentage(statistics.gins, knocks);
    return Json::Object({
        {"cWSk", statistics.winStreak},
        {"lHWSk", statistics.bestWinStreak},
        {"nGWTl", statistics.gamesWon},
        {"nGPTl", int64_t(player.ginGames) + player.contractGames - SkippedGamesOf(player)},
        {"nRPd", statistics.roundsPlayed},
        {"nRWn", statistics.roundsWon},
        {"gPGe", byGin},
        {"kPGe", knocks > 0 ? 100 - byGin : 0},
        {"coy", "ZZ"}, // unknown
        {"lel", player.level},
        {"xTd", wallet.ExperienceOfLevel(player.level)},
        {"xp", player.xp},
    });
}

Json CleanAvatar(const Json& avatar)
{
    Json clean;
    for (const char* key : {"me", "n", "d", "rand", "fID", "fAi"})
        if (const Json& value = avatar[key]; value && !value.IsArray() && !value.IsObject())
            clean.Set(key, value);
    // The limit applies to the avatar's written JSON, after unknown and nested members have been
    // left out. If nothing was kept, the result is missing as well.
    return clean && clean.Write().size() <= longestAvatar ? clean : Json();
}

}

#include "server/services/Service.h"

#include <algorithm>

namespace server {

namespace {

constexpr int largestCount = 1'000'000;
constexpr int highestLevel = 999;
constexpr int experienceOfMatch = 110; // of a short match at a low table, if it is won

Json AvatarItem(const Json& body)
{
    return Json::Array({Json::Object({{"gTe", "I"}, {"id", body["iId"].Int()}})});
}

void SetGinGames(Player& player, int games)
{
    player.ginGames = std::clamp(games, 0, largestCount);
}

// The commands of the testers' account panel. Most paths hold two slashes, because the name of their service
// ends in one.
class Testing : public Service {
public:
    explicit Testing(World& world) : Service(world, "testing")
    {
        AddChange("updateCoins", [&world](Player& player, const Json& body) {
            if (world.wallet.Charge(player, Wallet::Coins(player.coins)))
                world.wallet.Grant(player, Wallet::Coins(body["cos"].Long()));
        });
        AddChange("updateLevel", [](Player& player, const Json& body) {
            player.level = std::clamp(body["lel"].Int(), 1, highestLevel);
            player.xp = 0;
        });
        AddChange("setTotalGames",
                  [](Player& player, const Json& body) { SetGinGames(player, body["nGs"].Int()); });
        AddChange("setTotalGamesAndLevel", [this](Player& player, const Json& body) {
            SetGinGames(player, body["nGs"].Int());
            player.level = LevelAfter(player.ginGames);
            player.xp = 0;
        });
        AddChange("resetGinGames", [](Player& player, const Json&) { SetGinGames(player, 0); });
        AddChange("resetContractGames", [](Player& player, const Json&) { player.contractGames = 0; });
        AddChange("addAvatarItem", [&world](Player& player, const Json& body) {
            world.wallet.Grant(player, AvatarItem(body));
        });
        AddChange("removeAvatarItem", [&world](Player& player, const Json& body) {
            while (world.wallet.Charge(player, AvatarItem(body))) {
            }
        });
        // Two numbers by which the operators group players. The client is told the second one.
        AddChange("/admin/updateGps",
                  [this](Player& player, const Json& body) { Record(player).Set("gps", body["gps"].Int()); });
        AddChange("/admin/newUvs",
                  [this](Player& player, const Json& body) { Record(player).Set("uvs", body["uvs"].Int()); });
        Add("/services/agentsmith/getUserIdentity", Needs::Tester, &Testing::RevealIdentity);
    }

    void AddToLogin(Player& player, Json& reply) override
    {
        if (const Json& uvs = Record(player)["uvs"])
            reply.Set("plr", Json(reply["plr"]).Set("uvs", uvs));
    }

private:
    void AddChange(const std::string& name, std::function<void(Player&, const Json&)> change)
    {
        Add("/services/admin//" + name, Needs::Tester, [change](Player& player, const Json& body) {
            change(player, body);
            return Success();
        });
    }

    int LevelAfter(int matches) const
    {
        int64_t experience = int64_t(matches) * experienceOfMatch;
        int level = 1;
        while (level < highestLevel && experience >= m_world.wallet.ExperienceOfLevel(level))
            experience -= m_world.wallet.ExperienceOfLevel(level++);
        return level;
    }

    // With these ids, the tester can sign in as the other player.
    Json RevealIdentity(Player&, const Json& body)
    {
        const Player* other = m_world.players.Find(body["oUId"].Int());
        if (!other)
            return Refusal();
        const auto idOf = [other](std::string_view kind) {
            for (const std::string& identity : other->identities)
                if (identity.starts_with(kind))
                    return identity.substr(kind.size());
            return std::string();
        };
        return Success({{"dId", idOf("dId:")}, {"eUId", idOf("eUy:")}});
    }
};

const Registered<Testing> registeredTesting;

}

}

#include "server/services/Service.h"

#include <algorithm>

namespace server {

namespace {

constexpr std::string_view social = "eUy:";
constexpr int largestCount = 1'000'000;

// The commands of the test panels. Most paths hold two slashes, because the name of their service ends in
// one.
class Testing : public Service {
public:
    explicit Testing(World& world) : Service(world, "testing")
    {
        AddChange("updateCoins", [&world](Player& player, const Json& body) {
            if (world.wallet.Charge(player, Wallet::Coins(player.coins)))
                world.wallet.Grant(player, Wallet::Coins(body["cos"].Long()));
        });
        AddChange("updateLevel", [](Player& player, const Json& body) {
            player.level = std::clamp(body["lel"].Int(), 1, largestCount);
            player.xp = 0;
        });
        AddChange("setTotalGames", [](Player& player, const Json& body) {
            player.ginGames = std::clamp(body["nGs"].Int(), 0, largestCount);
        });
        AddChange("resetGinGames", [](Player& player, const Json&) { player.ginGames = 0; });
        AddChange("resetContractGames", [](Player& player, const Json&) { player.contractGames = 0; });
        Add("/services/agentsmith/getUserIdentity", Needs::Tester, &Testing::RevealIdentity);
    }

private:
    void AddChange(const std::string& name, std::function<void(Player&, const Json&)> change)
    {
        Add("/services/admin//" + name, Needs::Tester, [change](Player& player, const Json& body) {
            change(player, body);
            return Success();
        });
    }

    // With these ids, the tester can sign in as the other player.
    Json RevealIdentity(Player&, const Json& body)
    {
        const Player* other = world.players.Find(body["oUId"].Int());
        if (!other)
            return Refusal();
        std::string socialId;
        for (const std::string& identity : other->identities)
            if (identity.starts_with(social))
                socialId = identity.substr(social.size());
        return Success({{"dId", other->device}, {"eUId", socialId}});
    }
};

const Registered<Testing> registeredTesting;

}

}

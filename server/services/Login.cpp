#include "server/accounts/ReferralCode.h"
#include "server/services/Service.h"

#include <algorithm>
#include <array>

namespace server {

namespace {

constexpr size_t longestIdentity = 256;
constexpr int leastUtcOffset = -12 * 3600;
constexpr int largestUtcOffset = 14 * 3600;

// Returns what signs a player in, the most specific first. The ids of social accounts are taken on trust:
// their tokens can only be checked by the services that issued them, and only this machine can reach the
// server.
std::vector<std::string> IdentitiesIn(const Json& body)
{
    std::vector<std::string> identities;
    for (const std::string key : {"eUy", "eUy2", "eUy3", "dId"}) {
        const std::string id = body[key].Text();
        if (id.size() > longestIdentity)
            return {};
        if (!id.empty() && std::ranges::count(sharedIdentities, key + ":" + id) == 0)
            identities.push_back(key + ":" + id);
    }
    return identities;
}

// An account with a shared identity belongs to the device that has used it last. It gets that device's own
// identity of the same kind instead.
void ReplaceSharedIdentities(std::map<int, Player>& players, const std::vector<std::string>& identities,
                             const std::string& device)
{
    for (auto& [id, player] : players)
        for (std::string& old : player.identities)
            for (const std::string& identity : identities)
                if (player.device == device && std::ranges::count(sharedIdentities, old) > 0 &&
                    identity.starts_with(old.substr(0, old.find(':') + 1)))
                    old = identity;
}

// Signs players in, and collects the reply from all services.
class Login : public Service {
public:
    explicit Login(World& world) : Service(world, "login")
    {
        world.api.AddForEverybody("/api/login", [this](const Json& body) { return SignIn(body); });
    }

private:
    Json SignIn(const Json& body)
    {
        if (m_world.isMaintained)
            return Success({{"mae", 1}});
        const auto identities = IdentitiesIn(body);
        if (identities.empty())
            return Refusal();
        ReplaceSharedIdentities(m_world.players.All(), identities, body["dId"].Text());
        Player& player = m_world.players.Recognise(identities);
        if (player.isBanned)
            return Refusal(Refused::Banned);
        if (player.firstLogin == 0)
            player.firstLogin = player.lastLogin = Now();
        if (const std::string device = body["dId"].Text(); device != player.device) {
            player.device = device;
            for (const auto& service : m_world.services)
                service->OnDeviceChanged(player);
        }
        ReadUtcOffset(player, body["uOt"]);
        if (DaysSince(player.lastLogin, player) > 0)
            Record(player).Set("activeDays", Record(player)["activeDays"].Long(1) + 1);
        TakeOverGoods(player);
        for (const auto& service : m_world.services)
            service->EnterSeasons(player);
        for (const auto& service : m_world.services)
            service->ReadLogin(player, body);
        const Json reply = ReplyTo(player);
        player.lastLogin = Now();
        return reply;
    }

    // What was granted while its feature was off has waited among the player's other goods.
    void TakeOverGoods(Player& player) const
    {
        const Json goods = player.goods;
        for (const auto& [name, feature] : Features())
            for (const Json& good : goods)
                if (m_world.Feature(name) && !good.Has("id") &&
                    std::ranges::count(feature.goods, good["gTe"].Text()) > 0 &&
                    m_world.wallet.Charge(player, Json::Array({good})))
                    m_world.wallet.Grant(player, Json::Array({good}));
    }

    // Whoever plays every evening comes back a day later, even if that takes less than 24 hours.
    int64_t DaysSince(int64_t time, const Player& player) const
    {
        return player.DayAt(Now()) - player.DayAt(time);
    }

    // Whoever could change it more than once a day would pass one midnight after the other.
    void ReadUtcOffset(Player& player, const Json& sent) const
    {
        const int offset = std::clamp(sent.Int(player.utcOffset), leastUtcOffset, largestUtcOffset);
        if (offset == player.utcOffset || SecondsUntil(Record(player)["utcOffsetUntil"], secondsOfDay) > 0)
            return;
        player.utcOffset = offset;
        Record(player).Set("utcOffsetUntil", Now() + secondsOfDay);
    }

    Json ReplyTo(Player& player)
    {
        Json items = Json::Array();
        for (const Json& item : m_world.wallet.Owned(player, "I"))
            items.Add(item["id"].Text());
        Json reply = m_defaults;
        reply.Set("sts", "S")
            .Set("plr", Describe(player).Set("lTn", m_world.players.OpenSession(player)))
            .Set("lby", m_world.rooms.Lobby())
            .Set("iny", items)
            .Set("vLt", m_world.wallet.Owned(player, "V"));
        for (const auto& service : m_world.services)
            service->AddToLogin(player, reply);
        return reply;
    }

    Json Describe(Player& player) const
    {
        const Json games = Json::Array({
            Json::Object({{"gId", "G"}, {"nGs", player.ginGames}}),
            Json::Object({{"gId", "C"}, {"nGs", player.contractGames}}),
        });
        return Json(m_defaults["plr"])
            .Set("uky", player.id)
            .Set("cBe", player.coins)
            .Set("gBe", player.gems)
            .Set("lel", player.level)
            .Set("xTd", m_world.wallet.ExperienceOfLevel(player.level))
            .Set("xp", player.xp)
            .Set("iNTn", ReferralCode(player.id))
            .Set("rDs", DaysSince(player.firstLogin, player))
            .Set("dFLLn", DaysSince(player.lastLogin, player))
            .Set("aDs", Record(player)["activeDays"].Long(1))
            .Set("gSs", games)
            .Set("avr", player.avatar); // without one, the client generates an avatar and sends it
    }

    const Json m_defaults = ReadData("login.json");
};

const Registered<Login> registeredLogin;
}

}

#include "server/accounts/ReferralCode.h"
#include "server/services/Service.h"

namespace server {

namespace {

constexpr int64_t secondsOfDay = 24 * 3600;
constexpr size_t longestIdentity = 256;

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
        if (!id.empty())
            identities.push_back(key + ":" + id);
    }
    return identities;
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
        if (!m_world.closedBecause.empty())
            return Success({{"mae", 1}, {"nte", m_world.closedBecause}});
        const auto identities = IdentitiesIn(body);
        if (identities.empty())
            return Refusal();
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
        player.nextSeasonEnd = std::numeric_limits<int64_t>::max();
        for (const auto& service : m_world.services)
            service->EnterSeasons(player);
        for (const auto& service : m_world.services)
            service->ReadLogin(player, body);
        const Json reply = ReplyTo(player);
        player.lastLogin = Now();
        return reply;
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
        if (const std::string& notice = m_world.players.Notice(); !notice.empty())
            reply.Set("nte", notice);
        for (const auto& service : m_world.services)
            service->AddToLogin(player, reply);
        return reply;
    }

    Json Describe(const Player& player) const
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
            .Set("rDs", (Now() - player.firstLogin) / secondsOfDay)
            .Set("dFLLn", (Now() - player.lastLogin) / secondsOfDay)
            .Set("gSs", games)
            .Set("avr", player.avatar); // without one, the client generates an avatar and sends it
    }

    const Json m_defaults = ReadData("login.json");
};

const Registered<Login> registeredLogin;

}

}

#include "server/LocalServer.h"

#include "engine/core/Error.h"
#include "engine/data/Crypto.h"
#include "engine/data/Random.h"
#include "server/HttpServer.h"
#include "server/RestApi.h"
#include "server/Tables.h"
#include "server/World.h"
#include "server/commands/Commands.h"

#include <fstream>
#include <iterator>
#include <sstream>

namespace server {

namespace {

std::string ReadOwnFile(const std::string& name)
{
    std::ifstream file(SERVER_FOLDER "/" + name);
    if (!file)
        throw engine::Error("No file " SERVER_FOLDER "/" + name);
    return {std::istreambuf_iterator<char>(file), {}};
}

// Nobody else knows it.
std::string NewKey(size_t length)
{
    std::string key;
    while (key.size() < length) {
        const uint64_t bits = engine::data::SystemRandom();
        key += engine::data::ToHex({reinterpret_cast<const char*>(&bits), sizeof bits});
    }
    return key.substr(0, length);
}

struct Keys {
    std::string signing = NewKey(16);
    std::string censorship = NewKey(32);
    std::string censorshipFirstBlock = NewKey(16);
};

// The list of bad words, one a line in our file, as the client wants it.
std::string EncryptWords(const Keys& keys)
{
    Json words = Json::Array();
    std::istringstream lines(ReadOwnFile("words.txt"));
    for (std::string word; std::getline(lines, word);)
        words.Add(Json::Object({{"word", word}}));
    const std::string list = Json::Object({{"date", ""}, {"words", words}}).Write();
    const std::string line = engine::data::Encrypt(list, keys.censorship, keys.censorshipFirstBlock);
    return Json::Object({{"line", engine::data::ToBase64(line)}}).Write();
}

}

struct LocalServer::Parts {
    explicit Parts(const Options& options)
        : world(Players(options.accounts), Json::Parse(ReadOwnFile("offers.json"))),
          tables(world, troubles),
          api(world, keys.signing)
    {
        world.makesTesters = options.testers;
        AddLogin(api, world, tables);
        AddProfile(api, world);
        AddBonuses(api, world);
        AddServices(api);
        AddTesting(api, world);
    }

    Keys keys;
    World world;
    Troubles troubles;
    Tables tables;
    RestApi api;
    HttpServer http{SERVER_FOLDER "/content",
                    {{"/content/censorship.encrypted.json", EncryptWords(keys)}},
                    troubles,
                    [this](const HttpRequest& request) { return api.Answer(request); }};
    Json deployment;
};

LocalServer::LocalServer(const Options& options) : m_parts(std::make_unique<Parts>(options))
{
    const std::string address = "http://127.0.0.1:" + std::to_string(m_parts->http.Port());
    m_parts->deployment = Json::Object({
        {"game", Json::Object({{"host", "127.0.0.1"}, {"port", m_parts->tables.Port()}})},
        {"main", Json::Object({{"url", address + "/api"}})},
        {"second", Json::Object({{"url", address + "/services"}})},
        {"contentUrl", address + "/content/"},
        {"funnelUrl", address + "/funnel"},
        {"signingKey", m_parts->keys.signing},
        {"censorshipKey", m_parts->keys.censorship},
        {"censorshipFirstBlock", m_parts->keys.censorshipFirstBlock},
    });
}

LocalServer::~LocalServer()
{
    m_parts->troubles.End();
}

const Json& LocalServer::Deployment() const
{
    return m_parts->deployment;
}

void LocalServer::Cause(Trouble trouble)
{
    m_parts->troubles.Add(std::move(trouble));
}

void LocalServer::Calm()
{
    m_parts->troubles.Clear();
}

void LocalServer::SetMaintenance(bool isMaintained)
{
    const std::lock_guard lock(m_parts->world.mutex);
    m_parts->world.isMaintained = isMaintained;
    if (isMaintained)
        m_parts->tables.SendToAll("E7");
}

void LocalServer::EndSessions()
{
    const std::lock_guard lock(m_parts->world.mutex);
    m_parts->world.players.EndSessions();
}

void LocalServer::DropLines()
{
    m_parts->tables.CloseAll();
}

void LocalServer::SayToAll(const std::string& text)
{
    m_parts->tables.SendToAll(text);
}

std::vector<LocalServer::Received> LocalServer::TakeReceived()
{
    std::vector<Received> taken;
    for (const HttpRequest& request : m_parts->http.TakeReceived())
        taken.push_back({request.path, request.query, Json::TryParse(request.body), request.isRetry});
    return taken;
}

bool LocalServer::Change(int player, const std::function<void(Player&)>& change)
{
    const std::lock_guard lock(m_parts->world.mutex);
    Player* found = m_parts->world.players.Find(player);
    if (!found)
        return false;
    change(*found);
    m_parts->world.players.Save();
    return true;
}

}

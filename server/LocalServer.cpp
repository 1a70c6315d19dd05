/*
 * Puts a game's back end into one object: a World with its scheduler and services, an HTTP side
 * and a game socket, guarded by one mutex in State. ServeOnce gives the scheduler and both sockets
 * a turn, and Serve repeats it until nothing is left to do. Either the server's own thread drives
 * this in Run, or the owner calls Serve. Changes to the world go through Do, which then serves
 * what they caused and wakes the thread; Access adds the saving of accounts.
 */
#include "server/LocalServer.h"

#include "engine/core/Error.h"
#include "engine/data/Crypto.h"
#include "engine/data/Numbers.h"
#include "server/features/Seasons.h"
#include "server/match/GameServer.h"
#include "server/net/ContentFiles.h"
#include "server/net/HelpPages.h"

#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <algorithm>
#include <mutex>
#include <sstream>
#include <thread>

namespace server {

namespace {

using namespace std::chrono_literals;

constexpr std::string_view contentPrefix = "/content/";
constexpr int mostPassesPerServe = 1000; // a flooding peer must not keep Serve from returning

std::string NewKey(size_t length)
{
    // Each round adds 16 hex digits from 8 random bytes, so a key of 32 takes two rounds; length
    // counts digits, not bytes.
    std::string key;
    while (key.size() < length) {
        const uint64_t bits = engine::data::SystemRandom();
        key += engine::data::ToHex({reinterpret_cast<const char*>(&bits), sizeof bits});
    }
    return key.substr(0, length);
}

// The names are those that the deployment uses, so a server that is given an earlier deployment
// goes on with its keys. New ones stand in for keys that it lacks.
struct Keys {
    explicit Keys(const Json& earlier)
        : signing(earlier["signingKey"].Text(NewKey(16))),
          censorship(earlier["censorshipKey"].Text(NewKey(32))),
          censorshipFirstBlock(earlier["censorshipFirstBlock"].Text(NewKey(16)))
    {
    }

    std::string signing;
    std::string censorship;
    std::string censorshipFirstBlock;
};

// Returns 0, which stands for any port, unless the address names one.
int PortIn(const std::string& address)
{
    // The last colon stands before the port, if there is one: an address ending in ":8080/api"
    // gives 8080. With only the scheme's colon, the text up to the next slash is empty and gives
    // 0.
    const size_t colon = address.rfind(':');
    const std::string digits = address.substr(colon + 1, address.find('/', colon) - colon - 1);
    return engine::data::ParseNumber<int>(digits).value_or(0);
}

// Returns the list of bad words in the encrypted form that the client downloads. One that may be part of
// other words begins with "=" in the file, and stands between spaces in the list.
std::string EncryptWords(const Keys& keys)
{
    Json words = Json::Array();
    std::istringstream lines(ReadFile(ServerFolder() + "/data/words.txt"));
    for (std::string word; std::getline(lines, word);)
        words.Add(Json::Object({{"word", word.starts_with('=') ? ' ' + word.substr(1) + ' ' : word}}));
    const std::string list = Json::Object({{"date", ""}, {"words", words}}).Write();
    const std::string line = engine::data::Encrypt(list, keys.censorship, keys.censorshipFirstBlock);
    return Json::Object({{"line", engine::data::ToBase64(line)}}).Write();
}

// Its balance is about that of a player who has reached the level without paying (docs/economy.md).
AccountSetup AccountAt(int level)
{
    // At level 10 that is firstCoins + 50000 and firstGems + 100. The LL makes the product 64 bits
    // wide, so that a high level does not overflow an int.
    return {.level = level,
            .coins = firstCoins + 500LL * level * level,
            .gems = firstGems + 10 * level,
            .hasKeepsakes = true,
            .hasSeenIntroductions = false};
}

Player& RequirePlayer(World& world, int id)
{
    Player* player = world.players.Find(id);
    if (!player)
        throw engine::ArgumentError("There is no player " + std::to_string(id));
    return *player;
}

}

struct LocalServer::State {
    State(const Options& options, uint64_t seed);
    ~State();

    HttpReply Answer(const HttpRequest& request);
    bool ServeOnce();
    bool Serve();
    void Run(std::stop_token stop);
    void Wake() { eventfd_write(wakeUp, 1); }

    // Runs an action for a caller outside the server, and sends what it caused.
    void Do(const auto& action)
    {
        // The mutex is not recursive, so an action must not call a member of LocalServer that
        // locks it. If the action throws, nothing is served and the lock is released.
        const std::lock_guard lock(mutex);
        action();
        Serve();
        // The thread may be asleep in poll with a deadline or a list of sockets from before the
        // action.
        Wake();
    }

    std::mutex mutex; // guards all other members
    // The order matters: world takes its signing key from keys, and http takes the scheduler and
    // the faults. Destruction goes the other way, so http ends before what it uses.
    const Keys keys;
    Faults faults;
    World world;
    GameServer* game; // one of the world's services
    ContentFiles content{ContentFolder()};
    HttpServer http;
    Json deployment;
    int wakeUp = eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC);
    std::jthread thread;
};

LocalServer::State::State(const Options& options, uint64_t seed)
    : keys(options.earlier),
      world(options.clock, seed, options.accounts, keys.signing),
      http(world.scheduler, faults, PortIn(options.earlier["main"]["url"].Text()),
           std::bind_front(&State::Answer, this))
{
    world.makesTesters = options.testers;
    world.campaigns.Run(options.campaigns);
    auto gameServer =
        std::make_unique<GameServer>(world, faults, seed, options.earlier["game"]["port"].Int());
    game = gameServer.get();
    world.services.push_back(std::move(gameServer));
    world.RunFeatures(options.features);
    // Sessions are resumed only when an earlier deployment, and with it the keys and ports, is
    // given.
    if (options.earlier)
        world.players.ResumeSessions();
    if (options.level)
        world.players.StartNewAccountsWith(AccountAt(*options.level));
    content.AddText("censorship.encrypted.json", [this] { return EncryptWords(keys); });
    content.AddText("Splash/splash_config.json", [this, looks = ReadData("splash.json")["looks"]] {
        return LookAt(looks, world.scheduler.Seconds()).Write();
    });

    const std::string address = "http://127.0.0.1:" + std::to_string(http.Tcp().Port());
    deployment = Json::Object({
        {"game", Json::Object({{"host", "127.0.0.1"}, {"port", game->Socket().Tcp().Port()}})},
        {"main", Json::Object({{"url", address + "/api"}})},
        {"second", Json::Object({{"url", address + "/services"}})},
        {"contentUrl", address + std::string(versionPrefix) + content.Version() + std::string(contentPrefix)},
        {"contentVersion", content.Version()},
        {"slotsUrl", address + "/slots/"},
        {"funnelUrl", address + "/funnel"},
        {"helpUrl", address + "/help"},
        {"supportUrl", address + "/support"},
        {"impressionsUrl", address + "/tracking/impressions"},
        {"clicksUrl", address + "/tracking/clicks"},
        {"signingKey", keys.signing},
        {"censorshipKey", keys.censorship},
        {"censorshipFirstBlock", keys.censorshipFirstBlock},
    });
    // Started last, because Run uses everything above at once. Without it the server does nothing
    // until a caller serves it.
    if (options.ownThread)
        thread = std::jthread(std::bind_front(&State::Run, this));
}

LocalServer::State::~State()
{
    // Without a thread there is nothing to stop, and this is false. The wake ends the poll, which
    // could otherwise last up to a second, and wakeUp is closed only once the thread no longer
    // polls it.
    if (thread.request_stop()) {
        Wake();
        thread.join();
    }
    close(wakeUp);
}

HttpReply LocalServer::State::Answer(const HttpRequest& request)
{
    if (request.method == "POST")
        return world.api.Answer(request);
    // "/content/a.json" asks for "a.json" here; what is neither a POST nor below the prefix goes
    // to the help pages.
    if (request.path.starts_with(contentPrefix))
        return content.Get(request.path.substr(contentPrefix.size()));
    return HelpPageAt(request.path);
}

bool LocalServer::State::ServeOnce()
{
    // With || a busy scheduler would keep the sockets from their turn; |= runs all three.
    bool isActive = world.scheduler.RunDue();
    isActive |= http.Tcp().Serve();
    isActive |= game->Socket().Tcp().Serve();
    return isActive;
}

bool LocalServer::State::Serve()
{
    // One source can give work to another, so a single pass may not be enough. At the limit this
    // returns with work left, which the next call takes up.
    int passes = 0;
    while (passes < mostPassesPerServe && ServeOnce())
        ++passes;
    return passes > 0;
}

void LocalServer::State::Run(std::stop_token stop)
{
    while (!stop.stop_requested()) {
        std::vector<pollfd> descriptors{{wakeUp, POLLIN, 0}};
        Duration wait{};
        // The lock lasts to the end of the if statement, so callers get in while the thread polls.
        // After an active pass the wait is 0 and only wakeUp is listed, so the loop comes round at
        // once.
        if (const std::lock_guard lock(mutex); !ServeOnce()) {
            http.Tcp().ListDescriptors(descriptors);
            game->Socket().Tcp().ListDescriptors(descriptors);
            wait = std::clamp<Duration>(world.scheduler.RealTimeUntilNext().value_or(1s), 0s, 1s);
        }
        // Rounded up, since 0.3 ms cut to 0 would keep the loop spinning.
        poll(descriptors.data(), descriptors.size(),
             int(std::chrono::ceil<std::chrono::milliseconds>(wait).count()));
        eventfd_t ignored;
        // Resets the counter, or each later poll would return at once. It does not block when
        // there was no wake.
        eventfd_read(wakeUp, &ignored);
    }
}

LocalServer::LocalServer(const Options& options)
    : m_state(std::make_unique<State>(options, options.seed.value_or(engine::data::SystemRandom())))
{
}

LocalServer::~LocalServer() = default;

const Json& LocalServer::Deployment() const
{
    // Read without the mutex, since only the constructor writes it.
    return m_state->deployment;
}

Json LocalServer::Configure(const Json& shipped) const
{
    // Cuts off the last part of the path, so "host/api" becomes "host"; an empty address stays
    // empty.
    const auto rootOf = [](const Json& configuration) {
        const std::string url = configuration["main"]["url"].Text();
        return url.substr(0, url.rfind('/'));
    };
    // The pages that it names, such as the store's, lie at this server too.
    std::string text = shipped.Write();
    const std::string from = rootOf(shipped), to = rootOf(Deployment());
    // An empty root would match everywhere and the loop would not end. Going on behind the
    // inserted text keeps a new root that contains the old one from being replaced again.
    for (size_t at = 0; !from.empty() && (at = text.find(from, at)) != text.npos; at += to.size())
        text.replace(at, from.size(), to);
    Json configuration = Json::Parse(text);
    for (const auto& [key, value] : Deployment().Members())
        configuration.Set(key, value);
    return configuration;
}

bool LocalServer::Serve()
{
    const std::lock_guard lock(m_state->mutex);
    m_state->Wake();
    return m_state->Serve();
}

void LocalServer::Advance(Duration duration)
{
    m_state->Do([&] {
        m_state->Serve(); // what has arrived belongs to the time before
        m_state->world.scheduler.Advance(duration);
    });
}

Time LocalServer::Now() const
{
    const std::lock_guard lock(m_state->mutex);
    return m_state->world.scheduler.Now();
}

bool LocalServer::HasOwnThread() const
{
    return m_state->thread.joinable();
}

LocalServer::TrafficReport LocalServer::Traffic() const
{
    const std::lock_guard lock(m_state->mutex);
    return {m_state->http.HeldRequests(), m_state->game->Socket().TrafficOfConnections()};
}

std::vector<LocalServer::Received> LocalServer::TakeReceived()
{
    const std::lock_guard lock(m_state->mutex);
    std::vector<Received> taken;
    for (const HttpRequest& request : m_state->http.TakeReceived())
        taken.push_back(
            {request.path, request.query, Json::TryParse(request.body), request.headers.contains("retry")});
    return taken;
}

void LocalServer::Inject(Fault fault)
{
    const std::lock_guard lock(m_state->mutex);
    m_state->faults.Add(std::move(fault));
}

void LocalServer::ClearFaults()
{
    const std::lock_guard lock(m_state->mutex);
    m_state->faults.Clear();
}

void LocalServer::SetFaultPolicy(FaultPolicy policy)
{
    const std::lock_guard lock(m_state->mutex);
    m_state->faults.SetPolicy(std::move(policy));
}

Distances LocalServer::SetDistances(const Distances& distances)
{
    const std::lock_guard lock(m_state->mutex);
    return std::exchange(m_state->faults.distances, distances);
}

void LocalServer::SetExperiment(const std::string& id, int group)
{
    Access([&](World& world) { world.experiments[id] = group; });
}

void LocalServer::SetMaintenance(bool isMaintained)
{
    // The flag is set first, so a client that asks again on receiving the message already meets
    // it.
    Access([&](World& world) { world.isMaintained = isMaintained; });
    if (isMaintained)
        SendToAll("E7");
}

void LocalServer::EndSessions()
{
    Access([](World& world) { world.players.EndSessions(); });
}

void LocalServer::DropConnections()
{
    m_state->Do([this] {
        m_state->Serve(); // accepts the connections that wait
        TcpServer& tcp = m_state->game->Socket().Tcp();
        for (const ConnectionId id : tcp.Connections())
            tcp.Close(id);
    });
}

void LocalServer::SendToAll(const std::string& text)
{
    m_state->Do([&] {
        // Lets waiting connections in first, or they would miss the text.
        m_state->Serve();
        GameSocket& socket = m_state->game->Socket();
        for (const ConnectionId id : socket.Tcp().Connections())
            socket.Send(id, text);
    });
}

void LocalServer::Prepare(const AccountSetup& setup)
{
    Access([&](World& world) { world.players.Prepare(setup); });
}

int LocalServer::CreateAccount(const std::string& device, const AccountSetup& setup)
{
    int id = 0;
    Access([&](World& world) {
        Player& player = world.players.Create(setup);
        // Added before Access saves, so the identity is there when the accounts are stored. Only
        // the id leaves, as the reference is not for use outside the lock.
        player.identities.push_back("dId:" + device);
        id = player.id;
    });
    return id;
}

Player LocalServer::Account(int player) const
{
    const std::lock_guard lock(m_state->mutex);
    // The copy is made while the lock is still held.
    return RequirePlayer(m_state->world, player);
}

void LocalServer::Change(int player, const std::function<void(Player&)>& change)
{
    // An unknown id throws before change is called, and nothing is saved.
    Access([&](World& world) { change(RequirePlayer(world, player)); });
}

void LocalServer::Grant(int player, const Json& goods)
{
    Access([&](World& world) { world.wallet.Grant(RequirePlayer(world, player), goods); });
}

void LocalServer::PrepareMatch(const MatchSetup& setup)
{
    // Uses Do directly, so unlike Access it does not save the accounts.
    m_state->Do([&] { m_state->game->Prepare(setup); });
}

std::optional<MatchState> LocalServer::MatchOf(int player) const
{
    const std::lock_guard lock(m_state->mutex);
    const Match* match = m_state->game->MatchOf(player);
    return match ? std::optional(match->State()) : std::nullopt;
}

bool LocalServer::HasMatchToReturnTo() const
{
    const std::lock_guard lock(m_state->mutex);
    return m_state->game->HasMatchToReturnTo();
}

void LocalServer::RunFeatures(const std::vector<std::string>& names)
{
    Access([&](World& world) { world.RunFeatures(names); });
}

void LocalServer::RunCampaigns(const std::vector<std::string>& names)
{
    Access([&](World& world) { world.campaigns.Run(names); });
}

void LocalServer::AddCampaign(const std::string& name, const Json& campaign)
{
    Access([&](World& world) { world.campaigns.Add(name, campaign); });
}

void LocalServer::Access(const std::function<void(World&)>& action)
{
    m_state->Do([&] {
        // The accounts are saved before Do serves, so the change is stored before its results are
        // sent.
        action(m_state->world);
        m_state->world.SaveAccounts();
    });
}

}

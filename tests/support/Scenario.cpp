/*
 * Runs the program under test and offers steps that mix driving the screen with direct changes to
 * the server's data. The fixture names its driver after the running test, and Complete fills in
 * the options before the driver is built. TearDown stops the game and turns the collected problems
 * into test failures. The driver's destructor then resets state that the whole process shares, so
 * that the next test starts afresh.
 */
#include "support/Scenario.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/base/Deployment.h"
#include "engine/scene/Screen.h"
#include "engine/scene/World.h"
#include "server/World.h"
#include "support/Environment.h"

#include <iostream>

namespace {

app::Driver::Options Complete(app::Driver::Options options, const std::string& name)
{
    // Values that the user has set are kept.
    setenv("SDL_VIDEODRIVER", "dummy", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    // A seed other than the default wins over SCENARIO_SEED. A test that passes the default value
    // itself still gets the one from the environment.
    const bool isChosen = options.seed != app::Driver::Options().seed;
    if (const char* seed = std::getenv("SCENARIO_SEED"); seed && !isChosen)
        options.seed = std::strtoull(seed, nullptr, 10);

    const auto build = std::filesystem::path(madeAssetsFolder).parent_path();
    options.screenshots = build / "screenshots" / name;
    options.artCache = build / "art";
    // Clears the pictures of the test's last run. The art cache is shared between tests and stays.
    std::filesystem::remove_all(options.screenshots);
    return options;
}

std::string NameOfTest()
{
    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    std::string name = std::string(test.test_suite_name()) + "." + test.name();
    // Parameterized tests have slashes in their names, which would make nested folders:
    // "All/Store" and "Opens/0" give "All.Store.Opens.0".
    std::ranges::replace(name, '/', '.');
    return name;
}

}

TestDriver::TestDriver(const std::string& name, Options options) : Driver(Complete(std::move(options), name))
{
    using namespace std::chrono_literals;
    Server().SetDistances({.main = 300ms, .second = 150ms, .game = 80ms, .files = 100ms});
}

TestDriver::~TestDriver()
{
    Stop();
    {
        const engine::World world; // the screen needs a world to notify
        engine::Screen::SetWindow(1600, 900);
    }
    if (std::getenv("SCENARIO_LOG"))
        std::cout << Log();
    UseProgramDataFolder();
    common::Deployment::Current() = {};
}

Scenario::Scenario(app::Driver::Options options) : m_game(NameOfTest(), std::move(options)) {}

void Scenario::TearDown()
{
    // Stops first, so that problems which arise while stopping are reported too.
    m_game.Stop();
    for (const std::string& problem : m_game.TakeProblems())
        ADD_FAILURE() << problem;
}

int64_t Scenario::Owned(std::string_view code, int id)
{
    // The first matching entry counts; without one the result is 0.
    for (const engine::data::Json& entry : Account().goods)
        if (entry["gTe"].Text() == code && entry["id"].Int() == id)
            return entry["quy"].Long();
    return 0;
}

void Scenario::ChangeRecord(const std::string& service,
                            const std::function<void(engine::data::Json&)>& change)
{
    m_server.Change(app::Driver::playerId,
                    [&](server::Player& account) { change(account.records[service]); });
}

void Scenario::ExpectBalancesOfServer()
{
    const server::Player account = Account();
    EXPECT_EQ(cardGames::SignedInPlayer()->GetCoins(), account.coins);
    EXPECT_EQ(cardGames::SignedInPlayer()->GetGemBalance(), account.gems);
}

void Scenario::ApproachNextLevel()
{
    m_server.Access([](server::World& world) {
        // The server must already know the player, as Find's result is used unchecked.
        server::Player& account = *world.players.Find(app::Driver::playerId);
        // One point short: if the level takes 100, the account gets 99.
        account.xp = world.wallet.ExperienceOfLevel(account.level) - 1;
    });
}

void Scenario::StartInLobby(app::Setup setup)
{
    m_game.Start(std::move(setup));
    WaitForLobby();
}

void Scenario::ComeBackAfter(double seconds, const std::function<void()>& meanwhile)
{
    m_game.Stop();
    m_game.Skip(seconds);
    // Runs while the game is stopped, so the player meets the changes on signing in again.
    if (meanwhile)
        meanwhile();
    m_game.Restart();
    WaitForLobby();
}

void Scenario::Save(const std::string& name, double after)
{
    m_game.Run(after);
    m_game.Screenshot(name);
}

void Scenario::FailRequest(const std::string& service, const std::string& command)
{
    // The prefix decides: a command that starts with "get" fails three times, any other once.
    m_server.Inject({.where = "/services/" + service + "/" + command,
                     .times = command.starts_with("get") ? 3 : 1,
                     .status = 500});
}

void Scenario::WaitForLobby(double limit)
{
    // The limit applies to both waits separately, so together they may take twice as long.
    m_game.Wait("Lobby Canvas", limit);
    m_game.WaitGone("WelcomeOverlay", limit);
}

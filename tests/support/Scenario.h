#pragma once

#include "app/driver/Driver.h"
#include "server/LocalServer.h"

// A Driver that leaves the test program as it found it. Its screenshots go into the folder screenshots/NAME
// of the build.
class TestDriver final : public app::Driver {
public:
    explicit TestDriver(const std::string& name, Options options = {});
    ~TestDriver();
};

// The fixture of tests that play the whole program (docs/scripts.md). A test fails if a step of the driver
// fails, if the console has an error that was not expected, or if a screenshot shows a faulty label.
//
//     using Store = Scenario;
//
//     TEST_F(Store, OpensFromTheHeader)
//     {
//         m_game.Start({.level = 12, .coins = 5000});
//         m_game.Click("BuyCoins");
//         m_game.Wait("IMSCashierPopup");
//     }
class Scenario : public testing::Test {
protected:
    using Exit = app::Driver::Exit;
    using Key = engine::render::Key;

    // Screenshots go into the folder screenshots/SUITE.TEST of the build.
    explicit Scenario(app::Driver::Options options = {});
    void TearDown() override;

    // Starts the game for a returning player and waits until the welcome overlay has gone.
    void StartInLobby(app::Setup setup = {});
    void WaitForLobby(double limit = app::Driver::patience);
    // Signs in again after some time, and after what happens meanwhile.
    void ComeBackAfter(double seconds, const std::function<void()>& meanwhile = {});
    // Takes a screenshot once the screen has come to rest.
    void Save(const std::string& name, double after = 1);

    // Lets each attempt to send a feature's request fail. One that only reads is sent three times.
    void FailRequest(const std::string& service, const std::string& command);

    // What the server knows of the player.
    server::Player Account() { return m_server.Account(app::Driver::playerId); }
    // The player's goods of this code.
    int64_t Owned(std::string_view code, int id = 0);
    // Changes what a service keeps of the player.
    void ChangeRecord(const std::string& service, const std::function<void(engine::data::Json&)>& change);
    // Checks that the client has the same coins and gems.
    void ExpectBalancesOfServer();
    // The next match that the player wins brings a level.
    void ApproachNextLevel();

    TestDriver m_game;
    server::LocalServer& m_server = m_game.Server();
};

// Coins that a request leaves in doubt for longer than its own attempts.
#include "scenarios/faults/PatientPlayer.h"

#include "common/store/TestStore.h"
#include "engine/data/Files.h"
#include "rummy/match/MatchServices.h"

using namespace std::chrono_literals;
using namespace rummy;

namespace {

constexpr int pointsTable = 222; // quitting costs more than the buy-in
constexpr int64_t costOfQuitting = 750 + 25 * 15;

class LooseEnds : public Gin {
protected:
    void SetUp() override { IgnoreReportsOfInjectedFaults(game); }
    void QuitWithoutConnection()
    {
        player.Join(pointsTable, {.firstMover = server::North});
        player.WaitForTurn();
        game.Key(Key::Back);
        game.PointOn("QuitPopup/Quit");
        GameServer().Disconnect();
        game.Click("QuitPopup/Quit");
        WaitForLobby();
    }

    PatientPlayer patient{game};
};

}

TEST_F(LooseEnds, AQuitWithoutConnectionReachesTheServerFromTheLobby)
{
    StartInLobby();
    server.Inject({.where = "C8", .cut = true});
    server.Inject({.where = "C7", .cutAfter = true});
    QuitWithoutConnection();
    game.WaitUntil([&] { return !patient.IsMatchRunning(); }, "the end of the match", 20);
    game.Run(10);
    patient.CheckLobby();
    EXPECT_EQ(Account().coins, 50'000 - costOfQuitting);
}

TEST_F(LooseEnds, AQuitThatHasNotArrivedIsDroppedWhenThePlayerIsBackAtTheTable)
{
    StartInLobby();
    server.Inject({.where = "C7", .times = 99, .cut = true});
    QuitWithoutConnection();
    game.Run(3);
    const int match = player.Match().id;
    player.Join(pointsTable);
    server.ClearFaults();
    game.Run(15);
    EXPECT_EQ(player.Match().id, match);
    EXPECT_LT(player.WaitForTurn(), Turn::RoundOver);
}

TEST_F(LooseEnds, APurchaseThatAnotherAccountHasReceivedIsConfirmedWithoutAWord)
{
    StartInLobby();
    server.Inject({.where = "/api/purchase", .times = 3, .cutAfter = true});
    for (const char* path : {"BuyCoins", "CashierItem2/Button", "TestStoreDialog/Buy"})
        game.Click(path);
    game.Wait("PurchaseFailedPopup");
    game.Stop(Exit::Kill);
    ASSERT_EQ(Account().coins, 100'000);

    const int other = server.CreateAccount(Account().device, {.level = 10, .coins = 700});
    server.Change(app::Driver::PlayerId, [](server::Player& account) { account.identities.clear(); });
    Json pending = Json::Array(); // as a store returns it that does not know the buyer
    for (const Json& purchase : Json::Parse(*engine::data::ReadFile(TestStore::PendingFile)))
        pending.Add(Json(purchase).Set("account", ""));
    ASSERT_EQ(pending.Count(), 1);
    engine::data::WriteFile(TestStore::PendingFile, pending.Write());
    game.Restart();
    WaitForLobby();
    game.Run(3);
    EXPECT_FALSE(Popups().IsPopupShown());
    EXPECT_EQ(engine::data::ReadFile(TestStore::PendingFile), "[]");
    EXPECT_EQ(server.Account(other).coins, 700);
    patient.CheckLobby();
}

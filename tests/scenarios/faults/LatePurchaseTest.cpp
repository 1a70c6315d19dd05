// Purchases that are in doubt for longer than the attempts of their request.
#include "scenarios/faults/PatientPlayer.h"

#include "common/store/TestStore.h"
#include "engine/data/Files.h"
#include "rummy/match/MatchServices.h"

using namespace std::chrono_literals;
using namespace rummy;

namespace {

class LatePurchase : public Gin {
protected:
    void SetUp() override { IgnoreReportsOfInjectedFaults(m_game); }
    PatientPlayer m_patient{m_game};
};

}

TEST_F(LatePurchase, TheReceiptOfALatePurchaseIsTheLastWordOnIt)
{
    StartInLobby();
    // Three cut answers use up the attempts of the first request. A later one gets through, so the
    // receipt comes without another click on Buy.
    m_server.Inject({.where = "/api/purchase", .times = 3, .cutAfter = true});
    for (const char* path : {"BuyCoins", "CashierItem2/Button", "TestStoreDialog/Buy"})
        m_game.Click(path);
    m_game.Wait("PurchaseFailedPopup");
    m_game.Click("GoodsReceivedPopup/OK", 40);
    m_game.WaitGone("GoodsReceivedPopup");
    // Gives a late failure popup time to appear, or the check after it would prove little.
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("PurchaseFailedPopup"));
}

TEST_F(LatePurchase, APurchaseThatAnotherAccountHasReceivedIsConfirmedWithoutAWord)
{
    StartInLobby();
    m_server.Inject({.where = "/api/purchase", .times = 3, .cutAfter = true});
    for (const char* path : {"BuyCoins", "CashierItem2/Button", "TestStoreDialog/Buy"})
        m_game.Click(path);
    m_game.Wait("PurchaseFailedPopup");
    m_game.Stop(Exit::Kill);
    ASSERT_EQ(Account().coins, 100'000);

    // The new account gets the device and the old one loses its identities, so the next sign-in on
    // this device leads to the new one.
    const int other = m_server.CreateAccount(Account().device, {.level = 10, .coins = 700});
    m_server.Change(app::Driver::playerId, [](server::Player& account) { account.identities.clear(); });
    Json pending = Json::Array(); // as a store returns it that does not know the buyer
    for (const Json& purchase : Json::Parse(*engine::data::ReadFile(TestStore::pendingFile)))
        pending.Add(Json(purchase).Set("account", ""));
    // With nothing pending, the checks below would pass without a purchase having been confirmed.
    ASSERT_EQ(pending.Count(), 1);
    engine::data::WriteFile(TestStore::pendingFile, pending.Write());
    m_game.Restart();
    WaitForLobby();
    m_game.Run(3);
    EXPECT_FALSE(Popups().IsPopupShown());
    // An empty list means that the purchase is no longer pending, and the 700 coins show that the
    // other account got nothing for it.
    EXPECT_EQ(engine::data::ReadFile(TestStore::pendingFile), "[]");
    EXPECT_EQ(m_server.Account(other).coins, 700);
    m_patient.CheckLobby();
}

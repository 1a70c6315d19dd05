// Coins that a request leaves in doubt for longer than its own attempts.
#include "scenarios/faults/PatientPlayer.h"

#include "common/store/TestStore.h"
#include "engine/data/Files.h"
#include "engine/scene/World.h"
#include "foundation/RequestSignature.h"
#include "rummy/match/MatchServices.h"

using namespace std::chrono_literals;
using namespace rummy;

namespace {

// Each test puts coins, gems or a purchase into the account without the client having learned of
// it, and then checks which event makes the client catch up: a doubted request, the focus of the
// window, a late receipt or a restart. Account() is the server's view and Models() the client's,
// so a test passes when the two agree again.
class LooseEnds : public Gin {
protected:
    void SetUp() override { IgnoreReportsOfInjectedFaults(m_game); }
    PatientPlayer m_patient{m_game};
};

}

TEST_F(LooseEnds, WhatARequestWithoutAnAnswerHasBroughtIsTold)
{
    StartInLobby();
    m_patient.ReachLobby();
    // With 25,000 the popup names 75,000 as the new balance. The pass with 0 raises the same doubt
    // without any change, so the sign-in has nothing to tell and the popup must stay away.
    for (const int64_t prize : {25'000, 0}) {
        m_server.Change(app::Driver::playerId, [&](server::Player& account) { account.coins += prize; });
        foundation::RequestSignature::OutcomeUnknown.Raise("claimPrize");
        m_game.Wait("WelcomeOverlay");
        WaitForLobby();
        Save(Format("prize-{0}", prize), 2);
        EXPECT_EQ(m_game.IsVisible("MessagePopup/[*You now have*75,000*]"), prize > 0);
        m_patient.ReachLobby();
        m_patient.CheckLobby();
    }
}

TEST_F(LooseEnds, AGiftOfSupportIsThereWhenThePlayerComesBackToTheWindow)
{
    StartInLobby();
    m_patient.ReachLobby();
    m_server.Change(app::Driver::playerId, [](server::Player& account) {
        account.coins += 700;
        account.gems += 30;
    });
    engine::World::Current().OnFocusGained.Raise();
    m_game.Run(2);
    m_patient.CheckLobby();
    EXPECT_EQ(Models().user->GetGemBalance(), Account().gems);
}

TEST_F(LooseEnds, TheReceiptOfALatePurchaseIsTheLastWordOnIt)
{
    StartInLobby();
    // With cutAfter the server has carried out the request when the connection breaks. Three cuts
    // use up the attempts, so the client reports a failure although the purchase has succeeded.
    m_server.Inject({.where = "/api/purchase", .times = 3, .cutAfter = true});
    for (const char* path : {"BuyCoins", "CashierItem2/Button", "TestStoreDialog/Buy"})
        m_game.Click(path);
    m_game.Wait("PurchaseFailedPopup");
    m_game.Click("GoodsReceivedPopup/OK", 40);
    m_game.WaitGone("GoodsReceivedPopup");
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("PurchaseFailedPopup"));
}

TEST_F(LooseEnds, APurchaseThatAnotherAccountHasReceivedIsConfirmedWithoutAWord)
{
    StartInLobby();
    m_server.Inject({.where = "/api/purchase", .times = 3, .cutAfter = true});
    for (const char* path : {"BuyCoins", "CashierItem2/Button", "TestStoreDialog/Buy"})
        m_game.Click(path);
    m_game.Wait("PurchaseFailedPopup");
    m_game.Stop(Exit::Kill);
    ASSERT_EQ(Account().coins, 100'000);

    const int other = m_server.CreateAccount(Account().device, {.level = 10, .coins = 700});
    // Without its identities the first account is no longer found by this device, so the restart
    // signs in to the other one.
    m_server.Change(app::Driver::playerId, [](server::Player& account) { account.identities.clear(); });
    Json pending = Json::Array(); // as a store returns it that does not know the buyer
    for (const Json& purchase : Json::Parse(*engine::data::ReadFile(TestStore::pendingFile)))
        pending.Add(Json(purchase).Set("account", ""));
    ASSERT_EQ(pending.Count(), 1);
    engine::data::WriteFile(TestStore::pendingFile, pending.Write());
    m_game.Restart();
    WaitForLobby();
    m_game.Run(3);
    EXPECT_FALSE(Popups().IsPopupShown());
    // An empty list means that the purchase is confirmed, while the 700 coins below show that it
    // wasn't credited a second time.
    EXPECT_EQ(engine::data::ReadFile(TestStore::pendingFile), "[]");
    EXPECT_EQ(m_server.Account(other).coins, 700);
    m_patient.CheckLobby();
}

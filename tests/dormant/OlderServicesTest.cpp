// Parts of the lobby and the store that this game doesn't use, in the running game.
#include "support/ReadTemplate.h"
#include "support/Scenario.h"
#include "support/ScriptedSocialNetwork.h"

#include "cardGames/contests/ContestsController.h"
#include "dormant/cardGames/contests/ContestHeaderView.h"
#include "dormant/cardGames/store/PurchaseControllerFacebook.h"

namespace olderServicesTest {

using engine::data::Format;
using OlderServices = Scenario;

TEST_F(OlderServices, APaymentOnTheSocialNetworkEndsOnce)
{
    StartInLobby();
    ScriptedSocialNetwork network;
    // One reply for each purchase below, in this order: the user closes the dialog, the payment is
    // merely initiated, the payment is completed.
    network.replies = {{.error = "closed", .cancelled = true},
                       {.raw = R"({"status":"initiated"})"},
                       {.raw = R"({"status":"completed","payment_id":12,"signed_request":"proof"})"}};
    // Prepared before the purchases start, because the completed payment goes on to the game's
    // server. The balance of 777 in this reply is the number expected in the result of p3.
    m_server.Inject({.where = "/api/purchase",
                     .reply = R"({"purchase":{"sts":"S","cBe":777,"rGs":[{"gTe":"C","quy":500}]}})"});
    cardGames::PurchaseControllerFacebook store;
    std::string ended;
    // Writes every result as one entry ending in a semicolon, so a purchase that reported twice,
    // or not at all, would change the text. The balance is added on success alone.
    store.OnPurchaseCompletedCallback.Add(&store, [&](const cardGames::PurchaseResult& result) {
        ended += result.package.id + (result.success ? Format(" {0}", result.newCoinsBalance) : "") +
                 (result.failReason == common::PurchaseFailReason::UserCancelled ? " cancelled" : "") +
                 (result.latePayment ? " late" : "") + ";";
    });
    // The second of running time lets a purchase report its end before the next one takes the
    // following reply.
    for (const char* package : {"p1", "p2", "p3"}) {
        store.MakePurchase(package, "1");
        m_game.Run(1);
    }
    // An initiated payment ends as late and without success, so p2 shows no balance.
    EXPECT_EQ(ended, "p1 cancelled;p2 late;p3 777;");
}

TEST_F(OlderServices, AContestsHeaderCountsThePrizesThatWait)
{
    // Asks for the controller at each use, so that no reference to it is held while the player is
    // away.
    const auto contests = [] { return cardGames::ContestsController::Instance(); };
    StartInLobby({.level = 10, .features = {"contests"}});
    // Read before the player leaves and copied into the change below, which needs the id as a key.
    const int won = contests()->contests.OngoingContests().front()->id;
    ComeBackAfter(3 * 3600, [=, this] {
        ChangeRecord("contests", [&](engine::data::Json& record) {
            // Doubled braces stand for single ones in Format. For contest 7 the text becomes {"7":
            // {"points": 9000000}}.
            record.Set("entries",
                       engine::data::Json::Parse(Format(R"({{"{0}": {{"points": 9000000}}}})", won)));
        });
    });
    m_game.Wait("ContestWinPopup");
    // The attributes of the view name its parts by their path below the header, so they must match
    // the objects written here.
    const auto header = ReadTemplate(R"(
        <object name="Header of a contest">
          <ContestHeaderView contestTimerView="Time" contestJackPotView="Pool" unclaimedCounter="Counter" unclaimedCounterText="Counter/Text"/>
          <object name="Time"><ContestTimerView timerText="Text" calculatingMask="Mask"/><label name="Text"/><object name="Mask"/></object>
          <label name="Pool"><ContestJackPotView/></label>
          <object name="Counter"><label name="Text"/></object>
        </object>)")
                            ->Make();
    const auto view = header->Get<cardGames::ContestHeaderView>();
    view->SetData(contests()->contests.AllContests().front());
    EXPECT_EQ(header->Need<engine::ui::LabelBase>("Counter/Text")->Text(), "1");
    m_game.Click("ContestWinPopup/Claim");
    m_game.WaitGone("ContestWinPopup");
    // The prize has been claimed, and the test asks the view to count again. With nothing waiting
    // the counter is switched off instead of showing 0.
    view->SetUnclaimedCounterState();
    EXPECT_FALSE(header->Find("Counter")->IsActive());
}

}

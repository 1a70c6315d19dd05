// The quests, from the lock to the last prize.
#include "support/ChangeReply.h"
#include "support/MatchScenario.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/quests/ProgressView.h"
#include "cardGames/quests/QuestStageRewardPopup.h"
#include "cardGames/quests/QuestStoredValues.h"
#include "cardGames/quests/QuestsController.h"
#include "common/marketing/IMSController.h"
#include "common/models/ModelParser.h"
#include "common/popups/PopupManager.h"
#include "engine/data/Files.h"
#include "engine/device/Reports.h"
#include "engine/scene/Screen.h"
#include "engine/ui/ScrollView.h"
#include "foundation/Wording.h"
#include "rummy/match/MatchEnding.h"
#include "rummy/match/Reconnection.h"
#include "rummy/startup/LobbyController.h"
#include "server/Files.h"
#include "server/net/MakeZip.h"

#include <numeric>
#include <regex>

namespace {

using engine::data::Json;

constexpr int countingTable = 220; // to 50 points, buy-in 500
constexpr int otherTable = 7;      // its buy-in is too low
constexpr const char* popup = "QuestStagesHolder";

// A quest lives in a record on the server, and most tests write that record and sign in again so
// that the client reads it. Design 0 is the boost quest, whose stages are collected with buttons.
// Design 1 is the original quest, which pays its stages at the end of a match and offers the last
// prize in a popup. In the boost quest used here the first stage ends at 40 points and the second
// at 90.
class Quests : public MatchScenario {
protected:
    // Level 10 is the level at which quests open, so the default has them unlocked without the
    // announcement of a new level.
    void Start(int level = 10) { StartInLobby({.level = level, .isTester = true, .features = {"quests"}}); }
    // Signs in again with another state of the quest.
    void ComeBackWith(const std::map<std::string, Json>& changes)
    {
        // The record changes while the player is away. The sign-in that follows reads the new
        // state, and no old answer can overwrite it.
        ComeBackAfter(0, [&] { SetRecord(changes); });
    }
    void SetRecord(const std::map<std::string, Json>& changes)
    {
        // The client learns nothing of this until it asks again. AFailedClaimGivesTheButtonsBack
        // relies on that to play a second device.
        m_server.Change(app::Driver::playerId, [&](server::Player& account) {
            for (const auto& [key, value] : changes)
                account.records["quests"].Set(key, value);
        });
    }
    Json Record() { return Account().records["quests"]; }
    // The server lists these quests, which are made from the present one.
    void List(const std::function<Json(const Json& present)>& quests)
    {
        // The quests are made anew for each answer from the first quest that the server would have
        // sent. The function is copied into the injection because it is called long after List has
        // returned. Clear the faults before another List, or the older change may still take part.
        m_server.Inject({.where = "/services/quests/getQuests",
                         .times = 99,
                         .change = ChangeReply(
                             [=](Json& reply) { reply.Set("uQDa", quests(reply["uQDa"][size_t(0)])); })});
        // The client is made to ask at once, and the second after it lets the answer arrive.
        cardGames::QuestsController::Instance()->CheckIfNeedToGetQuests();
        m_game.Run(1);
    }

    void WinMatch(int table = countingTable)
    {
        // This stops at the results. A test that goes on in the lobby has to call BackToLobby
        // itself.
        Join(table);
        EndMatch();
    }
    void OpenQuest()
    {
        m_game.Click("Buttons/Quest");
        m_game.Wait(popup);
    }
    void CloseQuest()
    {
        m_game.Click("Quest/closeBtn");
        m_game.WaitGone(popup);
    }

    // Without a prize in coins, the text is empty.
    static std::string Text(int64_t coins) { return coins > 0 ? common::wording::Amount(coins) : ""; }

    // The expected prizes come from the server's own data, so new amounts there need no change
    // here. The prize of stage 1 is at index 0.
    const std::vector<int64_t> m_prizes = [] {
        std::vector<int64_t> coins;
        for (const Json& prize : server::ReadData("quests.json")["offers"][size_t(0)]["prizes"])
            coins.push_back(prize["coins"].Long());
        return coins;
    }();
};

TEST_F(Quests, ASettingHidesTheirButtonOnly)
{
    StartInLobby({.level = 10, .settings = {{"IsQuestFooterButtonActive", false}}, .features = {"quests"}});
    // The quests need time to arrive. Without it, the button would be absent for the wrong reason.
    m_game.Run(5);
    EXPECT_FALSE(m_game.IsVisible("Buttons/Quest"));
    EXPECT_TRUE(cardGames::QuestsController::Instance()->GetActiveQuest());
}

TEST_F(Quests, AreAskedForOnceAtASignIn)
{
    Start();
    // The requests of the first sign-in are thrown away, so the count covers the second one alone.
    m_server.TakeReceived();
    ComeBackWith({});
    m_game.Run(1);
    int questions = 0;
    // The client can ask for the quests directly or pack the question into a request that carries
    // several. Both forms are counted, so asking once in each way would give 2 and fail.
    for (const auto& request : m_server.TakeReceived())
        questions += request.path.ends_with("/getQuests") || request.body["mRs"].Has("/quests/getQuests");
    EXPECT_EQ(questions, 1);
}

TEST_F(Quests, OpenAtTheirLevelAndAreAnnouncedOnce)
{
    Start(9);
    EXPECT_EQ(m_game.Text("Buttons/Quest"), "Post Round\nLevel 10");
    // The player stands just below level 10, and the win that follows crosses it.
    ApproachNextLevel();
    WinMatch();
    BackToLobby();
    // The new level also unlocks a table, and that overlay has to go before the announcement of
    // the quests can be seen.
    m_game.Click("OverlayTableUnlocked");
    m_game.Wait("QuestUnlockedPopup/Text", "*marked gin tables*"); // not at those of Rummy 51
    Save("unlocked");
    m_game.Click("QuestUnlockedPopup");
    m_game.WaitGone("QuestUnlockedPopup");
    OpenQuest();
    CloseQuest();
    WinMatch();
    BackToLobby(); // A second announcement would be in the way.
}

TEST_F(Quests, ShowTheirStagesAndTheTablesThatCount)
{
    Start();
    Save("lobby", 2);
    OpenQuest();
    m_game.Wait("Stage1/Panels", Text(m_prizes[0]));
    Save("start");
    m_game.Click("QuestionMark");
    m_game.Wait("QuestBoostInfoPopup");
    Save("info");
    m_game.Click("QuestBoostInfoPopup/CloseButton");
    m_game.WaitGone("QuestBoostInfoPopup");
    CloseQuest();

    // The second room has the first tables that count. They show the bag and how many there are.
    m_game.Click("NextRoom");
    m_game.Wait("Badges/Quest", "×1");
    Save("marks", 2);
}

TEST_F(Quests, AVoucherIsShownAtTheTableThatItPays)
{
    Start();
    // Two vouchers worth 500 each, valid for 604800 seconds or seven days, are granted during the
    // absence. They equal the buy-in of 500 at one of the offered tables, and the mark must be at
    // that table alone.
    ComeBackAfter(0, [this] {
        m_server.Grant(app::Driver::playerId,
                       Json::Parse(R"([{"gTe": "V", "vae": 500, "quy": 2, "tLt": 604800}])"));
    });
    OpenQuest();
    m_game.Wait("Tables/Item_1/VoucherView");
    EXPECT_EQ(m_game.Count("Tables/VoucherView"), 1);
    const engine::Rect button = engine::Screen::BoundsOf(*m_game.Find("Tables/Button_1"));
    for (const std::string part : {"VoucherView", "VoucherView/Count", "VoucherView/Timer"}) {
        const engine::Rect bounds = engine::Screen::BoundsOf(*m_game.Find("Tables/" + part));
        // Two opposite corners inside the button mean that the whole rectangle is inside.
        EXPECT_TRUE(button.Contains({bounds.x, bounds.y}) && button.Contains({bounds.Right(), bounds.Top()}))
            << part << " covers what is beside its button";
    }
    Save("voucher");
}

TEST_F(Quests, ABoostQuestAwardsBagsAtTheTurnsOfAMatch)
{
    Start();
    // The slow deal keeps the round going long enough for a second turn, at which the bag comes.
    Join(countingTable, {.deals = {slowDeal}});
    m_game.Click("QuestPanel");
    m_game.Wait("QuestPanel/Tooltip/Panel");
    Save("tooltip");
    // Nobody closes the tooltip. It must go by itself within seven seconds.
    m_game.WaitGone("QuestPanel/Tooltip/Panel", 7);

    m_player.PlayUntilTurn(2);
    m_game.Wait("QuestBoostRewardOverlay/Bag");
    Save("award", 0.3);
    m_game.WaitGone("QuestBoostRewardOverlay");
    // The bag brings 10 points and the first stage needs 40, hence 25%.
    m_game.Wait("QuestPanel/Count", "25%");
    // A reconnection builds the table from the server's state. The bag that was already awarded
    // must be neither lost nor added again, which would show 50%.
    rummy::Reconnection::Instance()->ReconnectForRefresh(false);
    m_game.Run(3);
    m_game.Wait("QuestPanel/Count", "25%");

    EndMatch();
    m_game.Wait("QuestBoostSummary", "×1");
    Save("summary");
    WaitForControl();
    // The points are in the server's record once the match is over, and they are the same 10 that
    // the panel has shown.
    EXPECT_EQ(Record()["points"].Int(), 10);
    BackToLobby();
    OpenQuest();
    m_game.Wait("Stage1/ProgressIndication", "25%");
    // One finished match raises the momentum to ×2 and starts an hour in which the next one has to
    // follow.
    m_game.Wait("MomentumTextLeft", "×2");
    m_game.Wait("MomentumTimer", "00:59:*");
    Save("momentum");
    // Fifty-nine minutes are skipped and the last one is played, so the test sees the timer run
    // out on the open screen.
    m_game.Skip(3540);
    m_game.Wait("MomentumTextLeft", "×1", 60);
    m_game.Wait("MomentumTimer", "Play to build it up");
}

TEST_F(Quests, ABagThatLandsAfterTheMatchCountsOnce)
{
    Start();
    ComeBackWith({{"points", 25}}); // of 40, and the bag brings 10
    Join(countingTable, {.deals = {slowDeal}});
    m_player.PlayUntilTurn(2);
    m_game.Wait("QuestBoostRewardOverlay/Bag");
    // The match ends while the bag is still on its way to the panel.
    EndMatch();
    m_game.WaitGone("QuestBoostRewardOverlay");
    WaitForControl();
    // Ten seconds leave time for a second count. It would bring 25 + 10 + 10 = 45 points, and the
    // panel would have moved on to stage 2.
    m_game.Run(10);
    EXPECT_EQ(m_game.Text("QuestPanel/Count/Text"), "Stage 1");
    EXPECT_NEAR(m_game.Find("QuestPanel/Progress")->Get<cardGames::quests::ProgressView>()->Fill(), 35.0 / 40,
                0.001);
}

TEST_F(Quests, TheTableShowsTheStageAlsoIfOnlyThePresentOneIsKnown)
{
    Start();
    // Each reply passes through this change, which empties the list "sDTs". The client then has
    // nothing but the present stage to draw the bar from.
    m_server.SetFaultPolicy([](std::string_view, std::string_view) {
        return server::Fault{.change = [](const std::string& reply) {
            return std::regex_replace(reply, std::regex(R"("sDTs":\[[^\]]*\])"), R"("sDTs":[])");
        }};
    });
    ComeBackWith({{"points", 85}}); // The second stage goes from 40 to 90, and the bag brings 10.
    Join(countingTable, {.deals = {slowDeal}});
    const auto fill = [this] {
        return m_game.Find("QuestPanel/Progress")->Get<cardGames::quests::ProgressView>()->Fill();
    };
    EXPECT_EQ(m_game.Text("QuestPanel/Count/Text"), "Stage 2");
    // From 40 to 90 are 50 points, and 85 - 40 = 45 of them are done, which is 0.9.
    EXPECT_NEAR(fill(), 0.9, 0.01);
    m_player.PlayUntilTurn(2);
    m_player.WaitForTurn();
    EndMatch();
    WaitForControl();
    m_game.Run(10);
    EXPECT_EQ(m_game.Text("QuestPanel/Count/Text"), "Stage 3");
    // With the bag there are 95 points, 5 past the start of the third stage at 90, so the bar has
    // begun again near its left end.
    EXPECT_LT(fill(), 0.5);
}

TEST_F(Quests, PointsOfExpiredMomentumAreGoneInTheNextMatch)
{
    Start();
    // The momentum is fetched anew at each use, because joining may put another object in its
    // place.
    const auto momentum = [] {
        return rummy::QuestsController::Instance()->GetActiveQuest()->currentMomentumData;
    };
    momentum()->currentMomentumQuestPoints = 40;
    // The end lies in 1970, so the momentum has run out, while its 40 points are still in the
    // client's model.
    momentum()->endDate = 0;
    Join(countingTable);
    EXPECT_EQ(momentum()->currentMomentumQuestPoints, 0);
}

TEST_F(Quests, TheResultsShowWhatIsToBeCollectedAlsoAfterASkip)
{
    Start();
    for (const bool skips : {false, true}) {
        // The collected stages are emptied too, or the second pass would find the first stage
        // already collected. With the bag, 35 points become 45 and pass the 40 of stage 1.
        ComeBackWith({{"points", 35}, {"collected", Json::Array()}});
        Join(countingTable, {.deals = {slowDeal}});
        m_player.PlayUntilTurn(2);
        m_player.WaitForTurn();
        EndMatch();
        // A skip cuts the sequence short that would otherwise lead up to the badge. Both ways must
        // end in the same state.
        if (skips)
            m_game.Click("Results/Skip");
        WaitForControl();
        m_game.Wait("QuestPanel/Badge", "1");
        Save(skips ? "skipped" : "results");
        m_game.Click("QuestPanel");
        m_game.Wait("Stage1/Completed/CollectButton");
        CloseQuest();
        BackToLobby();
    }
}

TEST_F(Quests, TheBadgeBesideTheResultsCountsThePrizesThatAreLeft)
{
    Start();
    // With 90 points, stages 1 and 2 are complete and uncollected, so the badge has to show 2. The
    // points of the match are not enough for stage 3.
    ComeBackWith({{"points", 90}});
    WinMatch();
    WaitForControl();
    m_game.Wait("QuestPanel/Badge", "2");
    m_game.Click("QuestPanel");
    m_game.Click("Stage1/CollectButton");
    m_game.Click("QuestStageRewardPopup");
    m_game.Wait("Stage1/Awarded");
    CloseQuest();
    EXPECT_EQ(m_game.Text("QuestPanel/Badge"), "1");
}

TEST_F(Quests, OpenFromTheResultsAlsoAfterARematchWasDeclined)
{
    Start();
    ComeBackWith({{"points", 90}});
    // The refusal is fixed in advance, so the click on the rematch leads to the declined state
    // every time.
    Join(countingTable, {.botAcceptsRematch = false});
    EndMatch();
    WaitForControl();
    m_game.Click("Controls/Rematch");
    m_game.Wait("Rival/Bubble", "I have to go now");
    m_game.Click("QuestPanel");
    m_game.Wait(popup, 5);
}

// The quest offers other tables, and the rematch would be lost there.
TEST_F(Quests, StayClosedBetweenAnAcceptedRematchAndItsDeal)
{
    Start();
    ComeBackWith({{"points", 90}});
    WinMatch();
    WaitForControl();
    m_game.Click("Controls/Rematch");
    m_game.Wait("Rival/Bubble", "OK!");
    // The panel is blocked from the moment the opponent agrees. It works again after the deal, but
    // then with the tooltip, and after the match it opens the quest once more.
    EXPECT_FALSE(m_game.CanClick("QuestPanel"));
    m_game.WaitGone("Results");
    m_player.WaitForTurn();
    m_game.Click("QuestPanel");
    m_game.Run(0.5);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown()) << "a match shows the tooltip";
    EndMatch();
    WaitForControl();
    m_game.Click("QuestPanel");
    m_game.Wait(popup, 5);
}

TEST_F(Quests, APrizeThatComesLateKeepsNobodyFromTheMatch)
{
    Start();
    // The answer takes one, three or twelve seconds, so it arrives at different points on the way
    // to the table and in the match.
    for (const int seconds : {1, 3, 12}) {
        SCOPED_TRACE(seconds);
        ComeBackWith({{"points", 45}, {"collected", Json::Array()}});
        const int64_t before = Account().coins;
        OpenQuest();
        m_game.Wait("Stage1/CollectButton");
        m_server.Inject(
            {.where = "/services/quests/collectStagePrizes", .delay = std::chrono::seconds(seconds)});
        m_game.Click("Stage1/CollectButton");
        // The table is clicked right after the claim, without waiting for the prize.
        m_game.Click("Tables/Item_1/Button_1");
        m_game.Wait("QuestPanel");
        m_player.WaitForTurn();
        // The buy-in of 500 is paid and the first prize credited. The order of the two doesn't
        // matter to the sum.
        m_game.WaitUntil([&] { return Account().coins == before - 500 + m_prizes[0]; }, "the prize");
        m_game.Run(2);
        // The popup of the late prize would cover the cards, so the coins must come without it.
        EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
        EndMatch();
        BackToLobby();
        // The client's balance has gone through a payment and a late credit, and must still agree
        // with the server's.
        ExpectBalancesOfServer();
    }
}

TEST_F(Quests, APrizeThatComesLateIsCreditedOnce)
{
    Start();
    ComeBackWith({{"points", 230}}); // The fourth stage brings gems.
    m_server.Inject({.where = "/services/quests/collectStagePrizes", .delay = std::chrono::seconds(6)});
    OpenQuest();
    m_game.Click("Stage4/CollectButton");
    // Closing and opening again brings the button back while the first claim is unanswered. The
    // second click must not pay a second time.
    CloseQuest();
    OpenQuest();
    m_game.Click("Stage4/CollectButton");
    // Eight seconds are more than the delay of six, so both claims have been answered when the
    // gems are counted.
    m_game.Run(8);
    EXPECT_EQ(Account().gems, 55);
    ExpectBalancesOfServer();
}

TEST_F(Quests, APrizeIsCollectedAlsoIfTheQuestsWereReadBeforeItsAnswer)
{
    Start();
    ComeBackWith({{"points", 90}});
    m_server.Inject({.where = "/services/quests/collectStagePrizes", .delay = std::chrono::seconds(3)});
    OpenQuest();
    m_game.Click("Stage1/CollectButton");
    CloseQuest();
    // This answer still names stage 1 as uncollected and arrives before that of the claim. It must
    // not undo the claim or swallow its popup.
    cardGames::QuestsController::Instance()->CheckIfNeedToGetQuests(); // as each way into the lobby does
    m_game.Click("QuestStageRewardPopup");
    m_game.Wait("Stage1/Awarded");
    CloseQuest();
    // Two stages were complete at 90 points and one has been collected.
    EXPECT_EQ(m_game.Text("Buttons/Quest/Badge"), "1");
}

TEST_F(Quests, AnotherTableCountsNothingAndAQuitWaitsForNoAnswer)
{
    Start();
    Join(otherTable);
    EXPECT_FALSE(m_game.IsVisible("QuestPanel"));
    EndMatch();
    BackToLobby();
    EXPECT_EQ(Record()["points"].Int(), 0);
    m_game.Wait("Buttons/Quest");

    // The answer to the end of the match takes ten minutes, far longer than the eight seconds in
    // which the results must appear.
    m_server.Inject(
        {.where = "/services/quests/endGameSingle", .times = 99, .delay = std::chrono::seconds(600)});
    Join(countingTable);
    rummy::MatchEnding::Instance()->SendQuitGameCommand();
    m_game.Wait("Results", 8);
    // Without this, the requests on the way back would still meet the delay.
    m_server.ClearFaults();
    BackToLobby();
}

TEST_F(Quests, EachStageIsCollectedOnceAndTheLastPrizeEndsTheQuest)
{
    Start();
    ComeBackWith({{"points", 500}});
    m_game.Wait("Buttons/Quest/Badge", "5");
    const int64_t before = Account().coins;
    // The type of the start value is the type of the sum. A plain 0 would add up the coins as int.
    const int64_t sum = std::accumulate(m_prizes.begin(), m_prizes.end(), int64_t(0));
    OpenQuest();
    m_game.Wait("Stage5/Completed/CollectButton", 15);
    Save("complete");
    for (int stage = 1; stage <= 5; ++stage) {
        m_game.Click(engine::data::Format("Stage{0}/CollectButton", stage));
        // A stage without coins gives an empty text and thus the pattern "**", which fits whatever
        // the popup shows.
        m_game.Wait("QuestStageRewardPopup", "*" + Text(m_prizes[size_t(stage - 1)]) + "*");
        EXPECT_EQ(m_game.Text("QuestStageRewardPopup/Title"),
                  stage < 5 ? "The post has come!" : "You have finished the Post Round!");
        if (stage != 2)
            Save(engine::data::Format("prize-{0}", stage));
        m_game.Click("QuestStageRewardPopup");
        m_game.WaitGone("QuestStageRewardPopup");
        // After the fifth prize the quest is over and its screen goes away, so there is no mark to
        // wait for.
        if (stage < 5)
            m_game.Wait(engine::data::Format("Stage{0}/Awarded", stage));
    }
    EXPECT_EQ(Account().coins, before + sum);
    // The account on the server is right before the header has finished counting up, hence a wait
    // instead of a comparison.
    m_game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(before + sum), 5);

    m_game.WaitGone("Buttons/Quest");
    Save("next");
}

TEST_F(Quests, AFailedClaimGivesTheButtonsBack)
{
    Start();
    ComeBackWith({{"points", 100}});
    OpenQuest();
    m_game.Wait("Stage2/CollectButton", 15);
    m_game.IgnoreErrors("Failed to claim prize");
    // One claim is refused and the next one reaches the server again.
    m_server.Inject({.where = "/services/quests/collectStagePrizes",
                     .reply = R"({"collectStagePrizes":{"sts":"F","eNr":1}})"});
    m_game.Click("Stage2/CollectButton");
    m_game.Wait("Message", "The prize could not be collected*");
    m_game.Click("[OK]");
    m_game.WaitGone("Message");
    // The server now knows stage 2 as collected, while the client still shows its button. The
    // claim must end with the mark, without a message.
    SetRecord({{"collected", Json::Array({2})}}); // on another device
    m_game.Click("Stage2/CollectButton");
    m_game.Wait("Stage2/Awarded");
    EXPECT_FALSE(m_game.IsVisible("Message"));
    m_game.Click("Stage1/CollectButton");
    m_game.Wait("QuestStageRewardPopup");
    // The numbers stand in the order in which the stages were collected, and stage 2 is there
    // once.
    EXPECT_EQ(Record()["collected"].Write(), "[2,1]");
}

TEST_F(Quests, AQuestThatEndsClosesItsPopupAndTheNextOneComes)
{
    Start();
    // The rest is computed at each call, since the clock moves on between the steps of the test.
    const auto left = [this] { return double(Record()["end"].Long() - engine::Clock::UnixSeconds()); };
    // One day and one minute remain. The button shows a timer from the last day on, so it appears
    // after the next 60 seconds, at 23:59.
    ComeBackAfter(left() - 24 * 3600 - 60);
    EXPECT_FALSE(m_game.IsVisible("Buttons/Quest/Timer"));
    m_game.Run(60);
    m_game.Wait("Buttons/Quest/Timer", "23:59:*");
    ComeBackAfter(left() - 30);
    OpenQuest();
    m_game.Wait("ActiveTimerText", "00:00:*");
    // The second popup lies over the quest when the time runs out. Both have to make way for the
    // message.
    m_game.Click("QuestionMark");
    m_game.Wait("QuestBoostInfoPopup");
    m_game.Run(30);
    const std::string reports = engine::data::ReadFile(engine::device::reportFile).value_or("");
    // The report of the end is looked for in the file in which the reports are kept.
    EXPECT_NE(reports.find(R"({"quest_active":"false"})"), std::string::npos);
    m_game.Wait("MessagePopup", "The Post Round has ended*");
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone(popup, 5);
    m_game.Run(3);
    OpenQuest();
    m_game.Wait("Quest/Title", "Post Round");
}

TEST_F(Quests, AreAnnouncedAfterALostSessionThatRemovedThePopup)
{
    Start();
    // The intention to announce is stored before anything is shown. It survives the loss of the
    // session, which the waiting popup does not.
    cardGames::QuestStoredValues::SetShouldShowQuestUnlock();
    common::PopupManager::Instance()->ShowMessagePopup("first", common::PopupManager::AddMode::ShowAndRemove);
    // The first message is on the screen, so the announcement waits behind it and has not been
    // seen when the session is lost.
    cardGames::QuestsController::Instance()->HandleUnlock(common::PopupManager::AddMode::News);
    m_game.Wait("MessagePopup");
    rummy::LobbyController::Instance()->LoginAfterSessionTimeoutFromGameScene();
    m_game.Wait("WelcomeOverlay");
    m_game.Wait("QuestUnlockedPopup", 30);
}

TEST_F(Quests, AnOriginalQuestPaysItsStagesAtTheEndOfAMatchAndOffersTheLastPrize)
{
    Start();
    ComeBackWith({{"number", 2}, {"design", 1}, {"points", 30}});
    const int64_t before = Account().coins;
    WinMatch();
    m_game.Wait("QuestStageRewardPopup", 60);
    m_game.Wait("QuestStageRewardPopup/Coins", Text(m_prizes[0]));
    Save("stage");
    m_game.Click("QuestStageRewardPopup");
    BackToLobby();
    const int64_t won = Account().coins - before;
    // The match itself brings the opponent's 500. The stage is paid on top of that, without a
    // click on a button.
    EXPECT_EQ(won, 500 + m_prizes[0]) << "the opponent's buy-in and the first stage";
    m_game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(before + won), 5);

    // With 549 points and four collected stages, one more win completes the last stage. Its prize
    // is not paid with the match but offered in the lobby.
    ComeBackWith({{"points", 549}, {"collected", Json::Array({1, 2, 3, 4})}});
    WinMatch();
    BackToLobby();
    m_game.Wait("QuestRewardPopup", "*" + Text(m_prizes[4]) + "*");
    Save("reward");
    m_game.Click("QuestRewardPopup/Claim");
    m_game.Wait("ItemComet");
    Save("flying", 0.6);
    // Another popup takes the front while the coins are still flying. The popup of the prize must
    // close nevertheless, and the quest with it.
    common::PopupManager::Instance()->ShowMessagePopup("News",
                                                       common::PopupManager::AddMode::ShowAndKeepVisible);
    m_game.Run(3);
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("QuestRewardPopup");
    m_game.WaitGone("Buttons/Quest");
}

// The server may have brought the points in another way.
TEST_F(Quests, AnOriginalQuestThatIsCompleteShowsAllPrizesThatAreLeft)
{
    Start();
    // With 370 points all five stages are complete, and two of them are collected. That leaves the
    // third, fourth and fifth prize, which are claimed together below.
    ComeBackWith({{"number", 2}, {"design", 1}, {"points", 370}, {"collected", Json::Array({1, 2})}});
    const int64_t before = Account().coins;
    m_game.Wait("QuestBoostRewardSummaryPopup", "*" + Text(m_prizes[2]) + "*");
    Save("summary");
    m_game.Click("QuestBoostRewardSummaryPopup/Continue");
    m_game.Click("QuestRewardPopup/Claim");
    m_game.WaitGone("QuestRewardPopup");
    EXPECT_EQ(Account().coins, before + m_prizes[2] + m_prizes[3] + m_prizes[4]);
    ExpectBalancesOfServer();
}

TEST_F(Quests, TheLastPrizeCanBeLeftUntilTheQuestEnds)
{
    Start();
    ComeBackWith({{"number", 2}, {"design", 1}, {"points", 900}, {"collected", Json::Array({1, 2, 3, 4})}});
    m_game.Wait("QuestRewardPopup/Claim", 20);
    // The failure lasts, so the repeated claim meets it as well.
    m_server.Inject({.where = "/services/quests/collectStagePrizes", .times = 99, .status = 500});
    m_game.Click("QuestRewardPopup/Claim");
    for (int attempt = 0; attempt < 2; ++attempt) { // The notice sends the claim once more.
        m_game.Click("MessagePopup/OK");
        m_game.WaitGone("MessagePopup");
    }
    Save("failed", 1);
    // The player can go on without the prize. It stays uncollected on the server and is offered at
    // a later sign-in.
    m_game.Key(Key::Back);
    m_game.WaitGone("QuestRewardPopup", 5);
    m_server.ClearFaults();

    // Twenty seconds before the end the popup is offered again, and this time nobody clicks.
    ComeBackAfter(double(Record()["end"].Long() - engine::Clock::UnixSeconds()) - 20);
    m_game.Wait("QuestRewardPopup/Claim", 15);
    // The balance is read before the popup closes, since the popup's own claim raises it.
    const int64_t before = Account().coins;
    m_game.WaitGone("QuestRewardPopup", 25);
    EXPECT_EQ(Account().coins, before + m_prizes[4]) << "The popup has claimed it in the last seconds.";
}

// A finished quest offers its last prize by itself, but keeps nobody from the lobby.
TEST_F(Quests, APrizeThatCannotBeCollectedIsOfferedOnce)
{
    Start();
    // A refusal with 7 is told to the player and leaves the popup open. With 802, or a success
    // without goods, the popup closes by itself without a message.
    for (const char* answer : {R"("sts": "F", "eNr": 7)", R"("sts": "F", "eNr": 802)", R"("sts": "S")"}) {
        SCOPED_TRACE(answer);
        // Of the three answers, the first alone ends with a 7. The others end with 802 and with a
        // quotation mark.
        const bool isRefused = std::string_view(answer).ends_with("7");
        ComeBackWith(
            {{"number", 2}, {"design", 1}, {"points", 900}, {"collected", Json::Array({1, 2, 3, 4})}});
        m_server.Inject({.where = "/services/quests/collectStagePrizes",
                         .reply = std::string(R"({"collectStagePrizes": {)") + answer + "}}"});
        if (isRefused)
            m_game.ExpectError("Failed to claim prize");
        m_game.Click("QuestRewardPopup/Claim");
        if (isRefused) {
            m_game.Click("MessagePopup/OK");
            m_game.Wait("QuestRewardPopup/Claim");
            m_game.Key(Key::Back);
        }
        m_game.WaitGone("QuestRewardPopup");
        m_game.Run(5);
        // In none of the three cases may the popup come back by itself within five seconds.
        EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
    }

    // Without an answer, the client signs in again by itself.
    m_game.ExpectError("Failed to claim prize");
    m_game.IgnoreErrors("HTTP status 500");
    ComeBackWith({{"number", 2}, {"design", 1}, {"points", 900}, {"collected", Json::Array({1, 2, 3, 4})}});
    // Each claim fails with a status instead of an answer, so the client can't know whether the
    // prize was paid.
    m_server.Inject({.where = "/services/quests/collectStagePrizes", .times = 99, .status = 500});
    m_game.Click("QuestRewardPopup/Claim");
    m_game.Click("MessagePopup/[Try again]");
    m_game.Click("MessagePopup/OK");
    m_game.Click("QuestRewardPopup/CloseButton");
    m_game.Run(20);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
    m_server.ClearFaults();

    // Stages in state "C" are complete and uncollected. The change turns them into "A", as if they
    // had been collected elsewhere.
    const auto collectAll = [](const std::string& reply) {
        return std::regex_replace(reply, std::regex(R"("sTe":"C")"), R"("sTe":"A")");
    };
    // The quests arrive through either of these paths, so both have to be changed.
    for (const char* where : {"/services/multirequests/getMultiRequests", "/services/quests/getQuests"})
        m_server.Inject({.where = where, .times = 9, .change = collectAll});
    ComeBackWith({});
    m_game.Run(5);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown()) << "all prizes have been collected";
    EXPECT_FALSE(m_game.IsVisible("Buttons/Quest"));
}

TEST_F(Quests, AMatchPaysWhatItsAnswerSays)
{
    Start();
    // The stage is the one in which the player stands after the match: 3 means that two are done,
    // and 6 that all five are. A balance of 0 stands for an answer that doesn't tell one.
    struct Answer {
        int stage;
        int64_t coins;
        int64_t balance;
    };
    // past none, two and all
    const Answer answers[] = {{1, 777, 0}, {1, 0, 123'456}, {3, 7000, 200'000}, {6, 4000, 300'000}};
    for (const auto& [stage, coins, balance] : answers) {
        SCOPED_TRACE(stage + balance);
        ComeBackWith({{"number", 2}, {"design", 1}, {"points", 0}, {"collected", Json::Array()}});
        // Doubled braces become single ones in the text, and the numbered ones are filled in.
        // "sTe" is 2 once the stage is past 5 and 1 before that.
        m_server.Inject({.where = "/services/quests/endGameSingle",
                         .reply = engine::data::Format(
                             R"({{"endGameSingle": {{"sts": "S", "qId": 2, "sTe": {3}, "tBe": {0},
                                 "sDa": {{"cSNm": {1}, "sDp": 0, "cDp": 1, "tDp": 9}},
                                 "gLt": [{{"gILt": [{{"gTe": "C", "quy": {2}}}]}}]}}}})",
                             balance, stage, coins, stage > 5 ? 2 : 1)});
        WinMatch();
        // In stage 1 nothing has been completed, so no popup comes, even though the first answer
        // names 777 coins.
        if (stage > 1) {
            m_game.Wait("QuestStageRewardPopup/Coins", Text(coins));
            m_game.Click("QuestStageRewardPopup");
        }
        WaitForControl();
        EXPECT_FALSE(m_game.IsVisible("Classic/Collect")) << "nothing is left to collect";
        const int64_t shown = cardGames::ModelManager::Instance()->user->GetCoins();
        // A balance in the answer is taken as it is, though it differs from the server's account.
        // Without one, the account decides.
        EXPECT_EQ(shown, balance > 0 ? balance : Account().coins);
        BackToLobby();
    }
}

TEST_F(Quests, AMatchAlsoPaysForOneThatIsNotShown)
{
    Start();
    // The answer names quest 77, which the client doesn't have in its list. The goods are shown
    // and the balance is taken all the same.
    m_server.Inject({.where = "/services/quests/endGameSingle",
                     .reply = R"({"endGameSingle": {"sts": "S", "qId": 77, "sTe": 1, "tBe": 222222,
                                 "sDa": {"cSNm": 2, "sDp": 0, "cDp": 1, "tDp": 9},
                                 "gLt": [{"gILt": [{"gTe": "C", "quy": 4321}]}]}})"});
    WinMatch();
    m_game.Wait("QuestStageRewardPopup/Coins", "4,321");
    m_game.Click("QuestStageRewardPopup");
    BackToLobby();
    EXPECT_EQ(cardGames::ModelManager::Instance()->user->GetCoins(), 222222);
}

TEST_F(Quests, APrizeThatGivesWayToAReceiptComesBackAndLeadsOnOnce)
{
    Start();
    // The receipt pushes in front of the popup that is open and is closed again after two seconds.
    // The popup behind it has to come back by itself.
    const auto showReceipt = [this] {
        common::PopupManager::Instance()->ShowMessagePopup("Receipt",
                                                           common::PopupManager::AddMode::ShowAndKeep);
        m_game.Run(2);
        m_game.Click("MessagePopup[Receipt]/OK");
    };
    ComeBackWith({{"points", 90}});
    OpenQuest();
    m_game.Click("Stage1/CollectButton");
    m_game.Wait("QuestStageRewardPopup");
    showReceipt();
    m_game.Click("QuestStageRewardPopup");
    m_game.Wait(popup);
    CloseQuest();
    m_game.Run(1);
    // The prize leads back to the quest once. If it did so for its first showing as well, the
    // quest would open again here.
    EXPECT_FALSE(m_game.IsVisible(popup));

    ComeBackWith({{"number", 2}, {"design", 1}, {"points", 900}, {"collected", Json::Array({1, 2, 3, 4})}});
    // The answer takes one second and the receipt stays for two, so the claim is answered while
    // its popup is out of sight.
    m_server.Inject({.where = "/services/quests/collectStagePrizes", .delay = std::chrono::seconds(1)});
    m_game.Click("QuestRewardPopup/Claim");
    showReceipt();
    m_game.WaitUntil([] { return !common::PopupManager::Instance()->IsPopupShown(); }, "the lobby");
}

TEST_F(Quests, MarketingCanOfferTheMapsOfTwo)
{
    Start();
    List([](const Json& present) {
        // The second quest is a copy with another number and "rId" 2. Copies are needed because
        // Set changes its object and the present quest is constant.
        return Json::Array({present, Json(present).Set("qId", 99).Set("rId", 2)});
    });
    const auto popups = common::PopupManager::Instance();
    popups->ShowMessagePopup("News", common::PopupManager::AddMode::ShowAndRemove);
    // Both maps are asked for while the message is open. They must wait for its end and then come
    // one after the other.
    for (const char* quest : {"1", "2"})
        cardGames::QuestsController::Instance()->ShowQuestPopup(
            common::PopupManager::AddMode::DontShowIfPopupShown,
            common::IMSController::Instance()->GetQuestZone(quest));
    m_game.Click("MessagePopup/OK");
    for (int map = 0; map < 2; ++map) {
        m_game.Wait(popup);
        CloseQuest();
    }
    m_game.Run(1);
    EXPECT_FALSE(popups->IsPopupShown());
}

TEST_F(Quests, APrizeShowsAllOfItsGoods)
{
    Start();
    // The list is left open here, so the loop can append vouchers. The closing bracket is added
    // when it is parsed.
    std::string goods = R"([{"gTe": "C", "quy": 7000}, {"gTe": "G", "quy": 3})";
    for (const int value : {500, 1000, 2500, 5000, 10'000, 20'000})
        goods += engine::data::Format(R"(, {{"gTe": "V", "vTe": "C", "vae": {0}, "quy": 2, "tLt": 604800}})",
                                      value);
    const auto many = common::ModelParser::ParseGoodsList(Json::Parse(goods + "]"));
    const auto none = std::make_shared<common::IMSGoodsList>();
    // The same goods are shown once as both lists and once as the second list alone, with an empty
    // first one.
    for (const auto& [main, secondary] : {std::pair(many, many), {none, many}}) {
        common::PopupManager::Instance()->Show<cardGames::QuestStageRewardPopup>(
            common::PopupManager::AddMode::ShowAndRemove, {}, main, secondary, common::BalanceHold(), false);
        // The voucher of 20,000 is the last in the list, so seeing it shows that the row reaches
        // its end.
        m_game.Wait("QuestStageRewardPopup/Vouchers", "20K");
        Save(secondary == main ? "many-goods" : "secondary-goods", 2);
        m_game.Click("QuestStageRewardPopup");
        m_game.WaitGone("QuestStageRewardPopup");
    }
}

TEST_F(Quests, AStageThatIsReportedAfterTheResultsIsInTheBalance)
{
    Start();
    ComeBackWith({{"number", 2}, {"design", 1}, {"points", 30}});
    // The answer is eight seconds on its way, and the results are skipped, so the player can be in
    // the lobby before it arrives.
    m_server.Inject({.where = "/services/quests/endGameSingle", .travel = std::chrono::seconds(8)});
    WinMatch();
    m_game.Click("Results/SkipButton");
    BackToLobby();
    // The header must still catch up with the account, including the stage that was reported late.
    m_game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(Account().coins), 15);
}

TEST_F(Quests, AMatchCountsForItsQuestAlsoIfAnotherOneHasBegunMeanwhile)
{
    Start();
    ComeBackWith({{"number", 2}, {"design", 1}, {"points", 30}});
    Join(countingTable);
    m_server.Inject({.where = "/services/quests/getQuests",
                     .change = ChangeReply([](Json& reply) {
                         const Json present = reply["uQDa"][size_t(0)];
                         // The new quest is put first, so taking simply the first of the list
                         // would credit the match to the wrong one.
                         reply.Set("uQDa", Json::Array({Json(present).Set("qId", 3), present}));
                     })});
    cardGames::QuestsController::Instance()->CheckIfNeedToGetQuests();
    m_game.Run(1);
    EndMatch();
    // The stage of the old quest is complete and shown, although the list has changed since the
    // match began.
    m_game.Click("QuestStageRewardPopup", 60);
    BackToLobby();
    ExpectBalancesOfServer();
}

TEST_F(Quests, OneThatBeginsDuringARoundDoesNotJoinIt)
{
    Start();
    // There is no quest when the match begins.
    List([](const Json&) { return Json::Array(); });
    Join(countingTable);
    // The empty list has to go first, because the next one is made from the first quest of the
    // real answer.
    m_server.ClearFaults();
    List([](const Json& present) {
        // The quest starts at this moment, which is after the start of the round.
        return Json::Array({Json(present).Set("sDe", engine::Clock::UnixSeconds())});
    });
    EXPECT_FALSE(m_game.IsVisible("Strip/Quest"));
}

TEST_F(Quests, AMatchShowsItsOwnOneOfTwo)
{
    Start();
    List([](const Json& present) {
        // The momentum has the factor 2 and runs as long as the quest. The summary at the end must
        // therefore say ×2.
        const Json momentum = Json::Object({{"cMSNm", 1}, {"fAr", 2}, {"eDe", present["eDe"]}});
        const Json other = Json(present).Set("qId", 99).Set("rId", 2).Set("uIGQDa", Json::Array());
        // The other quest stands first in the list, so the match has to find its own by something
        // else than the order.
        return Json::Array({other, Json(present).Set("cMDa", momentum)});
    });
    Join(countingTable, {.deals = {slowDeal}});
    m_player.PlayUntilTurn(2);
    m_game.Wait("QuestBoostRewardOverlay/Bag");
    m_game.WaitGone("QuestBoostRewardOverlay");
    EndMatch();
    m_game.Wait("QuestBoostSummary", "×2");
    WaitForControl();
    m_game.Click("QuestPanel");
    // These 25% are the 10 points of the bag out of 40, so the panel has opened the quest that the
    // match counted for.
    m_game.Wait("Stage1/ProgressIndication", "25%");
}

TEST_F(Quests, PrizesThatAreLeftAfterTheLastOneAreShown)
{
    Start();
    // The later stages are collected and the first two are not, so the last prize can't be the
    // sign that nothing is left.
    ComeBackWith({{"points", 900}, {"collected", Json::Array({3, 4, 5})}});
    List([](const Json& present) { return Json::Array({Json(present).Set("sTe", 2)}); });
    const int64_t before = Account().coins;
    m_game.Click("Buttons/Quest");
    m_game.Click("QuestBoostRewardSummaryPopup/Continue");
    m_game.Wait("QuestRewardPopup", Text(m_prizes[0] + m_prizes[1]));
    m_game.Click("QuestRewardPopup/Claim");
    m_game.WaitGone("QuestRewardPopup");
    EXPECT_EQ(Account().coins, before + m_prizes[0] + m_prizes[1]);
}

TEST_F(Quests, OneThatIsPastItsLastStageStillCountsAndPays)
{
    Start();
    ComeBackWith({{"points", 900}, {"collected", Json::Array({1, 2, 3, 4})}});
    List([](const Json& present) {
        // The server names a sixth stage, but the quest has five. The panel must stay at 5, and
        // the prize of stage 5 must still be there to collect.
        const Json further = Json::Object({{"cSNm", 6}, {"sDp", 300}, {"cDp", 400}, {"tDp", 900}});
        return Json::Array({Json(present).Set("qCTe", "E").Set("cSDa", further)});
    });
    Join(countingTable);
    m_game.Wait("Classic/Side/Stage", "Stage 5");
    EndMatch();
    BackToLobby();
    OpenQuest();
    m_game.Click("Stage5/CollectButton");
    m_game.Wait("QuestStageRewardPopup", "*" + Text(m_prizes[4]) + "*");
}

TEST_F(Quests, ThePrizesOfOthersAreOfferedBesideOneThatRuns)
{
    Start();
    m_server.Inject({.where = "/services/quests/collectStagePrizes",
                     .times = 2,
                     .reply = R"({"collectStagePrizes": {"sts": "S", "gLt": [{"gTe": "G", "quy": 5}]}})"});
    List([](const Json& present) {
        const Json stages = Json::Parse(R"([{"sId": 5, "sNm": 5, "sTe": "C"}])");
        // Both of the other quests are over and have their fifth stage complete but uncollected.
        // They differ in number and in "qCTe", and stand before the one that runs.
        const Json other = Json(present).Set("sTe", 2).Set("cQSDa", stages);
        return Json::Array(
            {Json(other).Set("qId", 98), Json(other).Set("qId", 99).Set("qCTe", "E"), present});
    });
    const auto& user = *cardGames::ModelManager::Instance()->user;
    const int64_t before = user.GetGemBalance();
    // Each claim brings 5 gems, so the balance is 5 higher after the first and 10 higher after the
    // second.
    for (const int won : {5, 10}) {
        m_game.Click("QuestRewardPopup/Claim", 10);
        m_game.WaitUntil([&] { return user.GetGemBalance() == before + won; }, "the prize");
        m_game.WaitGone("QuestRewardPopup");
    }
    OpenQuest();
}

// The highest level has no length, and a server may name it after its end.
TEST_F(Quests, OnlyRunningMomentumIsAtFullSpeed)
{
    Start();
    for (const bool isRunning : {true, false}) {
        SCOPED_TRACE(isRunning);
        List([=](const Json& present) {
            Json momentum =
                Json::Parse(R"({"cMSNm": 3, "sMDp": 9, "cMDp": 9, "tMDp": 9, "fAr": 3, "nMSr": -1})");
            // The momentum ends with the quest or at second 1 of 1970. All its other values stay
            // the same, so the end alone makes the difference between 100% and 0%.
            momentum.Set("eDe", isRunning ? present["eDe"] : Json(1));
            return Json::Array({Json(present).Set("cMDa", momentum)});
        });
        OpenQuest();
        m_game.Run(3);
        EXPECT_EQ(m_game.IsVisible("MaxMomentumTitle"), isRunning);
        EXPECT_EQ(m_game.Text("ProgressGroup/ProgressText"), isRunning ? "100%" : "0%");
        CloseQuest();
        // The second pass must start from the server's own answer and not from the changed one of
        // the first.
        m_server.ClearFaults();
    }
}

TEST_F(Quests, TheNextOneComesAfterAMatch)
{
    Start();
    const int64_t start = Record()["end"].Long();
    ComeBackWith({{"count", 2}, {"points", 500}, {"collected", Json::Array({1, 2, 3, 4, 5})}});
    EXPECT_FALSE(m_game.IsVisible("Footer/Buttons/Quest"));
    // The old quest ended a minute ago, but the lobby that was entered without a quest doesn't ask
    // by itself. The way back from a match does.
    m_game.Skip(double(start - engine::Clock::UnixSeconds()) + 60);
    EXPECT_FALSE(m_game.IsVisible("Footer/Buttons/Quest"));
    WinMatch();
    BackToLobby();
    m_game.Wait("Footer/Buttons/Quest");
}

TEST_F(Quests, TheNextOneFollowsInTheLobbyAlsoIfTheLastOneIsFinished)
{
    Start();
    for (const bool isBoost : {true, false}) {
        SCOPED_TRACE(isBoost);
        ComeBackWith(
            {{"design", isBoost ? 0 : 1}, {"points", 900}, {"collected", Json::Array({1, 2, 3, 4})}});
        // The end is read before the prize is claimed, while the record certainly belongs to this
        // quest.
        const int64_t end = Record()["end"].Long();
        // The boost quest pays its last stage through the button on its screen. The original one
        // offers the popup by itself.
        if (isBoost) {
            OpenQuest();
            m_game.Click("Stage5/CollectButton");
            m_game.Click("QuestStageRewardPopup");
        } else {
            m_game.Click("QuestRewardPopup/Claim");
        }
        m_game.WaitGone("Buttons/Quest");
        m_game.Skip(double(end - engine::Clock::UnixSeconds()));
        m_game.Wait("Buttons/Quest", 10);
    }
}

TEST_F(Quests, TheNextOneFollowsAFinishedOneAlsoAfterAFailureAndIfTheServersClockIsBehind)
{
    Start();
    m_game.IgnoreErrors("The quests have not arrived");
    ComeBackWith({{"points", 900}, {"collected", Json::Array({1, 2, 3, 4})}});
    const int64_t end = Record()["end"].Long();
    OpenQuest();
    m_game.Click("Stage5/CollectButton");
    m_game.Wait("QuestStageRewardPopup");
    // The reading that follows the last prize fails, so the client has to keep in mind by itself
    // when the next quest is due.
    m_server.Inject({.where = "/services/quests/getQuests", .times = 3, .status = 503});
    m_game.Click("QuestStageRewardPopup");
    m_game.WaitGone("Buttons/Quest");
    m_game.Run(10);
    // A server whose clock is behind still sees the old quest running at its end and lists
    // nothing. Two such answers must not stop the client from asking again.
    m_server.Inject({.where = "/services/quests/getQuests",
                     .times = 2,
                     .reply = R"({"getQuests": {"sts": "S", "uQDa": []}})"});
    m_game.Skip(double(end - engine::Clock::UnixSeconds()));
    m_game.Wait("Buttons/Quest");
}

TEST_F(Quests, TheNextOneFollowsACollectedOneThatTheServerNamesToItsEnd)
{
    Start();
    m_server.Inject({.where = "/services/quests/getQuests",
                     .change = ChangeReply([](Json& reply) {
                         const Json present = reply["uQDa"][size_t(0)];
                         // The quest is over and its fifth stage collected, yet it is listed for
                         // another 60 seconds. The button has to go at once and come back with the
                         // next quest. The change applies to one answer, so the next question gets
                         // the real list.
                         reply.Set("uQDa",
                                   Json::Array({Json(present)
                                                    .Set("sTe", 2)
                                                    .Set("cQSDa", Json::Parse(R"([{"sNm": 5, "sTe": "A"}])"))
                                                    .Set("eDe", engine::Clock::UnixSeconds() + 60)}));
                     })});
    cardGames::QuestsController::Instance()->CheckIfNeedToGetQuests();
    m_game.WaitGone("Buttons/Quest");
    m_game.Wait("Buttons/Quest", 70);
}

TEST_F(Quests, TheClassicPanelPlaysARoundAndTheResults)
{
    Start();
    ComeBackWith({{"number", 2}, {"design", 1}, {"points", 30}});
    Join(countingTable);
    m_game.Wait("Classic/Side/Stage", "Stage 1"); // by itself, at the start of the round
    Save("open", 0.5);
    m_game.WaitGone("Classic/Side/Stage", 10);
    m_game.Click("Classic/Mini");
    m_game.Wait("Classic/Side/Stage");
    // The second click must not fold the panel out again or keep it open, so it closes as after a
    // single one.
    m_game.Click("Classic/Mini"); // of a double click
    m_game.WaitGone("Classic/Side/Stage", 10);
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("Classic/Side/Stage")) << "It has unfolded by itself.";
    EndMatch();
    m_game.Wait("Classic/Mini/Stage", "Complete", 60);
    // At the end of a round the small panel alone tells that the stage is complete.
    EXPECT_FALSE(m_game.IsVisible("Classic/Side/Stage")) << "It would cover the result.";
    m_game.Wait("QuestStageRewardPopup", 60);
    m_game.Click("QuestStageRewardPopup");
    WaitForControl();
    Save("results", 2);
    // Beside the results the same click opens the quest, whereas during the round it unfolds the
    // panel.
    m_game.Click("Classic/Mini");
    m_game.Wait(popup);
}

TEST_F(Quests, MomentumThatRunsOutDuringTheMatchLeavesAnEmptyBar)
{
    Start();
    // Three matches have built the momentum up to its highest level, and it has 60 seconds left.
    ComeBackWith({{"number", 2},
                  {"design", 1},
                  {"points", 10},
                  {"matches", 3},
                  {"until", engine::Clock::UnixSeconds() + 60}});
    Join(countingTable);
    m_game.Wait("Side/Momentum/Maximum", "Full speed");
    // Seventy seconds pass at the table, so the momentum runs out during the match and without any
    // answer of the server.
    m_game.Run(70);
    m_game.Click("Classic/Mini");
    m_game.Wait("Side/Momentum/Factor", "×1");
    m_game.Wait("Side/Momentum/Bar/ProgressText", "0/1");
}

TEST_F(Quests, TheClassicPanelOffersTheLastPrizeOnce)
{
    Start();
    // Four stages are collected and the fifth is nearly reached, so this match completes the
    // quest.
    ComeBackWith({{"design", 1}, {"points", 192}, {"collected", Json::Array({1, 2, 3, 4})}});
    Join(countingTable);
    m_game.WaitGone("Classic/Side/Stage", 10);
    m_game.Click("Classic/Mini");
    m_game.Run(2);
    m_game.Screenshot("prizes"); // which is their largest
    EndMatch();
    m_game.Wait("Classic/Collect", 60);
    WaitForControl();
    m_game.Click("Classic/Mini");
    m_game.Click("QuestRewardPopup/Claim");
    m_game.WaitGone("QuestRewardPopup");
    // With the last prize claimed the quest is over, and the panel must not offer it again.
    EXPECT_FALSE(m_game.IsVisible("Classic"));
}

TEST_F(Quests, ALayoutWithManyStagesScrollsToThePresentOne)
{
    // The positions belong to the stages in their order, from 0 at the left end to 1 at the right.
    // The third is 0.5, and with 100 points the quest stands in that stage.
    std::string layout = R"(<object name="Quest" size="1400 900"><button name="closeBtn" anchor="top-right"/>
        <scroll name="Road" horizontal="true" size="600 800">
        <QuestStepPositionOnScroll stepPositions="0; 0; 0.5; 1; 1"/>
        <row name="QuestStagesHolder" height="800"><FitContents width="true"/>)";
    for (int stage = 1; stage <= 5; ++stage)
        layout += engine::data::Format(R"(<use template="quests/parts/Stage" name="Stage{0}"/>)", stage);
    // The layout replaces the content of the bundle and has to be injected before the start, when
    // the client may already load it.
    m_server.Inject({.where = "/content/Quests/evening.bundle",
                     .reply = MakeZip({{"Content.xml", layout + "</row></scroll></object>"}})});
    Start();
    ComeBackWith({{"points", 100}}); // in the third stage
    OpenQuest();
    EXPECT_NEAR(m_game.Find("Road")->Get<engine::ui::ScrollView>()->HorizontalPosition(), 0.5, 0.01);
}

TEST_F(Quests, TheBannerOpensTheQuestWhichOffersTables)
{
    Start();
    m_game.Wait("LeftPanel/Quest", "Stage 1*");
    m_game.Click("LeftPanel/Quest");
    // The table is joined from the quest's own offer instead of through the fixture, so the test
    // waits for the panel at the table itself.
    m_game.Click("Button_1");
    m_game.Wait("QuestPanel", 60);
    Save("cloth", 4);
}

}

// The quests, from the lock to the last prize.
#include "support/MatchScenario.h"

#include "cardGames/quests/QuestStoredValues.h"
#include "cardGames/quests/QuestsController.h"
#include "common/popups/PopupManager.h"
#include "engine/data/Files.h"
#include "engine/device/Reports.h"
#include "foundation/Wording.h"
#include "rummy/match/MatchEnding.h"
#include "rummy/match/Reconnection.h"
#include "rummy/startup/LobbyController.h"
#include "server/Files.h"

#include <numeric>

namespace {

using engine::data::Json;

constexpr int countingTable = 220; // to 50 points, buy-in 500
constexpr int otherTable = 7;      // its buy-in is too low
constexpr const char* popup = "QuestStagesHolder";

class Quests : public MatchScenario {
protected:
    void Start(int level = 10) { StartInLobby({.level = level, .isTester = true, .features = {"quests"}}); }
    // Signs in again with another state of the quest.
    void ComeBackWith(const std::map<std::string, Json>& changes)
    {
        ComeBackAfter(0, [&] { SetRecord(changes); });
    }
    void SetRecord(const std::map<std::string, Json>& changes)
    {
        server.Change(app::Driver::PlayerId, [&](server::Player& account) {
            for (const auto& [key, value] : changes)
                account.records["quests"].Set(key, value);
        });
    }
    Json Record() { return Account().records["quests"]; }

    void WinMatch(int table = countingTable)
    {
        Join(table);
        EndMatch();
    }
    // Returns when the turn has just passed to the player.
    void PlayUntilTurn(int turn)
    {
        while (player.Match().turnsReceived[player.OwnSeat()] < turn)
            if (player.CurrentTurn())
                player.PlayMove();
            else
                game.Run(0.05);
    }
    void OpenQuest()
    {
        game.Click("Buttons/Quest");
        game.Wait(popup);
    }
    void CloseQuest()
    {
        game.Click("Quest/closeBtn");
        game.WaitGone(popup);
    }

    // Without a prize in coins, the text is empty.
    static std::string Text(int64_t coins) { return coins > 0 ? common::wording::Amount(coins) : ""; }

    const std::vector<int64_t> prizes = [] {
        std::vector<int64_t> coins;
        for (const Json& prize : server::ReadData("quests.json")["offers"][size_t(0)]["prizes"])
            coins.push_back(prize["coins"].Long());
        return coins;
    }();
};

TEST_F(Quests, OpenAtTheirLevelAndAreAnnouncedOnce)
{
    Start(9);
    EXPECT_EQ(game.Text("Buttons/Quest"), "Post Round\nLevel 10");
    ApproachNextLevel();
    WinMatch();
    BackToLobby();
    game.Wait("QuestUnlockedPopup");
    Save("unlocked");
    game.Click("QuestUnlockedPopup");
    game.WaitGone("QuestUnlockedPopup");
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
    game.Wait("Stage1/Panels", Text(prizes[0]));
    Save("start");
    game.Click("QuestionMark");
    game.Wait("QuestBoostInfoPopup");
    Save("info");
    game.Click("QuestBoostInfoPopup/CloseButton");
    game.WaitGone("QuestBoostInfoPopup");
    CloseQuest();

    // The second room has the first tables that count. They show the bag and how many there are.
    game.Click("NextRoom");
    game.Wait("Badges/Quest", "×1");
    Save("marks", 2);
}

TEST_F(Quests, ABoostQuestAwardsBagsAtTheTurnsOfAMatch)
{
    Start();
    Join(countingTable);
    game.Click("QuestPanel");
    game.Wait("QuestPanel/Tooltip/Panel");
    Save("tooltip");
    game.WaitGone("QuestPanel/Tooltip/Panel", 7);

    PlayUntilTurn(2);
    game.Wait("QuestBoostRewardOverlay/Bag");
    Save("award", 0.3);
    game.WaitGone("QuestBoostRewardOverlay");
    game.Wait("QuestPanel/Count", "25%");
    rummy::Reconnection::Instance()->ReconnectForRefresh(false);
    game.Run(3);
    game.Wait("QuestPanel/Count", "25%");

    EndMatch();
    game.Wait("QuestBoostSummary", "×1");
    Save("summary");
    WaitForControl();
    EXPECT_EQ(Record()["points"].Int(), 10);
    BackToLobby();
    game.Wait("Buttons/Quest", "*25%*");
    OpenQuest();
    game.Wait("Stage1/ProgressIndication", "25%");
    game.Wait("MomentumTextLeft", "×2");
    game.Wait("MomentumTimer", "00:59:*");
    Save("momentum");
    game.Skip(3540);
    game.Wait("MomentumTextLeft", "×1", 60);
    game.Wait("MomentumTimer", "Play to build it up");
}

TEST_F(Quests, PointsOfExpiredMomentumAreGoneInTheNextMatch)
{
    Start();
    const auto momentum = [] {
        return rummy::QuestsController::Instance()->GetActiveQuest()->m_currentMomentumData;
    };
    momentum()->m_currentMomentumQuestPoints = 40;
    momentum()->m_endDate = 0;
    Join(countingTable);
    EXPECT_EQ(momentum()->m_currentMomentumQuestPoints, 0);
}

TEST_F(Quests, TheResultsShowWhatIsToBeCollectedAlsoAfterASkip)
{
    Start();
    for (const bool skips : {false, true}) {
        ComeBackWith({{"points", 35}, {"collected", Json::Array()}});
        Join(countingTable);
        PlayUntilTurn(2);
        player.WaitForTurn();
        EndMatch();
        if (skips)
            game.Click("Results/Skip");
        WaitForControl();
        game.Wait("QuestPanel/Badge", "1");
        Save(skips ? "skipped" : "results");
        game.Click("QuestPanel");
        game.Wait("Stage1/Completed/CollectButton");
        CloseQuest();
        BackToLobby();
    }
}

TEST_F(Quests, AnotherTableCountsNothingAndAQuitWaitsForNoAnswer)
{
    Start();
    Join(otherTable);
    EXPECT_FALSE(game.IsVisible("QuestPanel"));
    EndMatch();
    BackToLobby();
    EXPECT_EQ(Record()["points"].Int(), 0);
    game.Wait("Buttons/Quest");

    server.Inject(
        {.where = "/services/quests/endGameSingle", .times = 99, .delay = std::chrono::seconds(600)});
    Join(countingTable);
    rummy::MatchEnding::Instance()->SendQuitGameCommand();
    game.Wait("Results", 8);
    BackToLobby();
}

TEST_F(Quests, EachStageIsCollectedOnceAndTheNextQuestBeginsWithoutARestart)
{
    Start();
    ComeBackWith({{"points", 500}});
    game.Wait("Buttons/Quest/Badge", "5");
    const int64_t before = Account().coins;
    const int64_t sum = std::accumulate(prizes.begin(), prizes.end(), int64_t(0));
    OpenQuest();
    game.Wait("Stage5/Completed/CollectButton", 15);
    Save("complete");
    for (int stage = 1; stage <= 5; ++stage) {
        game.Click(engine::data::Format("Stage{0}/CollectButton", stage));
        game.Wait("QuestStageRewardPopup", "*" + Text(prizes[size_t(stage - 1)]) + "*");
        if (stage == 1 || stage == 3 || stage == 4)
            Save(engine::data::Format("prize-{0}", stage));
        game.Click("QuestStageRewardPopup");
        game.WaitGone("QuestStageRewardPopup");
        if (stage < 5)
            game.Wait(engine::data::Format("Stage{0}/Awarded", stage));
    }
    EXPECT_EQ(Account().coins, before + sum);
    game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(before + sum), 5);

    game.Run(2);
    OpenQuest();
    game.Wait("Quest/Title", "Post Round");
    Save("next");
}

TEST_F(Quests, AFailedClaimGivesTheButtonsBack)
{
    Start();
    ComeBackWith({{"points", 100}});
    OpenQuest();
    game.Wait("Stage2/CollectButton", 15);
    SetRecord({{"collected", Json::Array({2})}}); // on another device
    game.ExpectError("Failed to claim prize");
    game.Click("Stage2/CollectButton");
    game.Wait("Message", "The prize could not be collected*");
    game.Click("[OK]");
    game.Wait("Stage2/Awarded");
    game.Click("Stage1/CollectButton");
    game.Wait("QuestStageRewardPopup");
    EXPECT_EQ(Record()["collected"].Write(), "[2,1]");
}

TEST_F(Quests, AQuestThatEndsClosesItsPopupAndTheNextOneComes)
{
    Start();
    const int64_t left = Record()["end"].Long() - engine::Clock::UnixSeconds();
    ComeBackAfter(double(left) - 30);
    OpenQuest();
    game.Wait("ActiveTimerText", "00:00:*");
    game.Click("QuestionMark");
    game.Wait("QuestBoostInfoPopup");
    game.Run(30);
    const std::string reports = engine::data::ReadFile(engine::device::ReportFile).value_or("");
    EXPECT_NE(reports.find(R"({"quest_active":"false"})"), std::string::npos);
    game.Click("QuestBoostInfoPopup/CloseButton");
    game.WaitGone(popup, 5);
    game.Run(3);
    OpenQuest();
    game.Wait("Quest/Title", "Post Round");
}

TEST_F(Quests, AreAnnouncedAfterALostSessionThatRemovedThePopup)
{
    Start();
    cardGames::QuestStoredValues::SetShouldShowQuestUnlock();
    common::PopupManager::Instance()->ShowMessagePopup("first", common::PopupManager::AddMode::ShowAndRemove);
    cardGames::QuestsController::Instance()->HandleUnlock();
    game.Wait("MessagePopup");
    rummy::LobbyController::Instance()->LoginAfterSessionTimeoutFromGameScene();
    game.Wait("WelcomeOverlay");
    game.Wait("QuestUnlockedPopup", 30);
}

TEST_F(Quests, AnOriginalQuestPaysItsStagesAtTheEndOfAMatchAndOffersTheLastPrize)
{
    Start();
    ComeBackWith({{"number", 2}, {"design", 1}, {"points", 30}});
    const int64_t before = Account().coins;
    WinMatch();
    game.Wait("QuestStageRewardPopup", 60);
    game.Wait("QuestStageRewardPopup/Coins", Text(prizes[0]));
    Save("stage");
    game.Click("QuestStageRewardPopup");
    BackToLobby();
    const int64_t won = Account().coins - before;
    EXPECT_EQ(won, 500 + prizes[0]) << "the opponent's buy-in and the first stage";
    game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(before + won), 5);

    ComeBackWith({{"points", 549}, {"collected", Json::Array({1, 2, 3, 4})}});
    WinMatch();
    BackToLobby();
    game.Wait("QuestRewardPopup", "*" + Text(prizes[4]) + "*");
    Save("reward");
    game.Click("QuestRewardPopup/Claim");
    game.Wait("ItemComet");
    Save("flying", 0.6);
    game.WaitGone("QuestRewardPopup");
    game.Run(2);
    OpenQuest();
    game.Wait("Quest/Title", "Post Round");
}

TEST_F(Quests, KeepTheirPlaceAndSayWhenTheNextOneBegins)
{
    Start();
    ComeBackWith({{"count", 2}, {"points", 500}, {"collected", Json::Array({1, 2, 3, 4, 5})}});
    game.Wait("Footer/Buttons/Quest/ComingSoon", "Opens in *");
    Save("closed");
    game.Click("Footer/Buttons/Quest");
    game.Wait("MessagePopup", "*Opens again in*");
}

TEST_F(Quests, TheClassicPanelPlaysARoundAndTheResults)
{
    Start();
    ComeBackWith({{"number", 2}, {"design", 1}, {"points", 30}});
    Join(countingTable);
    game.Click("Classic/Mini");
    game.Wait("Classic/Side/Stage", "Stage 1");
    game.Click("Classic/Mini"); // of a double click
    Save("open", 0.5);
    game.WaitGone("Classic/Side/Stage", 10);
    game.Run(2);
    EXPECT_FALSE(game.IsVisible("Classic/Side/Stage")) << "It has unfolded by itself.";
    EndMatch();
    game.Wait("Classic/Mini/Stage", "Complete", 60);
    EXPECT_FALSE(game.IsVisible("Classic/Side/Stage")) << "It would cover the result.";
    game.Wait("QuestStageRewardPopup", 60);
    game.Click("QuestStageRewardPopup");
    WaitForControl();
    Save("results", 2);
    game.Click("Classic/Mini");
    game.Wait(popup);
}

TEST_F(Quests, TheBannerOpensTheQuestWhichOffersTables)
{
    Start();
    game.Wait("LeftPanel/Quest", "STAGE 1*");
    game.Click("LeftPanel/Quest");
    game.Click("Button_1");
    game.Wait("QuestPanel", 60);
    Save("cloth", 4);
}

}

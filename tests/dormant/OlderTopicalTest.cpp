// The topical event in its older form, which the server no longer runs.
#include "support/GinPlayer.h"
#include "support/Prizes.h"

#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/table/TableBannerView.h"
#include "dormant/rummy/topicals/older/GameTopicalPanelView.h"
#include "dormant/rummy/topicals/older/RummyTopicalsPopup.h"
#include "dormant/rummy/topicals/older/TopicalLobbyButtonDataBuilder.h"
#include "dormant/rummy/topicals/older/TopicalPopup.h"
#include "rummy/lobby/footer/LobbyFooterController.h"
#include "rummy/topicals/NewTopicalsController.h"

namespace {

using cardGames::Topical;
using cardGames::TopicalProgressCheckpoint;
using common::IMSGoodsList;

// Prizes of the event are shared goods lists, so even a plain amount of coins needs a list of its
// own.
std::shared_ptr<IMSGoodsList> Coins(int64_t amount)
{
    auto goods = std::make_shared<IMSGoodsList>();
    goods->SetCoinsValue(amount);
    return goods;
}

using OlderTopical = Scenario;

TEST_F(OlderTopical, AChestOpensTheWheelShowsTheNextOneAndAHeartPrizeIsCollected)
{
    m_game.Skip(61 * 3600);
    StartInLobby({.level = 21, .features = {"topicals"}});
    const auto services = engine::Template::Find("dormant/Older")->Make(nullptr);
    using enum TopicalProgressCheckpoint::CheckpointStatus;
    auto event = std::make_shared<Topical>();
    // Points equal to the threshold make the chest ready to claim. The keys then read 100/100.
    event->topicalPoints = event->currentStageThreshold = 100;
    // The list counts from 0 and the wheel's objects from 1: the 2,500 coins at index 1 are
    // awaited below in Kind2.
    event->possibleLootBoxes.resize(5);
    event->possibleLootBoxes[1].possibleRewards = Coins(2500);
    // An hour from now. Some time passes before the popup is read, so its clock is expected at 59
    // minutes and some seconds.
    event->endDate = engine::Clock::UnixSeconds() + 3600;
    event->lobbyDefilterData.resize(1);
    event->lobbyDefilterData[0].topicalEvents = {{cardGames::TopicalEventData::Id::Gin, 6, 6}};
    event->activeLootBox.id = 1;
    event->activeLootBox.possibleRewards = Coins(700);
    // The balance of 12 lies between the two checkpoints, at 10 and at 30. The first can be
    // collected with its 300 coins, and the second is still in progress.
    event->topicalProgressPoints = {{1, 10, Completed, Coins(300)}, {2, 30, Progress, Coins(900)}};
    event->topicalProgressBarBalance = 12;
    // The popup takes its content from the controller's active event, so the event must be in
    // place before the popup is shown.
    rummy::TopicalsController::Instance()->activeTopical = event;
    const auto popups = cardGames::CardGamesPopupManager::Instance();
    popups->Show<rummy::RummyTopicalsPopup>(common::PopupManager::AddMode::ShowAndRemove);
    m_game.Wait("Keys/Text", "100/100");
    m_game.Wait("RummyTopicalsPopup/Clock", "00:59:*");
    m_game.Wait("HowTo/Events", "Gin");
    m_game.Wait("Page1/Tables/First");
    m_game.Run(2);
    m_game.Screenshot("chest");
    m_game.Click("InfoBtn");
    m_game.Click("TopicalInfoPopup/Next");
    m_game.Wait("Pages/Second");
    m_game.Screenshot("information");
    // The second press of Next reaches the third page, which is the last, so the button must be
    // gone there.
    m_game.Click("TopicalInfoPopup/Next");
    m_game.Wait("Pages/Third");
    EXPECT_FALSE(m_game.IsVisible("TopicalInfoPopup/Next"));
    m_game.Click("TopicalInfoPopup/CloseButton");
    m_game.WaitGone("TopicalInfoPopup");

    // Injected before the claim is clicked, since the click sends the request. Besides the 700
    // coins the reply describes the next chest: 20 points of 150, and a prize of 1,500.
    m_server.Inject(
        {.where = "/services/topicalactivity/collectStagePrizes",
         .reply = R"({"collectStagePrizes": {"sts": "S", "sPs": [{"gTe": "C", "quy": 700}], "cBe": 50700,
                       "iBe": 20, "sTd": 150, "sAId": 3, "cGTs": [{"gTe": "C", "quy": 1500}]}})"});
    m_game.Click("Page1/Claim");
    m_game.Wait("Reward/Goods", "700");
    // The wheel's page comes after the reward has been collected, so this click can't be left out.
    m_game.Click("Reward/Collect");
    m_game.Wait("Page2/Kind2", "2,500");
    m_game.Click("Page2/Spin");
    // Leaves the wheel time to turn. After it the popup has moved on to the next chest, with the
    // numbers of the injected reply: 20/150 and 1,500.
    m_game.Run(4);
    m_game.Screenshot("wheel");
    m_game.Wait("Keys/Text", "20/150");
    m_game.Wait("Page1/RewardLine", "1,500");

    // The 300 coins raise the balance from 50,700 to 51,000. The reply also brings new states for
    // both checkpoints, after which the first one shows its tick.
    m_server.Inject(
        {.where = "/services/topicalactivity/collectProgressbarCheckpointPrizes",
         .reply = R"({"collectProgressbarCheckpointPrizes": {"sts": "S", "gLt": [{"gTe": "C", "quy": 300}],
                       "cBe": 51000, "tPCs": [{"cOId": 1, "tHd": 10, "cSTs": "A"}, {"cOId": 2, "tHd": 30, "cSTs": "I"}]}})"});
    m_game.Click("OlderCheckpoint/Collect");
    m_game.Wait("Reward/Goods", "300");
    m_game.Click("Reward/Collect");
    m_game.Wait("OlderCheckpoint/Tick");
    // The header lies outside the popup and is given up to 10 seconds to reach the new balance.
    m_game.Wait("Header/CoinBox/CoinsText", "51,000", 10);
}

TEST_F(OlderTopical, TheStripRevealsTheChestBeforeThePopupCloses)
{
    StartInLobby({.features = {"topicals"}});
    const auto services = engine::Template::Find("dormant/Older")->Make(nullptr);
    auto event = std::make_shared<Topical>();
    // With 20 points of 150 the chest isn't full, so the popup has nothing to claim and the test
    // is about the strip alone.
    event->topicalPoints = 20;
    event->currentStageThreshold = 150;
    event->activeLootBox.id = 3;
    // One minute is long enough for the steps below and short enough for the event to run out
    // while the popup is open, which the last wait needs.
    event->endDate = engine::Clock::UnixSeconds() + 60;
    rummy::TopicalsController::Instance()->activeTopical = event;
    const auto open = [] {
        cardGames::CardGamesPopupManager::Instance()->Show<rummy::TopicalPopup>(
            common::PopupManager::AddMode::ShowAndRemove);
    };
    // While this is false, closing is put off: the strip first turns from the points to the chest.
    rummy::TopicalsController::Instance()->userSawCurrentChestInPopup = false;
    open();
    m_game.Wait("TopicalPopup/Bar", "20");
    m_game.Click("TopicalPopup/CloseButton");
    // The click on the close button has not closed the popup yet. The bar goes from 20 to 20/150,
    // and the popup leaves after that.
    m_game.Wait("TopicalPopup/Bar", "20/150", 5);
    m_game.Screenshot("strip");
    m_game.WaitGone("TopicalPopup", 4);

    // The flag isn't reset this time. The chest has been seen, so the popup must be gone within a
    // second, with no turn of the strip.
    open();
    m_game.Click("TopicalPopup/CloseButton");
    m_game.WaitGone("TopicalPopup", 1);
    open();
    m_game.Wait("TopicalPopup/Bar", "20/150");
    // The end of a collection is reported by hand. It sets the strip back to the points, and the
    // turn to the chest is then awaited without a click.
    common::PopupManager::Instance()->GetOpenPopup().As<rummy::TopicalPopup>()->ChestCollectDone();
    m_game.Wait("TopicalPopup/Bar", "20", 1);
    m_game.Wait("TopicalPopup/Bar", "20/150", 10); // The strip turns by itself.
    // The event's minute ends during this wait, and the popup must change its message by itself.
    m_game.Wait("Message", "New chests come*", 60);
}

TEST_F(OlderTopical, ThePanelAtTheTableNamesWhatBringsPointsAndOffersTheChest)
{
    GinPlayer player{m_game};
    m_game.Skip(61 * 3600);
    StartInLobby({.level = 21, .features = {"topicals"}});
    // Changes the points in the server's account and then has the running game fetch them. The
    // first chest, number 0, counts as collected, so the progress is measured against the second
    // one.
    const auto setPoints = [this](int points) {
        m_server.Change(app::Driver::playerId, [=](server::Player& account) {
            account.records["topical"].Set("points", points).Set("collected", server::Json::Array({0}));
        });
        rummy::NewTopicalsController::Instance()->UpdateTopicalProgress();
    };
    setPoints(10);
    // The panel hangs on the banner of the table, so the match has to be under way, with the
    // player on turn, before the strip is looked up.
    player.Join(420, {.firstMover = server::North});
    player.WaitForTurn();
    const auto strip = cardGames::TableBannerView::Instance()->Object()->Find("Strip");
    const auto panel =
        engine::Template::Make<rummy::GameTopicalPanelView>("dormant/GameTopicalPanelView", strip);
    panel->InitPanel();
    m_game.Wait("Status/Event", "Opponent picks up*");
    m_game.Wait("Status/Progress", "10/" + std::to_string(server::SheavesForTheSecondChest()));
    // Shown at once without asking the server: 10 points and 3 more make 13.
    panel->AddTopicalPoints({3, 3, 13});
    m_game.Wait("Status/Progress", "13/" + std::to_string(server::SheavesForTheSecondChest()));
    m_game.Screenshot("panel");
    // The line about the event leaves by itself. A click on the small form brings the lines back,
    // and they change in turn until the one about the stars comes.
    m_game.WaitGone("Status/Event", 5);
    m_game.Click("GameTopicalPanel/Mini");
    m_game.Wait("Status/Event", "Each star*", 6);

    // Enough for the second chest, so the end of the game offers Collect. The click opens the
    // newer popup, not the RummyTopicalsPopup shown in the first test.
    setPoints(25);
    panel->PlayEndGameFlow();
    m_game.Click("Status/Collect");
    m_game.Wait("RummyTopicalsPopupV2");
}

TEST_F(OlderTopical, AGenericButtonAndTheFooterViewsDescribeTheEvent)
{
    m_game.Skip(61 * 3600);
    StartInLobby({.level = 21, .features = {"topicals", "quests"}});
    // The account is changed while the game is stopped, so the lobby builds its buttons from the
    // new points at the next start.
    m_game.Stop();
    m_server.Change(app::Driver::playerId, [](server::Player& account) {
        account.records["topical"].Set("points", 10).Set("collected", server::Json::Array({0}));
    });
    m_game.Restart();
    WaitForLobby();
    m_game.Wait("Buttons/Topical");
    const auto builder = engine::SceneObject::Make("Builder")->Add<rummy::TopicalLobbyButtonDataBuilder>();
    const auto data = builder->FillGenericLobbyButtonData(nullptr);
    // Stops the test here if there is no data, because the next lines read through the pointer.
    ASSERT_TRUE(data);
    EXPECT_EQ(data->bottomText, "Chests of Fortune");
    // Ten points as a whole percentage, 10 * 100 divided by the threshold and rounded down. A
    // threshold of 30 would give 33%.
    EXPECT_EQ(data->progressAmountText, std::to_string(1000 / server::SheavesForTheSecondChest()) + "%");

    // The older views are placed in the real footer, 300 to either side, so that they don't cover
    // each other and the second one can be clicked.
    const auto footer = engine::FindAll<rummy::LobbyFooterController>().front()->Object();
    engine::Template::Find("dormant/QuestsFooterButtonView")->Make(footer)->SetAnchoredPosition({-300, 90});
    m_game.Wait("QuestsFooterButtonView/ComingSoon");
    engine::Template::Find("dormant/TopicalsFooterButtonView")->Make(footer)->SetAnchoredPosition({300, 90});
    m_game.Wait("TopicalsFooterButtonView/Progress",
                "10/" + std::to_string(server::SheavesForTheSecondChest()));
    m_game.Screenshot("button");
    m_game.Click("TopicalsFooterButtonView");
    m_game.Wait("RummyTopicalsPopupV2");
}

}

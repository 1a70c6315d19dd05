// The topical event in its older form, which the server no longer runs.
#include "support/GinPlayer.h"
#include "support/Prizes.h"

#include "cardGames/models/ModelManager.h"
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

std::shared_ptr<IMSGoodsList> Coins(int64_t amount)
{
    auto goods = std::make_shared<IMSGoodsList>();
    goods->SetCoinsValue(amount);
    return goods;
}

using OlderTopical = Scenario;

TEST_F(OlderTopical, AChestOpensTheWheelShowsTheNextOneAndAHeartPrizeIsCollected)
{
    game.Skip(61 * 3600);
    StartInLobby({.level = 21, .features = {"topical"}});
    const auto services = engine::Template::Find("dormant/Older")->Make(nullptr);
    using enum TopicalProgressCheckpoint::CheckpointStatus;
    auto event = std::make_shared<Topical>();
    event->m_topicalPoints = event->m_currentStageThreshold = 100;
    event->m_possibleLootBoxes.resize(5);
    event->m_possibleLootBoxes[1].PossibleRewards = Coins(2500);
    event->m_endDate = engine::Clock::UnixSeconds() + 3600;
    event->m_lobbyDefilterData.resize(1);
    event->m_lobbyDefilterData[0].TopicalEvents = {{cardGames::TopicalEventData::Id::Gin, 6, 6}};
    event->m_activeLootBox.ID = 1;
    event->m_activeLootBox.PossibleRewards = Coins(700);
    event->m_topicalProgressPoints = {{1, 10, Completed, Coins(300)}, {2, 30, Progress, Coins(900)}};
    event->m_topicalProgressBarBalance = 12;
    cardGames::ModelManager::Instance()->ActiveTopical = event;
    const auto popups = cardGames::CardGamesPopupManager::Instance();
    popups->Show<rummy::RummyTopicalsPopup>(common::PopupManager::AddMode::ShowAndRemove);
    game.Wait("Keys/Text", "100/100");
    game.Wait("RummyTopicalsPopup/Clock", "00:59:*");
    game.Wait("HowTo/Events", "Gin");
    game.Wait("Page1/Tables/First");
    game.Run(2);
    game.Screenshot("chest");
    game.Click("InfoBtn");
    game.Click("TopicalInfoPopup/Next");
    game.Wait("Pages/Second");
    game.Screenshot("information");
    game.Click("TopicalInfoPopup/Next");
    game.Wait("Pages/Third");
    EXPECT_FALSE(game.IsVisible("TopicalInfoPopup/Next"));
    game.Click("TopicalInfoPopup/CloseButton");
    game.WaitGone("TopicalInfoPopup");

    server.Inject(
        {.where = "/services/topicalactivity/collectStagePrizes",
         .reply = R"({"collectStagePrizes": {"sts": "S", "sPs": [{"gTe": "C", "quy": 700}], "cBe": 50700,
                       "iBe": 20, "sTd": 150, "sAId": 3, "cGTs": [{"gTe": "C", "quy": 1500}]}})"});
    game.Click("Page1/Claim");
    game.Wait("Reward/Goods", "700");
    game.Click("Reward/Collect");
    game.Wait("Page2/Kind2", "2.5K");
    game.Click("Page2/Spin");
    game.Run(4);
    game.Screenshot("wheel");
    game.Wait("Keys/Text", "20/150");
    game.Wait("Page1/RewardLine", "1.5K");

    server.Inject(
        {.where = "/services/topicalactivity/collectProgressbarCheckpointPrizes",
         .reply = R"({"collectProgressbarCheckpointPrizes": {"sts": "S", "gLt": [{"gTe": "C", "quy": 300}],
                       "cBe": 51000, "tPCs": [{"cOId": 1, "tHd": 10, "cSTs": "A"}, {"cOId": 2, "tHd": 30, "cSTs": "I"}]}})"});
    game.Click("OlderCheckpoint/Collect");
    game.Wait("Reward/Goods", "300");
    game.Click("Reward/Collect");
    game.Wait("OlderCheckpoint/Tick");
    game.Wait("Header/CoinBox/CoinsText", "51,000", 10);
}

TEST_F(OlderTopical, TheStripRevealsTheChestBeforeThePopupCloses)
{
    StartInLobby({.features = {"topical"}});
    const auto services = engine::Template::Find("dormant/Older")->Make(nullptr);
    auto event = std::make_shared<Topical>();
    event->m_topicalPoints = 20;
    event->m_currentStageThreshold = 150;
    event->m_activeLootBox.ID = 3;
    event->m_endDate = engine::Clock::UnixSeconds() + 60;
    cardGames::ModelManager::Instance()->ActiveTopical = event;
    const auto open = [] {
        cardGames::CardGamesPopupManager::Instance()->Show<rummy::TopicalPopup>(
            common::PopupManager::AddMode::ShowAndRemove);
    };
    rummy::TopicalsController::Instance()->m_userSawCurrentChestInPopup = false;
    open();
    game.Wait("TopicalPopup/Bar", "20");
    game.Click("TopicalPopup/CloseButton");
    game.Wait("TopicalPopup/Bar", "20/150", 5);
    game.Screenshot("strip");
    game.WaitGone("TopicalPopup", 4);

    open();
    game.Click("TopicalPopup/CloseButton");
    game.WaitGone("TopicalPopup", 1);
    open();
    game.Wait("Message", "New chests come*", 60);
}

TEST_F(OlderTopical, ThePanelAtTheTableNamesWhatBringsPointsAndOffersTheChest)
{
    GinPlayer player{game};
    game.Skip(61 * 3600);
    StartInLobby({.level = 21, .features = {"topical"}});
    const auto setPoints = [this](int points) {
        server.Change(app::Driver::PlayerId, [=](server::Player& account) {
            account.records["topical"].Set("points", points).Set("collected", server::Json::Array({0}));
        });
        rummy::NewTopicalsController::Instance()->UpdateTopicalProgress();
    };
    setPoints(10);
    player.Join(420, {.firstMover = server::North});
    player.WaitForTurn();
    const auto strip = cardGames::TableBannerView::Instance()->Object()->Find("Strip");
    const auto panel =
        engine::Template::Make<rummy::GameTopicalPanelView>("dormant/GameTopicalPanelView", strip);
    panel->InitPanel();
    game.Wait("Status/Event", "Your discard is taken*");
    game.Wait("Status/Progress", "10/" + std::to_string(server::SheavesForTheSecondChest()));
    panel->AddTopicalPoints({3, 3, 13});
    game.Wait("Status/Progress", "13/" + std::to_string(server::SheavesForTheSecondChest()));
    game.Screenshot("panel");
    game.WaitGone("Status/Event", 5);
    game.Click("GameTopicalPanel/Mini");
    game.Wait("Status/Event", "Stars*", 6);

    setPoints(25);
    panel->PlayEndGameFlow();
    game.Click("Status/Collect");
    game.Wait("RummyTopicalsPopupV2");
}

TEST_F(OlderTopical, AGenericButtonAndTheFooterViewsDescribeTheEvent)
{
    game.Skip(61 * 3600);
    StartInLobby({.level = 21, .features = {"topical", "quests"}});
    game.Stop();
    server.Change(app::Driver::PlayerId, [](server::Player& account) {
        account.records["topical"].Set("points", 10).Set("collected", server::Json::Array({0}));
    });
    game.Restart();
    WaitForLobby();
    game.Wait("Buttons/Topical");
    const auto builder = engine::SceneObject::Make("Builder")->Add<rummy::TopicalLobbyButtonDataBuilder>();
    const auto data = builder->FillGenericLobbyButtonData(nullptr);
    ASSERT_TRUE(data);
    EXPECT_EQ(data->BottomText, "Chests of Fortune");
    EXPECT_EQ(data->ProgressAmountText, std::to_string(1000 / server::SheavesForTheSecondChest()) + "%");

    const auto footer = engine::FindAll<rummy::LobbyFooterController>().front()->Object();
    engine::Template::Find("dormant/QuestsFooterButtonView")->Make(footer)->SetAnchoredPosition({-300, 90});
    game.Wait("QuestsFooterButtonView/ComingSoon");
    engine::Template::Find("dormant/TopicalsFooterButtonView")->Make(footer)->SetAnchoredPosition({300, 90});
    game.Wait("TopicalsFooterButtonView/Progress",
              "10/" + std::to_string(server::SheavesForTheSecondChest()));
    game.Screenshot("button");
    game.Click("TopicalsFooterButtonView");
    game.Wait("RummyTopicalsPopupV2");
}

}

// The views of quests that no screen of the game opens.
#include "support/GinPlayer.h"

#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/quests/GameQuestPanelView.h"
#include "cardGames/quests/QuestsController.h"
#include "cardGames/table/TableBannerView.h"
#include "dormant/cardGames/lobby/buttons/LobbyButtonDataBuilders.h"
#include "dormant/cardGames/marketing/offers/IMSUtils_FakeGoodsPopup.h"
#include "dormant/cardGames/quests/QuestLobbyButtonDataBuilder.h"
#include "dormant/cardGames/quests/RewardPopupBase.h"
#include "rummy/match/GameController.h"

using namespace cardGames;
using engine::data::Json;

namespace {

using OlderQuestViews = Scenario;
using Mode = CardGamesPopupManager::AddMode;

TEST_F(OlderQuestViews, TheClassicPanelPlaysARoundAndTheResults)
{
    GinPlayer player{game};
    StartInLobby({.isTester = true, .features = {"quests"}});
    player.Join(220, {.firstMover = server::North});
    player.WaitForTurn();
    const auto controller = QuestsController::Instance();
    const auto strip = TableBannerView::Instance()->Object()->Find("Strip");
    const auto panel = engine::Template::Make<GameQuestPanelView>("quests/GameQuestPanelView", strip);
    controller->SetGameQuestPanel(panel->Object()->Get<IGameQuestPanelView>());
    panel->InitPanel(controller->ActiveQuest(), true);
    game.Wait("GameQuestPanel/Side/Stage", "Stage 1");
    game.Run(2);
    game.Screenshot("open");
    game.WaitGone("GameQuestPanel/Side/Stage", 8);
    panel->AddQuestBoost({.bagsCount = 2, .momentum = 2, .dicePoints = 20});

    rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 30);
    game.Wait("Results");
    game.Wait("GameQuestPanel/Side/Stage", 60);
    game.Click("GameQuestPanel/Mini");
    game.Wait("QuestStagesHolder");
}

TEST_F(OlderQuestViews, ThePopupsShowTheirGoods)
{
    StartInLobby({.features = {"quests"}});
    const auto goods = std::make_shared<common::IMSGoodsList>();
    goods->SetCoinsValue(2500);
    const auto popups = CardGamesPopupManager::Instance();
    popups->Show<IMSUtils_FakeGoodsPopup>(Mode::ShowAndRemove, {}, goods);
    game.Wait("IMSUtils_FakeGoodsPopup/Goods", "2,500");
    game.Click("IMSUtils_FakeGoodsPopup/CloseButton");
    game.WaitGone("IMSUtils_FakeGoodsPopup");

    popups->ShowQuestSummaryRewardPopup(Mode::ShowAndRemove, goods, {});
    game.Wait("QuestBoostRewardSummaryPopup/Goods", "2,500");
    game.Click("QuestBoostRewardSummaryPopup/Continue");
    game.WaitGone("QuestBoostRewardSummaryPopup");

    popups->Show<RewardPopupBase>(Mode::ShowAndRemove, {}, goods, goods);
    game.Wait("RewardPopupBase/Goods", "5,000");
    game.Run(1);
    game.Screenshot("reward");
    game.Click("RewardPopupBase/Continue");
    game.Wait("QuestStagesHolder");
}

TEST_F(OlderQuestViews, AGenericButtonDescribesTheQuest)
{
    StartInLobby({.features = {"quests"}});
    const auto builder = engine::SceneObject::Make("Builder")->Add<QuestLobbyButtonDataBuilder>();
    QuestStage& stage = *QuestsController::Instance()->GetActiveQuest()->m_currentStageData;
    stage.m_currentQuestPoints = (stage.m_startQuestPoints + stage.m_targetQuestPoints) / 2;
    const auto data = builder->FillGenericLobbyButtonData(nullptr);
    ASSERT_TRUE(data);
    EXPECT_EQ(data->BottomText, "Quests");
    EXPECT_EQ(data->MomentumText, "x1");
    EXPECT_FALSE(data->ShouldShowCollect);
    EXPECT_FALSE(data->TimeLeftGetterFunc) << "it ends in more than two days";
    EXPECT_EQ(data->ProgressAmountText, "50%");
    data->OnclickAction();
    game.Wait("QuestStagesHolder");
}

}

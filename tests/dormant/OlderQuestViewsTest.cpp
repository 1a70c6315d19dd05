// The views of quests that no screen of the game opens.
#include "cardGames/quests/QuestBoostRewardSummaryPopup.h"
#include "support/Scenario.h"

#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/quests/QuestsController.h"
#include "dormant/cardGames/lobby/buttons/LobbyButtonDataBuilders.h"
#include "dormant/cardGames/marketing/offers/IMSUtils_FakeGoodsPopup.h"
#include "dormant/cardGames/quests/QuestLobbyButtonDataBuilder.h"
#include "dormant/cardGames/quests/RewardPopupBase.h"

using namespace cardGames;
using engine::data::Json;

namespace {

using OlderQuestViews = Scenario;
using Mode = CardGamesPopupManager::AddMode;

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

    popups->Show<QuestBoostRewardSummaryPopup>(Mode::ShowAndRemove, {}, goods);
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
    EXPECT_EQ(data->MomentumText, "×1");
    EXPECT_FALSE(data->ShouldShowCollect);
    EXPECT_FALSE(data->TimeLeftGetterFunc) << "it ends in more than two days";
    EXPECT_EQ(data->ProgressAmountText, "50%");
    data->OnclickAction();
    game.Wait("QuestStagesHolder");
}

}

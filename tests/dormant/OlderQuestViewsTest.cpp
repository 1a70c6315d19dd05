// The views of quests that no screen of the game opens.
#include "cardGames/quests/QuestBoostRewardSummaryPopup.h"
#include "support/Scenario.h"

#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/quests/QuestsController.h"
#include "dormant/cardGames/lobby/buttons/LobbyButtonDataBuilders.h"
#include "dormant/cardGames/marketing/offers/IMSFakeGoodsPopup.h"
#include "dormant/cardGames/quests/QuestLobbyButtonDataBuilder.h"
#include "dormant/cardGames/quests/RewardPopupBase.h"

using namespace cardGames;
using engine::data::Json;

namespace {

using OlderQuestViews = Scenario;
using Mode = CardGamesPopupManager::AddMode;

// Opens the popups one after another through the popup manager. Each has to be gone before the
// next is shown, so that a click can't meet the wrong one.
TEST_F(OlderQuestViews, ThePopupsShowTheirGoods)
{
    StartInLobby({.features = {"quests"}});
    const auto goods = std::make_shared<common::IMSGoodsList>();
    goods->SetCoinsValue(2500);
    const auto popups = CardGamesPopupManager::Instance();
    popups->Show<IMSFakeGoodsPopup>(Mode::ShowAndRemove, {}, goods);
    m_game.Wait("IMSFakeGoodsPopup/Goods", "2,500");
    m_game.Click("IMSFakeGoodsPopup/CloseButton");
    m_game.WaitGone("IMSFakeGoodsPopup");

    popups->Show<QuestBoostRewardSummaryPopup>(Mode::ShowAndRemove, {}, goods);
    m_game.Wait("QuestBoostRewardSummaryPopup/Goods", "2,500");
    m_game.Click("QuestBoostRewardSummaryPopup/Continue");
    m_game.WaitGone("QuestBoostRewardSummaryPopup");

    // This popup takes two lists of goods and shows their sum. The same list is passed twice, so
    // 2,500 becomes 5,000.
    popups->Show<RewardPopupBase>(Mode::ShowAndRemove, {}, goods, goods);
    m_game.Wait("RewardPopupBase/Goods", "5,000");
    m_game.Run(1);
    m_game.Screenshot("reward");
    m_game.Click("RewardPopupBase/Continue");
    // Continuing from the reward leads on to the stages of the quest instead of just closing.
    m_game.Wait("QuestStagesHolder");
}

TEST_F(OlderQuestViews, AGenericButtonDescribesTheQuest)
{
    StartInLobby({.features = {"quests"}});
    const auto builder = engine::SceneObject::Make("Builder")->Add<QuestLobbyButtonDataBuilder>();
    // A reference to the live stage, not a copy, so the builder sees the points set here.
    QuestStage& stage = *QuestsController::Instance()->GetActiveQuest()->currentStageData;
    // Progress is measured from the start of the stage, not from zero. With a start of 100 and a
    // target of 300, the midpoint 200 is 100 of 200 points, or 50%.
    stage.currentQuestPoints = (stage.startQuestPoints + stage.targetQuestPoints) / 2;
    // Moves the end beyond two days, the limit within which the builder offers a timer.
    QuestsController::Instance()->GetActiveQuest()->endDate += 3 * 24 * 3600; // It doesn't count down yet.
    const auto data = builder->FillGenericLobbyButtonData(nullptr);
    ASSERT_TRUE(data);
    EXPECT_EQ(data->bottomText, "Quests");
    EXPECT_EQ(data->momentumText, "×1");
    EXPECT_FALSE(data->shouldShowCollect);
    EXPECT_FALSE(data->timeLeftGetterFunc) << "it ends in more than two days";
    EXPECT_EQ(data->progressAmountText, "50%");
    // Calls the action directly, as no button was made for this data.
    data->onClickAction();
    m_game.Wait("QuestStagesHolder");
}

}

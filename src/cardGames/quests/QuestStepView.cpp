/*
 * Draws one stage of a quest by switching named child objects on and off. Init has to run first:
 * it looks the parts up, adds the progress view that other methods use unchecked, and leaves the
 * stage in its inactive look. After that CompletedStage or ShowProgress replaces that look. The
 * helper Show skips null references, so a layout may lack some of the parts.
 */
#include "cardGames/quests/QuestStepView.h"

#include "cardGames/quests/ProgressView.h"
#include "cardGames/quests/QuestsController.h"
#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "common/goods/GoodsListView.h"
#include "common/goods/IMSGoodsListUtils.h"
#include "common/widgets/ButtonsOverViewRummy.h"
#include "engine/motion/Animator.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(QuestStepView)

namespace {

void Show(const Ref<SceneObject>& node, bool isShown)
{
    if (node)
        node->SetActive(isShown);
}

std::string PrizeText(int64_t coins, std::string_view format)
{
    // "Price" ends here, so it never gets a coin sprite. A format such as "BuyInWithCoinSprite"
    // passes both tests below: its start picks the short amount and its end puts the sprite tag in
    // front.
    if (format == "Price")
        return wording::ShortAmount(coins);
    const std::string amount =
        format.starts_with("BuyIn") ? wording::ShortAmount(coins) : wording::Amount(coins);
    return (format.ends_with("WithCoinSprite") ? "<sprite=coin>" : "") + amount;
}

// The first layout had three panels with names of their own.
Ref<SceneObject> PanelFor(const IMSGoodsList& goods, const Ref<SceneObject>& step)
{
    const bool hasGoods = goods.HasNonCoinsItems();
    // Coins decide first: 500 coins and another item give Coins_Goods, 500 coins alone give
    // CoinsPanel, and no coins give GoodsPanel, whether or not there are goods.
    const auto* name = goods.CoinsValue() <= 0 ? "GoodsPanel" : hasGoods ? "Coins_Goods" : "CoinsPanel";
    // All three are hidden before one is picked, so a panel left on in the layout can't show
    // beside the chosen one.
    for (const auto* each : {"CoinsPanel", "GoodsPanel", "Coins_Goods"})
        SetDeepActive(step, each, false);
    const auto panel = FindDeepChild(step, name);
    return panel ? panel : IMSGoodsListUtils::GetCorrectTransformPanel(goods.GetCurrentItemType(), step);
}

}

void QuestStepView::Init(const Quest& quest, int stageNumber, const std::string& format,
                         std::function<void(int stageNumber)> onClaimPressed)
{
    m_stageNumber = stageNumber;
    m_completedPanel = FindDeepChild(Object(), "Completed");
    m_awardedPanel = FindDeepChild(Object(), "Awarded");
    m_currentStage = FindDeepChild(Object(), "CurrentStage");
    m_inactive = FindDeepChild(Object(), "Inactive");
    m_progressBar = FindDeepChild(Object(), "ProgressBarBG");
    m_progressIndication = FindDeepChild(Object(), "ProgressIndication");
    m_progressIndicationText = FindDeep<ui::LabelBase>(Object(), "ProgressIndicationProgressText");
    m_collectButton = FindDeep<ui::Button>(m_completedPanel, "CollectButton");
    const auto group = FindDeepChild(Object(), "ProgressGroup");
    m_progressView = (group ? group : Object())->Add<quests::ProgressView>();

    m_progressView->SetFill(0);
    HideMarker();
    Show(m_completedPanel, false);
    Show(m_awardedPanel, false);
    Show(m_currentStage, false);
    Show(m_inactive, true);
    // Stage numbers start at 1 and the vector at 0; at() throws for a number outside the quest.
    ShowPrize(*quest.stages.at(size_t(stageNumber - 1))->imsGoodsList, format);
    if (m_collectButton) {
        m_collectButton->OnClick.Add(this, [this, onClaimPressed] { onClaimPressed(m_stageNumber); });
        m_collectButton->Object()->Add<ButtonsOverViewRummy>();
    }
}

void QuestStepView::ShowPrize(const IMSGoodsList& goods, const std::string& format)
{
    const auto panel = PanelFor(goods, Object());
    if (!panel)
        return LogWarning("A stage of the quest has no panel for its prize");
    panel->SetActive(true);
    SetDeepText(panel, {"CoinsAmount", "CoinsText"}, PrizeText(goods.CoinsValue(), format));
    // The list view needs both a placeholder and something besides coins. Otherwise the goods are
    // placed in the panel directly.
    if (const auto place = FindDeepChild(panel, "GoodsPlaceholder"); place && goods.HasNonCoinsItems()) {
        SetDeepActive(panel, "GoodsDummy", false);
        GoodsListView::Make(place)->InitGoodsListView(
            goods,
            {.rows = int(goods.CountOfGoods()), .tooltip = true, .priority = GoodsListType::AdditionalCoins});
    } else {
        IMSGoodsListUtils::PlaceGoodsView(goods, panel);
    }
}

void QuestStepView::CompletedStage(const Quest& quest)
{
    // A state other than Awarded or Completed leaves both panels hidden.
    const QuestStageState state = QuestsController::GetStageState(quest, m_stageNumber);
    m_progressView->SetFill(1);
    m_progressView->StopFillingSFX();
    HideMarker();
    Show(m_currentStage, false);
    Show(m_inactive, false);
    Show(m_awardedPanel, state == QuestStageState::Awarded);
    // The last prize of a completed quest is collected in a popup of its own.
    Show(m_completedPanel, state == QuestStageState::Completed);
    // The button may have been disabled earlier through this same method, so it is made usable
    // again.
    EnableCollectButton(true);
}

void QuestStepView::ShowProgress(float fill)
{
    m_progressView->ShowCurrentStage(true);
    m_progressView->SetFill(fill);
    Show(m_currentStage, true);
    Show(m_inactive, false);
    if (!m_progressIndication)
        return;
    // The start is the bar's left edge, taking its position as the centre. A bar 200 wide at x 50
    // starts at -50, and a fill of 0.25 puts the marker at 0. Without a bar both values are 0 and
    // the marker goes to x 0.
    const float width = m_progressBar ? m_progressBar->Width() : 0;
    const float start = (m_progressBar ? m_progressBar->LocalPosition().x : 0) - width / 2;
    const Vector3 place = m_progressIndication->LocalPosition();
    m_progressIndication->SetActive(true);
    MoveMarker(true);
    m_progressIndication->SetLocalPosition({start + fill * width, place.y, place.z});
    if (m_progressIndicationText)
        m_progressIndicationText->SetText(wording::Share(fill));
}

void QuestStepView::MoveMarker(bool isMoving)
{
    if (const auto animator =
            m_progressIndication ? m_progressIndication->GetBelow<motion::Animator>() : nullptr)
        animator->SetEnabled(isMoving);
}

void QuestStepView::StopMarker()
{
    MoveMarker(false);
    m_progressView->StopFillingSFX();
}

void QuestStepView::HideMarker()
{
    Show(m_progressIndication, false);
}

void QuestStepView::EnableCollectButton(bool isEnabled)
{
    if (m_collectButton)
        m_collectButton->SetInteractable(isEnabled);
}

}

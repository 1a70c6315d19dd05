/*
 * Shows the boxes of a stage and plays their opening. A click stores the picked box and sends the
 * action; OnBoxOpened then plays the result from the model's next-stage goods. The picked box
 * opens first, the others follow one by one unless it held the fail item, and won goods fly to the
 * inventory. m_selectedBox ties the click to the opening, so OnBoxOpened needs a box to be picked,
 * and ShowBoxes clears it for the next stage.
 */
#include "features/miniGame/views/MiniGamePrizeBoxesView.h"

#include "engine/ui/Input.h"

namespace features::miniGame {

REGISTER_COMPONENT(MiniGamePrizeBox, m_anim, m_content, m_goodsGroup, m_skull, m_winAll, m_skipLevels,
                   m_jackpot, m_openSelectedDuration, m_openDuration)
REGISTER_COMPONENT(MiniGamePrizeBoxesView, m_anim, m_prizeBoxes, m_row, m_box, m_inventory,
                   m_afterAllChestsOpenedPauseDuration, m_goodsToInventoryFlightDuration, m_clipBoxOpenPrize,
                   m_clipBoxOpenBomb, m_clipBoxOpenQuick, m_clipFlyingGoods)

namespace {

constexpr double untilSentence = 0.5; // after the boxes have appeared
constexpr float sizeInRucksack = 0.4F;

}

// --- a box

void MiniGamePrizeBox::OnCreated()
{
    // Read once at creation, because FlyGoodsTo moves the content away and ResetBox needs the
    // place to bring it back to.
    m_contentPosition = m_content->LocalPosition();
    Get<ui::Button>()->OnClick.Add(this, &MiniGamePrizeBox::OnClick);
}

void MiniGamePrizeBox::ResetBox()
{
    // A flight that is still running would go on moving the content after the reset, so it has to
    // stop first.
    motion::StopAllOf(m_content.Get());
    m_content->SetLocalPosition(m_contentPosition);
    m_content->SetLocalScale(1);
    m_anim->Play("close", 0);
    for (const auto& child : m_content->Children())
        child->SetActive(false);
}

Task<> MiniGamePrizeBox::ShowBox(bool isSelected, bool isLastStage, const TollgroveGoodsList& goods,
                                 const std::function<void(const Ref<SceneObject>& container)>& populate)
{
    const bool isJackpot = isSelected && isLastStage;
    // This must come before the check below: it decides whether m_goodsGroup is active, and
    // FlyGoodsTo relies on that too.
    ShowRelevantIcons(goods, isJackpot);
    if (m_goodsGroup->IsActive())
        populate(m_goodsGroup);
    m_anim->Play(isSelected ? "open_selected" : "open", 0);
    co_await engine::Seconds(isSelected ? m_openSelectedDuration : m_openDuration);
}

void MiniGamePrizeBox::ShowRelevantIcons(const TollgroveGoodsList& goods, bool isJackpot)
{
    using Goods = MiniGameGoodsUtilities;
    // The fail item beats the jackpot, and the jackpot beats the other marks. A picked box at the
    // last stage with the collect-all item therefore shows only the jackpot.
    const bool isFail = Goods::IsFakeFailItem(goods);
    const bool isShownAsJackpot = isJackpot && !isFail;
    m_skull->SetActive(isFail);
    m_jackpot->SetActive(isShownAsJackpot);
    m_winAll->SetActive(!isShownAsJackpot && Goods::IsCollectAllItem(goods));
    m_skipLevels->SetActive(!isShownAsJackpot && Goods::IsSkipLevelItem(goods));
    if (m_skipLevels->IsActive()) {
        const auto text = m_skipLevels->GetBelow<ui::LabelBase>();
        // The number is the quantity of the first entry, so a skip item must come with at least
        // one.
        text->SetText(Format(text->Pattern(), goods.goods.front()->quantity));
    }
    m_goodsGroup->SetActive(!isShownAsJackpot && !Goods::IsFakeItem(goods));
}

void MiniGamePrizeBox::FlyGoodsTo(Vector3 target, double seconds)
{
    if (!m_goodsGroup->IsActive())
        return;
    motion::MoveInWorld(m_content, target, seconds).Ease(motion::Ease::InQuad);
    motion::Scale(m_content, sizeInRucksack, seconds);
}

// --- all boxes

void MiniGamePrizeBoxesView::OnModelSet()
{
    for (const auto& box : m_prizeBoxes)
        Prepare(box);
    m_model->OnGoodsChanged.Add(this, &MiniGamePrizeBoxesView::UpdateState);
    m_model->OnRefreshModel.Add(this, &MiniGamePrizeBoxesView::UpdateState);
    UpdateState();
}

void MiniGamePrizeBoxesView::Prepare(const Ref<MiniGamePrizeBox>& box)
{
    // OnClicked carries no argument, so the handler captures the box to tell which one was
    // pressed.
    box->OnClicked.Add(this, [this, box] { SelectBox(box); });
}

void MiniGamePrizeBoxesView::UpdateState()
{
    if (m_model->IsIn(MiniGameModel::minigameStateInProgress))
        ShowBoxes();
    else
        m_anim->Play("hidden");
}

void MiniGamePrizeBoxesView::ShowBoxes()
{
    m_selectedBox = nullptr;
    // One box more than there are other goods, for the picked one: 3 other goods need 4 boxes,
    // with indices 0 to 3. Surplus boxes are hidden below and kept for later stages.
    while (m_prizeBoxes.size() <= m_model->nextStageOtherGoods.size()) {
        m_prizeBoxes.push_back(m_box->Make(m_row)->Get<MiniGamePrizeBox>());
        Prepare(m_prizeBoxes.back());
    }
    for (size_t i = 0; i < m_prizeBoxes.size(); ++i) {
        m_prizeBoxes[i]->Object()->SetActive(i <= m_model->nextStageOtherGoods.size());
        m_prizeBoxes[i]->ResetBox();
    }
    m_anim->Play("show", 0);
    ui::Input::IgnoreHastyPresses();
    m_announcement = AnnounceBoxes();
}

Routine MiniGamePrizeBoxesView::AnnounceBoxes()
{
    co_await engine::Seconds(untilSentence);
    m_model->OnChestsAppear.Raise();
}

void MiniGamePrizeBoxesView::SelectBox(const Ref<MiniGamePrizeBox>& box)
{
    if (!m_controller->IsInteractable() || !m_model->IsIn(MiniGameModel::minigameStateInProgress))
        return;
    m_selectedBox = box;
    m_model->OnChestClicked.Raise();
    m_controller->SendUserAction(UserAction::PlayNextStage);
}

Task<> MiniGamePrizeBoxesView::OnBoxOpened()
{
    // Copies, because this coroutine waits several times and the iterator into the other goods
    // must stay valid if the model changes meanwhile.
    const TollgroveGoodsList won = m_model->nextStageWonGoods;
    const std::vector<TollgroveGoodsList> others = m_model->nextStageOtherGoods;
    co_await Open(m_selectedBox, true, won);
    m_model->OnChestOpened.Raise();
    if (!MiniGameGoodsUtilities::IsFakeFailItem(won)) {
        auto goods = others.begin();
        // The loop runs over a copy of the list, since ShowBoxes may append to m_prizeBoxes during
        // a wait. Each closed box on show takes the next goods in order.
        for (const auto& box : std::vector(m_prizeBoxes))
            if (box->Object()->IsActive() && box != m_selectedBox && goods != others.end())
                co_await Open(box, false, *goods++);
        co_await engine::Seconds(m_afterAllChestsOpenedPauseDuration);
    }
    co_await ShowPrizeOutcome();
}

// The box and the goods come by value so that they live in the coroutine's frame. The populate
// callback refers to them there until ShowBox is done.
Task<> MiniGamePrizeBoxesView::Open(Ref<MiniGamePrizeBox> box, bool isSelected, TollgroveGoodsList goods)
{
    const bool isFail = MiniGameGoodsUtilities::IsFakeFailItem(goods);
    PlayAudioClip(!isSelected ? m_clipBoxOpenQuick : isFail ? m_clipBoxOpenBomb : m_clipBoxOpenPrize);
    const auto populate = [&](const Ref<SceneObject>& container) { FillRow(container, goods); };
    co_await box->ShowBox(isSelected, m_model->IsLastStage(), goods, populate);
}

Task<> MiniGamePrizeBoxesView::ShowPrizeOutcome()
{
    const bool winsAll = MiniGameGoodsUtilities::IsCollectAllItem(m_model->nextStageWonGoods);
    const bool winsGoods =
        !m_model->IsLastStage() && !MiniGameGoodsUtilities::IsFakeItem(m_model->nextStageWonGoods);
    // The collect-all item sends the goods of all boxes on show, even at the last stage. Otherwise
    // only the picked box flies, and at the last stage none does.
    if (winsAll || winsGoods) {
        PlayAudioClip(m_clipFlyingGoods);
        for (const auto& box : m_prizeBoxes)
            if (box->Object()->IsActive() && (winsAll || box == m_selectedBox))
                box->FlyGoodsTo(m_inventory->Position(), m_goodsToInventoryFlightDuration);
    }
    m_anim->Play("hide", 0);
    // The wait is the same when nothing flies, which gives the hide animation its time.
    co_await engine::Seconds(m_goodsToInventoryFlightDuration);
}

}

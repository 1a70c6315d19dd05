/*
 * Drives the booster part of the lounge: the buttons with their counts, the thing that flies to a
 * chosen tile, the deliveries and the bar that earns new boosters. A click on a button goes
 * through its group to the controller as a selection. When a draw fills the bar, the bar asks the
 * lounge's delivery view to fly the reward from its icon to a button or to tiles, and then starts
 * again with the points left over. The flights are tasks, so the callers decide whether to wait
 * for them.
 */
#include "features/bingo/views/BingoBoosterViews.h"

#include "features/bingo/views/BingoLounge.h"

namespace features::bingo {

REGISTER_COMPONENT(BingoBoosterButtonView, booster, m_plusImage, m_quantityObject, m_text, m_anim)
REGISTER_COMPONENT(BingoBoosterButtonsGroupView, m_buttons, OnClick)
REGISTER_COMPONENT(BingoBoosterView, booster, m_container, m_flyer, m_start, m_flySound)
REGISTER_COMPONENT(BoosterDeliveryView, m_boosterTemplate, m_goodsTemplate)
REGISTER_COMPONENT(BingoBoosterProgressBarView, m_targetBoosterIcon, m_nextBoosterIcon, m_progressBar, m_anim)

namespace {

constexpr double flight = 0.7; // seconds
constexpr double fillDuration = 0.5;
constexpr double pauseAfterClick = 1; // A second click would put the booster away again.

}

// --- the buttons

void BingoBoosterButtonView::UpdateView(int count)
{
    m_lastCount = count;
    m_plusImage->SetActive(count < 1);
    m_quantityObject->SetActive(count > 0);
    m_text->SetText(std::to_string(count));
}

void BingoBoosterButtonView::SetSelected(bool isSelected)
{
    m_anim->Play(isSelected ? "selected" : "idle", 0);
}

void BingoBoosterButtonView::OnDelivery(int addedAmount)
{
    // Adds to the number shown last instead of asking the controller, so the display rises by just
    // what has arrived: 2 shown and 3 delivered give 5.
    UpdateView(m_lastCount + addedAmount);
    m_anim->Play("on_delivery", 0);
}

void BingoBoosterButtonsGroupView::OnSetModel()
{
    // Inventory changes and new plans share one handler, which rereads the count of each button.
    m_bingo->OnBoosterInventoryChanged.Add(this, &BingoBoosterButtonsGroupView::OnPlanChanged);
    OnPlanChanged();
}

void BingoBoosterButtonsGroupView::OnPlanChanged()
{
    for (const auto& button : m_buttons)
        button->UpdateView(m_bingo->GetBoosterCount(button->booster));
}

Ref<BingoBoosterButtonView> BingoBoosterButtonsGroupView::Button(std::string_view booster) const
{
    const auto found =
        std::ranges::find(m_buttons, booster, [](const auto& button) { return button->booster; });
    return found == m_buttons.end() ? nullptr : *found;
}

void BingoBoosterButtonsGroupView::OnClick(Ref<BingoBoosterButtonView> button)
{
    // This isn't awaited, so the selection changes at once while the button stays paused for its
    // second.
    PauseAfterClick(button);
    m_bingo->SetBoosterSelection(button->booster);
}

Task<> BingoBoosterButtonsGroupView::PauseAfterClick(Ref<BingoBoosterButtonView> button)
{
    const auto control = button->Get<ui::Button>();
    control->Pause();
    co_await engine::Seconds(pauseAfterClick);
    // Checked again after the wait, because the button may have gone with its screen by then.
    if (control)
        control->SetInteractable(true);
}

// --- the panels

Task<> BingoBoosterView::OnBoosterUse(Vector3 tilePosition)
{
    // A panel without a flyer has nothing to send, so the use ends here without a sound or a
    // delay.
    if (!m_flyer)
        co_return;
    const auto thing = m_flyer->Object();
    thing->SetActive(true);
    // The same object serves every use: it is put back to the start here, and hidden rather than
    // destroyed at the end.
    thing->SetPosition(m_start->Position());
    m_flyer->Play("fly", 0);
    m_bingo->BaseFeature()->PlaySound(m_flySound);
    co_await motion::MoveInWorld(thing, tilePosition, flight).Ease(motion::Ease::InOutSine);
    co_await PlayState(m_flyer, "use");
    thing->SetActive(false);
}

// --- deliveries

Task<> BoosterDeliveryView::Fly(std::string booster, Vector3 from, Vector3 to)
{
    const auto image = m_boosterTemplate->Make(Object());
    if (const auto sprite = m_bingo->GetBoosterSprite(booster))
        image->Need<ui::Image>("")->SetSprite(sprite);
    image->SetPosition(from);
    // Runs beside the move without being awaited: the image grows from 0.6 to 1.3 in the first
    // 0.35 of the 0.7 seconds.
    motion::Scale(image, 1.3F, flight / 2).From(0.6F);
    co_await motion::MoveInWorld(image, to, flight).Ease(motion::Ease::InOutSine);
    image->Destroy();
}

Task<> BoosterDeliveryView::DeliverBooster(std::string booster, int quantity, Vector3 from)
{
    const auto button = Object()->GetAbove<BingoLounge>()->boosterButtons->Button(booster);
    // A booster without a button is skipped here, with no flight and no sound.
    if (!button)
        co_return;
    co_await Fly(booster, from, button->Object()->Position());
    button->OnDelivery(quantity);
    m_bingo->BaseFeature()->PlaySound("bingo_booster_receive");
}

Task<> BoosterDeliveryView::DeliverCrate(Crate crate, Vector3 from)
{
    const auto cards = Object()->GetAbove<BingoLounge>()->cards;
    // The page has to be turned before the flight, so that the crate flies to a card that the
    // player can see.
    co_await cards->CenterTier(crate.tierIndex);
    const auto tile = cards->Tile(crate.tierIndex, crate.tileIndex);
    co_await Fly(std::string(BingoGoodsExtension::crate), from, tile->Object()->Position());
    tile->SetNewCrateGoods(crate.goods);
}

Task<> BoosterDeliveryView::DeliverCrateGoods(OpenedCrate crate, Vector3 from)
{
    // A counter rather than a flag, because several crates can be on their way at once;
    // IsDeliveringGoods stays true until the last one has finished.
    ++m_flights;
    const auto goods = m_goodsTemplate->Make(Object());
    const auto anim = goods->Get<motion::Animator>();
    goods->SetPosition(from);
    m_bingo->BaseFeature()->PopulateGoods(goods->Need("Goods"), crate.goods, GoodsPrize::Box);
    co_await PlayState(anim, "enter");
    // The flight starts together with the exit animation and is awaited after it. It takes off
    // from this object, which is therefore destroyed only when both are over.
    const auto flight = m_bingo->BaseFeature()->Host().goods->FlyGoods(crate.credited, goods);
    co_await PlayState(anim, "exit");
    co_await flight;
    goods->Destroy();
    --m_flights;
}

// --- the bar

void BingoBoosterProgressBarView::OnPlanChanged()
{
    UpdateBoosterSprites();
    m_progressBar->SetSilently(m_bingo->Progress().duplicationBar.Progression());
}

void BingoBoosterProgressBarView::UpdateBoosterSprites()
{
    const DuplicationBarModel& bar = m_bingo->Progress().duplicationBar;
    if (const auto sprite = m_bingo->GetBoosterSprite(bar.currentBooster))
        m_targetBoosterIcon->SetSprite(sprite);
    if (const auto sprite = m_bingo->GetBoosterSprite(bar.nextBooster))
        m_nextBoosterIcon->SetSprite(sprite);
}

Task<> BingoBoosterProgressBarView::Progress(std::optional<DuplicationBarModel> filled,
                                             std::vector<BoosterDeliveryView::Crate> crates)
{
    // The progress holds the state after the draw already. If the bar was filled and a tenth is
    // left over, the value here is 0.1: the bar runs to 1, hands over its reward, drops to 0 and
    // fills to 0.1.
    const float progression = m_bingo->Progress().duplicationBar.Progression();
    if (!filled && progression == m_progressBar->Value())
        co_return;
    m_anim->Play(filled ? "filled_complete" : "filled_partial", 0);
    m_bingo->BaseFeature()->PlaySound("bingo_duplication_fill");
    co_await motion::Fill(m_progressBar, filled ? 1 : progression, fillDuration);
    if (!filled)
        co_return;
    // The delivery comes before the new sprites, since it starts at the target icon, which has to
    // show the old reward until then.
    co_await Deliver(*filled, crates);
    UpdateBoosterSprites();
    m_bingo->BaseFeature()->PlaySound("bingo_duplication_fill");
    m_progressBar->SetSilently(0);
    co_await motion::Fill(m_progressBar, progression, fillDuration); // points that were left over
}

Task<> BingoBoosterProgressBarView::Deliver(DuplicationBarModel filled,
                                            std::vector<BoosterDeliveryView::Crate> crates)
{
    const auto delivery = Object()->GetAbove<BingoLounge>()->delivery;
    const Vector3 from = m_targetBoosterIcon->Object()->Position();
    if (filled.currentBooster != BingoGoodsExtension::crate) {
        co_await delivery->DeliverBooster(filled.currentBooster, filled.currentBoosterQuantity, from);
        co_return;
    }
    // One after another, because each delivery may turn the pages to its own card.
    for (const BoosterDeliveryView::Crate& crate : crates)
        co_await delivery->DeliverCrate(crate, from);
}

}

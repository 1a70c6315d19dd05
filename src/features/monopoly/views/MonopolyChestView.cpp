/*
 * Shows how far the points for GO have come, and plays the machine that gives the prize for a full
 * bar. A tap on the bar opens the machine. Its handle asks the controller for the chest when the
 * bar is full and just shakes otherwise; OpenPrize then plays the drop, shows the goods and lets
 * them fly off. Both views read the fill from the model, and keep in stored flags which hints the
 * player has already followed.
 */
#include "features/monopoly/views/MonopolyChestView.h"

#include "engine/data/Random.h"
#include "engine/ui/LineGroup.h"
#include "features/framework/util/FeatureUtils.h"
#include "features/monopoly/views/MonopolyBoardView.h"

#include <array>

namespace features::monopoly {

REGISTER_COMPONENT(MonopolyGoBarView, m_anim, m_points, m_goParticles, m_goTileParticles,
                   m_goParticleDeliveryTarget, m_goParticleMoveDuration, m_ftueTooltipContainer, m_ftueHand,
                   OnGo)
REGISTER_COMPONENT(MonopolyChestView, m_anim, m_container, m_ballsContainer, m_chosenBall, m_balls,
                   m_rowsContainer, m_legendRow, m_notFullText, m_ftueHand, m_goodsContainer, Close, OnHandle)

namespace {

constexpr const char* ftueGoBarFirst = "monopoly ftue first go";
constexpr const char* ftueGoBarFull = "monopoly ftue go bar";
constexpr const char* ftueGumBall = "monopoly ftue gumball";
constexpr double tooltipDuration = 5;
constexpr float spacingWithoutWords = 12; // between the goods of a ball

}

// --- the bar

void MonopolyGoBarView::OnModelSet()
{
    // A new plan sets the bar at once, while points gained within a plan move it.
    m_model->OnPlanChanged.Add(this, [this] { UpdateProgress(false); });
    m_model->OnGoBarFillChanged.Add(this, [this] { UpdateProgress(true); });
    m_controller->OnGoReached.Add(this, &MonopolyGoBarView::DeliverGoBarParticle);
    UpdateProgress(false);
}

void MonopolyGoBarView::UpdateProgress(bool animate)
{
    const int full = std::max(1, m_model->goThreshold);
    const int points = std::max(0, m_model->goBalance); // What the chest doesn't need counts for the next.
    // The fill stops at 1 but the number doesn't: 130 points of 100 give a full bar that reads 130
    // of 100.
    m_points.UpdateProgress(animate, {std::min(1.F, float(points) / float(full)), points, full});
    const bool isFull = m_model->IsGoBarFull();
    m_anim->Play(isFull ? "idle full" : "idle not full");
    m_ftueHand->SetActive(isFull && !m_controller->BaseFeature()->LoadKeyValue(ftueGoBarFull));
}

Task<> MonopolyGoBarView::DeliverGoBarParticle(bool isBig)
{
    // GO is looked up in the model, so the particles start from its tile wherever the plan puts
    // it.
    const auto board = m_controller->GetSubView<MonopolyBoardView>();
    const auto tile = board->GetTile(m_model->FindFirstTileOfType(TileType::Go));
    m_goParticles->SetActive(true);
    m_goParticles->SetPosition(tile->Object()->Position());
    m_goTileParticles->SetActive(isBig);
    m_goTileParticles->SetPosition(tile->Object()->Position());
    PlaySound("monopoly_go_fly");
    co_await motion::MoveInWorld(m_goParticles, m_goParticleDeliveryTarget->Position(),
                                 m_goParticleMoveDuration)
        .Ease(motion::Ease::InOutSine);
    m_goParticles->SetActive(false);
    m_goTileParticles->SetActive(false);
    UpdateProgress(true);
    // UpdateProgress has just started an idle state, so this has to come after it or the flourish
    // would be replaced.
    m_anim->Play(m_model->IsGoBarFull() ? "filled to full" : "filled", 0);
    const auto feature = m_controller->BaseFeature();
    if (feature->LoadKeyValue(ftueGoBarFirst))
        co_return;
    // Saved before the wait, so that a second delivery within these seconds doesn't explain the
    // points again.
    feature->SaveKeyValue(ftueGoBarFirst, true);
    m_ftueTooltipContainer->SetActive(true);
    co_await Seconds(tooltipDuration);
    m_ftueTooltipContainer->SetActive(false);
}

void MonopolyGoBarView::OnGo()
{
    if (!m_controller->IsInteractable() || !m_controller->IsOpen()) // The screen still shows while it closes.
        return;
    // The hint counts as followed only if the hand was there. A tap on a bar that isn't full
    // leaves it for later.
    if (m_ftueHand->IsActive())
        m_controller->BaseFeature()->SaveKeyValue(ftueGoBarFull, true);
    m_ftueHand->SetActive(false);
    m_controller->GetSubView<MonopolyChestView>(true)->Open();
}

// --- the machine

void MonopolyChestView::Open()
{
    m_container->SetActive(true);
    m_notFullText->SetActive(!m_model->IsGoBarFull());
    m_ftueHand->SetActive(m_model->IsGoBarFull() && !m_controller->BaseFeature()->LoadKeyValue(ftueGumBall));
    // The goods of the last prize are still in the container, since OpenPrize only hides the
    // machine.
    FeatureUtils::DestroyChildren(m_goodsContainer);
    ShuffleBalls();
    ShowLegend();
    m_anim->Play("idle", 0);
    PlaySound("monopoly_gumbal_appear");
}

void MonopolyChestView::Close()
{
    // While the controller is busy the machine stays open, so a prize that is being played isn't
    // cut off.
    if (m_controller->IsInteractable())
        m_container->SetActive(false);
}

// The machine holds fewer balls of the rarer kinds.
void MonopolyChestView::ShuffleBalls()
{
    // Each number is an index into m_balls: six balls of kind 0, four of 1, three of 2 and two of
    // 3. The container needs a child for each of the 15, and m_balls at least four sprites.
    std::array<size_t, 15> kinds{0, 0, 0, 0, 0, 0, 1, 1, 1, 1, 2, 2, 2, 3, 3};
    engine::data::Random::Shared().Shuffle(kinds);
    for (size_t i = 0; i < kinds.size(); ++i)
        m_ballsContainer->Child(int(i))->Get<ui::Image>()->SetSprite(m_balls[kinds[i]]);
}

void MonopolyChestView::ShowLegend()
{
    FeatureUtils::DestroyChildren(m_rowsContainer);
    const auto& legend = m_model->activePlan->goLegend;
    // Stops at the shorter list, so a prize without a ball of its own gets no row.
    for (size_t i = 0; i < std::min(legend.size(), m_balls.size()); ++i) {
        const auto row = m_legendRow->Make(m_rowsContainer);
        row->Need<ui::Image>("Ball")->SetSprite(m_balls[i]);
        // Exactly two goods are a choice and get the word between them; other rows are set closer,
        // as they have no word to make room for.
        const bool isChoice = legend[i].goods.goods.size() == 2;
        row->Need("Or")->SetActive(isChoice);
        if (!isChoice)
            row->Need("Goods")->Get<ui::LineGroup>()->SetSpacing(spacingWithoutWords);
        PopulateGoods(row->Need("Goods"), legend[i].goods, GoodsPrize::Gacha);
    }
}

void MonopolyChestView::OnHandle()
{
    if (!m_controller->IsInteractable())
        return;
    m_ftueHand->SetActive(false);
    if (m_model->IsGoBarFull()) {
        PlaySound("monopoly_gumball_turn_handle");
        m_controller->OpenChest();
    } else {
        m_anim->Play("decline_gumball", 0);
        PlaySound("monopoly_gumball_not_full");
    }
}

Task<> MonopolyChestView::OpenPrize(MonopolyGoCollectModel chest, foundation::BalanceHold credited)
{
    m_controller->BaseFeature()->SaveKeyValue(ftueGumBall, true);
    const auto& legend = m_model->activePlan->goLegend;
    // The ball takes the place of its rarity in the legend, the same order that ShowLegend uses,
    // so its color matches the row. An unknown rarity falls back to the first ball, and a place
    // past the last sprite to the last one. The legend belongs to the plan, so the index is worked
    // out before the first wait.
    const auto found = std::ranges::find(legend, chest.chestRarity, &ChestGoods::chestRarity);
    const size_t index = found == legend.end() ? 0 : size_t(found - legend.begin());
    m_chosenBall->SetSprite(m_balls[std::min(index, m_balls.size() - 1)]);
    co_await Play(m_anim, "falling_ball");
    // The goods are filled in while the ball is still whole, so that they are there when it
    // breaks.
    PopulateGoods(m_goodsContainer, chest.awardedGoods, GoodsPrize::Plan);
    PlaySound("monopoly_gumball_capsule_open");
    co_await Play(m_anim, "breaking_ball");
    // The goods fly from this container, so the machine is hidden only after they have left.
    co_await m_controller->BaseFeature()->Host().goods->FlyGoods(credited, m_goodsContainer);
    m_container->SetActive(false);
}

}

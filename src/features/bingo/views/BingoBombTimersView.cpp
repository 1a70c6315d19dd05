/*
 * Shows a countdown for every active bomb in the current progress. The outer view looks for bombs
 * when the model is set, after each draw and on a new plan, and keeps its timers in a map by card
 * and tile. A timer leaves that map when its bomb explodes or its time runs out, then plays a last
 * animation and destroys its own object.
 */
#include "features/bingo/views/BingoBombTimersView.h"

#include "features/bingo/views/BingoLounge.h"

namespace features::bingo {

REGISTER_COMPONENT(BombTimerView, m_timerTxt, m_icon, m_anim)
REGISTER_COMPONENT(BingoBombTimersView, m_timerTemplate, m_itemsContainer)

namespace {

constexpr int finalTickingDuration = 10; // seconds
constexpr int tickSoundDuration = 2;

}

void BombTimerView::Init(const Ref<BaseBingoController>& controller, const BombedTile& bomb)
{
    m_bingo = controller;
    if (const auto sprite = m_bingo->GetBombSprite(bomb.id))
        m_icon->SetSprite(sprite);
    m_timer.OnPlanTimerUpdate.Add(this, &BombTimerView::UpdateTimerText);
    m_timer.OnPlanTimerEnd.Add(this, [this] { OnTimerEnd.Raise(); });
    m_timer.StartTimer(bomb.endDate);
}

void BombTimerView::UpdateTimerText(int64_t remainingSeconds)
{
    TollgroveBaseFeature::SetTimerText(m_timerTxt, remainingSeconds);
    // The exchange is reached only at 10 seconds or less, so the first such update sets the flag
    // and goes on, and later ones return here.
    if (remainingSeconds > finalTickingDuration || std::exchange(m_isReadyToExplode, true))
        return;
    m_anim->Play("BingoBombTimer_Ending", 0);
    m_timerTickSound = PlayTimerSound();
}

Routine BombTimerView::PlayTimerSound()
{
    // 10 / 2 gives five sounds, two seconds apart, to fill the last ten seconds.
    for (int i = 0; i < finalTickingDuration / tickSoundDuration; ++i) {
        m_bingo->BaseFeature()->PlaySound("bingo_bomb_timer");
        co_await engine::Seconds(tickSoundDuration);
    }
}

Task<> BombTimerView::Leave(bool hasExploded)
{
    m_timer.RemoveTimer();
    m_timerTickSound.Stop();
    co_await PlayState(m_anim, hasExploded ? "BingoBombTimer_Use" : "BingoBombTimer_End");
    Object()->Destroy();
}

void BingoBombTimersView::OnSetModel()
{
    m_bingo->OnDrawBallFinished.Add(this, &BingoBombTimersView::UpdateItems);
    m_bingo->OnBombExplode.Add(this, &BingoBombTimersView::OnBombExplode);
    UpdateItems();
}

void BingoBombTimersView::OnPlanChanged()
{
    // Emptying the map first lets UpdateItems build every timer anew; the old ones go without
    // their last animation.
    for (const auto& [place, timer] : std::exchange(m_objects, {}))
        timer->Object()->Destroy();
    UpdateItems();
}

void BingoBombTimersView::UpdateItems()
{
    for (const BingoTierModel& tier : m_bingo->Progress().tiers)
        for (const auto& bomb : tier.bombedTiles)
            if (bomb && bomb->IsActive())
                CreateItem(*bomb);
}

void BingoBombTimersView::CreateItem(const BombedTile& bomb)
{
    const Place place{bomb.tierIndex, bomb.index};
    // A new place gets a null entry here, while a filled one means that its countdown runs
    // already, so repeated updates add no second timer.
    Ref<BombTimerView>& timer = m_objects[place];
    if (timer)
        return;
    timer = m_timerTemplate->Make(m_itemsContainer)->Need<BombTimerView>("");
    timer->Init(m_bingo, bomb);
    timer->OnTimerEnd.Add(this, [this, place] {
        Object()->GetAbove<BingoLounge>()->cards->Tile(place.first, place.second)->DisableBomb();
        Retire(place, false);
    });
}

void BingoBombTimersView::Retire(Place place, bool hasExploded)
{
    // The entry is taken out before the animation, so a second call for this place finds nothing,
    // and a new bomb there can get its own timer meanwhile.
    if (const auto timer = m_objects.extract(place))
        timer.mapped()->Leave(hasExploded);
}

}

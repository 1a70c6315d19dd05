/*
 * Fills an overlay with a boost award and plays it in stages that the animation clip sets off.
 * Init stores the award and dresses the view, the first frame starts the "arrive" clip, and the
 * clip calls PlayBag and FlyBag by their registered names. FlyBag starts the routine that pulses
 * the bag, sends it to the quest panel, reports the award through the callback and then hides the
 * overlay.
 */
#include "rummy/quests/QuestBoostRewardOverlay.h"

#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/quests/QuestSounds.h"
#include "cardGames/quests/QuestsController.h"
#include "cardGames/table/TableBannerView.h"
#include "engine/motion/Animator.h"
#include "foundation/Wording.h"

namespace rummy {

REGISTER_COMPONENT(QuestBoostRewardOverlay, m_animator, m_bag, m_momentumHolder, m_momentumMultiplier,
                   m_boostIconImage, m_bgRankImage, m_tagText, PlayBag, FlyBag)

namespace {

constexpr double pulseTime = 0.09;
constexpr double timeToRead = 0.3;
constexpr double flightTime = 0.45;

}

void QuestBoostRewardOverlay::Init(const QuestBoostAward& award, AwardShown callback)
{
    m_award = award;
    m_callback = std::move(callback);
    m_boostIconImage->SetSprite(QuestsController::Instance()->GetQuestBoostIconIngame(award.questId));
    m_bgRankImage->SetSprite(QuestsController::QuestBoostLevelImage(award.bagId));
    m_tagText->SetText(wording::Times(award.bagsCount));
    m_momentumMultiplier->SetText(wording::Times(int(award.momentum)));
    // A momentum of 1 multiplies nothing, so the multiplier is hidden then.
    m_momentumHolder->SetActive(award.momentum > 1);
}

void QuestBoostRewardOverlay::OnFirstFrame()
{
    m_animator->Play("arrive");
}

void QuestBoostRewardOverlay::Show(OverlaysManager* manager, OverlayClosedDelegate closed)
{
    OverlayBase::Show(manager, std::move(closed));
    manager->PassRayCasting();
}

void QuestBoostRewardOverlay::PlayBag()
{
    QuestSounds::questBag();
}

void QuestBoostRewardOverlay::FlyBag()
{
    FlyToPanel();
}

// Without a panel in the strip, the bag only vanishes.
Routine QuestBoostRewardOverlay::FlyToPanel()
{
    // Starts at 2 because the bag itself stands for the first factor: a momentum of 3 gives two
    // pulses, and 1 gives none.
    for (int factor = 2; factor <= int(m_award.momentum); ++factor) {
        co_await motion::Scale(m_bag, 1.14F, pulseTime);
        co_await motion::Scale(m_bag, 1, pulseTime);
    }
    co_await Seconds(timeToRead);
    m_animator->Play("leave");
    const auto strip = TableBannerView::Instance();
    const auto panel = strip ? strip->HolderOf("Quest") : nullptr;
    // The move isn't awaited. It runs beside the scaling below, which lasts equally long, so the
    // bag shrinks while it flies.
    if (panel)
        motion::MoveInWorld(m_bag, panel->Position(), flightTime).Ease(motion::Ease::InQuad);
    co_await motion::Scale(m_bag, panel ? 0.3F : 0, flightTime).Ease(motion::Ease::InQuad);
    m_bag->SetActive(false);
    m_callback(m_award);
    HideThis();
}

}

#include "rummy/quests/QuestBoostRewardOverlay.h"

#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/quests/QuestSounds.h"
#include "cardGames/quests/QuestsController.h"
#include "engine/motion/Animator.h"

namespace rummy {

REGISTER_COMPONENT(QuestBoostRewardOverlay, m_animator, m_MomentumHolder, m_MomentumMultiplier,
                   m_boostIconImage, m_bgRankImage, m_tagText, PlayBag, StartAwardCounter, AnimationDone)

namespace {

constexpr float tolerance = 0.02F;

std::string ScreenShape(Vector2 screen)
{
    const float aspect = screen.x / screen.y;
    if (std::abs(aspect - 4.0F / 3) <= tolerance)
        return "square_";
    return std::abs(aspect - 1.6F) <= tolerance ? "wide_" : "ultrawide_";
}

}

void QuestBoostRewardOverlay::Init(const QuestBoostAward& award, AwardShown callback)
{
    m_award = award;
    m_callback = std::move(callback);
    m_boostIconImage->SetSprite(QuestsController::Instance()->GetQuestBoostIcon_Ingame(award.questId));
    m_bgRankImage->SetSprite(QuestsController::QuestBoostLevelImage(award.bagId));
    m_tagText->SetText(Format("x{0}", award.bagsCount));
    m_MomentumMultiplier->SetText(Format("x{0}", int(award.momentum)));
    m_MomentumHolder->SetActive(award.momentum > 1);
}

void QuestBoostRewardOverlay::OnFirstFrame()
{
    const Vector2 screen{Object()->Width(), Object()->Height()};
    m_animator->Play(ScreenShape(screen) + std::to_string(std::max(1, int(m_award.momentum))));
}

void QuestBoostRewardOverlay::Show(OverlaysManager* manager, OverlayClosedDelegate closed)
{
    OverlayBase::Show(manager, std::move(closed));
    manager->PassRayCasting();
}

void QuestBoostRewardOverlay::PlayBag()
{
    QuestSounds::QuestBag();
}

void QuestBoostRewardOverlay::StartAwardCounter()
{
    m_callback(m_award);
}

}

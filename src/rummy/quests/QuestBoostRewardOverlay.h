#pragma once

#include "cardGames/popups/OverlayBase.h"
#include "cardGames/quests/Quest.h"

namespace engine::motion {
class Animator;
}

namespace rummy {

// Plays at the table when a boost quest awards bags for the turn that begins. The bag swells once for each
// further factor of the momentum, and flies to the quest's panel, wherever that stands in the strip.
class QuestBoostRewardOverlay final : public OverlayBase {
    COMPONENT(QuestBoostRewardOverlay)

public:
    using AwardShown = std::function<void(const QuestBoostAward& award)>;

    void Init(const QuestBoostAward& award, AwardShown callback);
    // The player may already draw a card.
    void Show(OverlaysManager* manager, OverlayClosedDelegate closed) override;
    void PlayBag();
    void FlyBag(); // the clip calls both

protected:
    void OnFirstFrame() override;

private:
    Routine FlyToPanel();

    QuestBoostAward m_award;
    AwardShown m_callback;
    Ref<motion::Animator> m_animator;
    Ref<SceneObject> m_bag;
    Ref<SceneObject> m_momentumHolder;
    Ref<ui::LabelBase> m_momentumMultiplier;
    Ref<ui::Image> m_boostIconImage;
    Ref<ui::Image> m_bgRankImage;
    Ref<ui::LabelBase> m_tagText;
};

}

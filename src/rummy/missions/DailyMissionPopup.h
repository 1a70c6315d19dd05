#pragma once

#include "cardGames/missions/Mission.h"
#include "common/popups/PopupManager.h"
#include "common/rewards/Bonus.h"

namespace engine::ui {
class ScrollView;
}

namespace rummy {

class DailyChallengeItem;

// The notice board with the player's daily mission, one note for each challenge. When the mission has ended
// or all its prizes are collected, it counts down to the next one.
class DailyMissionPopup final : public PopupBase {
    COMPONENT(DailyMissionPopup)

public:
    static constexpr bool hasLargeAssets = true;

    // A message tells the player if the missions are locked, or if there is none.
    static void Open(PopupManager::AddMode mode);

    void Show(PopupManager* manager) override;
    void OnEnterAnimDone() override;
    void OnClose() override;
    void CollectRewards(const std::shared_ptr<Mission>& mission, const std::shared_ptr<Challenge>& challenge);

    void NextButton(); // of the guide
    void OnHideSuperUnlockedOverlay();

protected:
    void OnCreated() override;

private:
    void Refresh();
    void ShowChallenges();
    void CreateChallenge(const std::shared_ptr<Challenge>& challenge, bool animateProgress);
    void SetBlocker(bool enabled);

    void CheckFTUE();
    Routine PhaseOne();
    void PhaseTwo();
    void PhaseFinish();
    void EndGuide();

    Ref<SceneObject> m_activeState;
    Ref<SceneObject> m_completedState;
    Ref<SceneObject> m_renewalState; // The mission has ended, and the next one has not arrived.
    Ref<ui::LabelBase> m_activeCounterText;
    Ref<ui::LabelBase> m_completedCounterText;
    Ref<ui::ScrollView> m_challengesList;
    TemplatePointer m_dailyChallengeItemPrefab;
    Ref<SceneObject> m_blocker;
    Ref<SceneObject> m_superOverlay;

    Ref<SceneObject> m_ftuePopup;
    Ref<SceneObject> m_ftueTooltipTop;
    Ref<SceneObject> m_ftueTooltipRight;
    Ref<SceneObject> m_ftueNextButton;
    int m_ftuePhase = 0; // the one that runs; 0 without the guide
    Routine m_ftue;

    float m_narrowestBoard = 0;
    Routine m_countdown;
    std::vector<Ref<DailyChallengeItem>> m_dailyChallengeItems;
};

}

#pragma once

#include "cardGames/missions/Mission.h"

namespace engine::motion {
class Animator;
}

namespace rummy {

class ChallengeProgress;
class DailyMissionPopup;

// A note on the board of the daily mission: one challenge with its progress, its prize and a button. The
// button leads to the tables, and collects the prize once the challenge is completed.
class DailyChallengeItem final : public Component {
    COMPONENT(DailyChallengeItem)

public:
    void Init(const Ref<DailyMissionPopup>& popup, const std::shared_ptr<Mission>& mission,
              const std::shared_ptr<Challenge>& challenge, bool animateProgress);
    bool HasMissedPrize() const; // It could be collected until the mission has ended.
    void OnActiveStateClick();
    // Closes the board. The lobby turns to the first room whose tables count, but never to one below the room
    // with which it opens.
    void OpenLobby();

    // --- for the guide
    void SetAboveLayerLevel(bool above); // draws it above the guide's dim layer
    void PlayFtueAnimation(int phase);
    void StopFtueAnimation();
    void SetButtonState(bool isFTUE) { m_isGuided = isFTUE; } // the button then leads through the guide

private:
    void ShowPrize();

    Ref<motion::Animator> m_animator;
    Ref<SceneObject> m_lockedState;
    Ref<SceneObject> m_activeState;
    Ref<SceneObject> m_awardedState;
    Ref<SceneObject> m_regularMissionContainer;
    Ref<SceneObject> m_superMissionContainer;
    std::vector<Ref<ui::LabelBase>> m_titleTexts; // one for each state
    Ref<ui::LabelBase> m_activeDescriptionText;
    std::vector<Ref<ui::Image>> m_taskImages;
    std::map<std::string, SpritePointer> m_tasks; // by the number of the challenge's type
    Ref<ChallengeProgress> m_progressBar;
    Ref<ui::Button> m_button;
    Ref<ui::LabelBase> m_buttonText;
    Ref<SceneObject> m_completedGlow;
    Ref<SceneObject> m_prize;
    Ref<ui::LabelBase> m_coinsText;
    Ref<SceneObject> m_goodsHolder;

    Ref<DailyMissionPopup> m_popup;
    std::shared_ptr<Mission> m_mission;
    std::shared_ptr<Challenge> m_challenge;
    bool m_isGuided = false;
};

}

#pragma once

namespace engine::motion {
class Animator;
}

namespace cardGames {

// The mark of one factor of the momentum.
struct MomentumMiniIcons {
    static const engine::MemberLists& Members();

    Ref<SceneObject> silver;
    Ref<SceneObject> gold; // for the present factor
};

// Explains the momentum beside the quest's panel. It closes by itself after a while.
class QuestBoostTooltipsView final : public Component {
    COMPONENT(QuestBoostTooltipsView)

public:
    void HandleTooltip(); // opens it, or closes it
    void CloseIFOpened();
    void SetMultiplier(int multiply);

protected:
    void OnCreated() override;

private:
    Routine ShowAndHideTooltipCoroutine();
    void ShowTooltip(bool isShown);

    std::vector<cardGames::MomentumMiniIcons> m_momentumMiniIcons; // from the factor 1 on
    Ref<motion::Animator> m_animator;
    Routine m_showAndHide;
    bool m_isOpened = false;
};

}

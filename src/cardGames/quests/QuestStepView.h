#pragma once

#include "cardGames/quests/Quest.h"

namespace cardGames {

namespace quests {
class ProgressView;
}

// One stage in the quest's popup. The content names its parts: the "Panels" for each mix of goods, the bar
// ("ProgressGroup"), the marker that moves along it, and a look for each state.
class QuestStepView final : public Component {
    COMPONENT(QuestStepView)

public:
    void Init(const Quest& quest, int stageNumber, const std::string& format,
              std::function<void(int stageNumber)> onClaimPressed);
    void
    CompletedStage(const Quest& quest); // shows the stage as reached, and whether its prize was collected
    void ShowProgress(float fill);      // moves the marker along the bar
    void StopMarker();                  // where it is
    void HideMarker();
    void EnableCollectButton(bool isEnabled);

private:
    void MoveMarker(bool isMoving);
    void ShowPrize(const IMSGoodsList& goods, const std::string& format);

    int m_stageNumber = 0;
    Ref<quests::ProgressView> m_progressView;
    Ref<SceneObject> m_inactive;
    Ref<SceneObject> m_completedPanel;
    Ref<SceneObject> m_awardedPanel;
    Ref<SceneObject> m_currentStage;
    Ref<ui::Button> m_collectButton;
    Ref<SceneObject> m_progressBar;
    Ref<SceneObject> m_progressIndication;
    Ref<ui::LabelBase> m_progressIndicationText;
};

}

#pragma once

#include "cardGames/marketing/offers/IMSPopup.h"
#include "cardGames/quests/Quest.h"

namespace cardGames {

class MomentumView;
class QuestStepView;

// Shows a quest as a strip of stages, in downloaded content. The player's progress moves from the stage that
// the popup has shown last to the present one, and each completed stage offers its prize.
class QuestPopup : public IMSPopup {
    COMPONENT(QuestPopup)

public:
    void Init(ZonePointer zone, std::shared_ptr<Quest> quest);
    void Show(PopupManager* manager) override;

protected:
    void InstantiatePrefab() override;

    const std::shared_ptr<Quest>& QuestData() const { return m_model; }

private:
    Routine PauseLobbyMusic();
    void ShowMomentum();
    void SetupAsAScrollQuest();
    void MakeSteps();
    Routine StageProgressAnimation(int startFromStageIndex);
    void UpdateRewardedVisuals();
    void OnCollect(int stageNumber);
    void EnableCollectButtons(bool areEnabled);
    void OnInfoClick();
    void CloseIfExpired(); // or claimed
    void PlaySound(std::string_view name);

    std::shared_ptr<Quest> m_model;
    TemplatePointer m_originalMomentum; // the two looks of the momentum
    TemplatePointer m_boostMomentum;
    std::vector<Ref<QuestStepView>> m_steps;
    int m_stepsShown = 0; // how many stages the animation has passed
    bool m_isClaiming = false;
};

}

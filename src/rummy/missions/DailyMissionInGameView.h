#pragma once

#include "cardGames/missions/Mission.h"
#include "cardGames/table/TableBannerView.h"

namespace engine::motion {
class Animator;
}

namespace rummy {

class ChallengeProgress;
class PanelTooltip;

// The panel of the daily challenge beside the game. A click opens its tooltip. After the match it shows how
// many prizes wait, and then opens the notice board.
class DailyMissionInGameView final : public Component, public MetaPanel {
    COMPONENT(DailyMissionInGameView)

public:
    bool IsLive() const override;
    void OnRound(bool isFromLoseFocus) override;
    void HideUnclaimedNotification() override { m_unclaimedCounterContainer->SetActive(false); }
    void OnResults() override;
    void UpdateModel() override;

    void OnClick();
    void DailyMissionIdleSwitch(); // chooses the next idle animation; the clip calls it

protected:
    void OnCreated() override;

private:
    void ShowChallenge(const std::shared_ptr<Challenge>& challenge);
    void OnMissionsUpdated();
    Routine TellChallenge();
    void ShowUnclaimedCounter();

    Ref<motion::Animator> m_animator;
    Ref<ui::LabelBase> m_timerText;
    Ref<ui::LabelBase> m_titleText;
    Ref<ui::LabelBase> m_descriptionText;
    Ref<ChallengeProgress> m_panelProgress;
    Ref<PanelTooltip> m_tooltip;
    Ref<ChallengeProgress> m_tooltipProgress;
    Ref<SceneObject> m_unclaimedCounterContainer;
    Ref<ui::LabelBase> m_unclaimedCounterText;

    std::shared_ptr<Challenge> m_challenge; // the one that is shown
    std::shared_ptr<Mission> m_mission;     // to which it belongs
    Routine m_countdown;
    Routine m_telling;
    bool m_areResultsShown = false;
    bool m_hasAdvanced = false; // by the match whose results are shown
};

}

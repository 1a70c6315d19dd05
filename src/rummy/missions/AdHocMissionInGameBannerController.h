#pragma once

#include "cardGames/missions/Mission.h"

namespace rummy {

class ChallengeProgress;
class PanelTooltip;

// The ad-hoc mission in the strip beside the game. A click opens its tooltip with the open challenge.
class AdHocMissionInGameBannerController final : public Component {
    COMPONENT(AdHocMissionInGameBannerController)

public:
    void OnClick();

protected:
    void OnCreated() override;
    void OnEnabled() override;

private:
    void UpdateView(const Mission& mission);
    void ShowEnd();
    void CloseBanner();

    Ref<PanelTooltip> m_tooltip;
    Ref<ui::Image> m_bannerCustomGraphics; // shows the mission's own image, if it has one
    Ref<SceneObject> m_timerContainer;
    Ref<ui::LabelBase> m_timerText;
    Ref<SceneObject> m_currentChallengeContainer;
    Ref<ui::LabelBase> m_challengeInfoText;
    Ref<ui::LabelBase> m_tablesText;
    Ref<ChallengeProgress> m_progressBar;
    Ref<ui::LabelBase> m_stagesProgressText;
    Ref<SceneObject> m_expiredContainer;
    Routine m_countdown;
};

}

#pragma once

#include "cardGames/rewards/BonusPopup.h"
#include "rummy/missions/MissionPrize.h"

#include <map>

namespace common {
class GoodsListPanelsView;
}

namespace rummy {

// Hands out the prize of one challenge, or of a whole ad-hoc mission. The latter is claimed by the button, or
// at once if it holds additional coins, whose amount only the server knows.
class AdHocMissionClaimPopup final : public BonusPopup {
    COMPONENT(AdHocMissionClaimPopup)

public:
    void Init(const MissionPrize& prize);
    void Show(PopupManager* manager) override;
    void OnClose() override { HideThis(); } // The server keeps the prize of a mission.
    void OnClaim();
    void HideTexts() { m_yourRewardsTexts->SetActive(false); } // a banner takes their place

private:
    bool IsAMission() const { return m_prize.challengeOrder == -1; }
    void ClaimMission(bool collects);
    void BuildView();

    Ref<SceneObject> m_dailyMissionHeader;
    Ref<SceneObject> m_challengeHeader;
    Ref<SceneObject> m_finalChallengeHeader;
    Ref<SceneObject> m_yourRewardsTexts;               // all three
    std::map<std::string, Ref<SceneObject>> m_banners; // by the type of the mission
    Ref<ui::Button> m_claimButton;
    Ref<GoodsListPanelsView> m_goodsListPanelsView;

    MissionPrize m_prize;
    Award m_awarded; // the prize of a mission, once it is claimed
    bool m_isClaimed = false;
};

}

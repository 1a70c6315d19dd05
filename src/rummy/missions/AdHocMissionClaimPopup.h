#pragma once

#include "cardGames/rewards/BonusPopup.h"
#include "rummy/missions/MissionPrize.h"

namespace common {
class GoodsListPanelsView;
}

namespace rummy {

// Hands out the prize of one challenge, or of a whole mission.
class AdHocMissionClaimPopup final : public BonusPopup {
    COMPONENT(AdHocMissionClaimPopup)

public:
    void Init(const MissionPrize& prize);
    void BT_ClaimChallengeClicked();

private:
    Ref<SceneObject> m_dailyMissionHeader;
    Ref<ui::Button> m_claimChallengeButton;
    Ref<GoodsListPanelsView> m_goodsListPanelsView;

    MissionPrize m_prize;
};

}

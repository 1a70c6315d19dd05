#include "rummy/missions/AdHocMissionClaimPopup.h"

#include "cardGames/missions/MissionSounds.h"
#include "cardGames/rewards/CoinFlight.h"
#include "common/goods/GoodsListPanelsView.h"

namespace rummy {

REGISTER_COMPONENT(AdHocMissionClaimPopup, m_dailyMissionHeader, m_claimChallengeButton,
                   m_goodsListPanelsView, BT_ClaimChallengeClicked)

void AdHocMissionClaimPopup::Init(const MissionPrize& prize)
{
    m_prize = prize;
    const bool isLast = prize.numChallenges > 1 && prize.numChallenges == prize.challengeOrder;
    m_dailyMissionHeader->SetActive(!Mission::IsAdHocMission(prize.type));
    m_goodsListPanelsView->SetData(prize.goods, true, false, true);
    MissionSounds::PlayMissionSFX(isLast ? MissionSounds::MissionSFX::mission_complete
                                         : MissionSounds::MissionSFX::challenge_complete);
}

void AdHocMissionClaimPopup::BT_ClaimChallengeClicked()
{
    m_claimChallengeButton->SetInteractable(false);
    CoinFlight::Bonus.Fly(m_coinsEmitter, m_prize.credited, {this, [this] { HideWhenInFront(); }});
}

}

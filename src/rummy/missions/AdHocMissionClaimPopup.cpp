/*
 * Presents one prize and lets its coins fly. Init picks the header, banner and sound. The prize of
 * a challenge is already credited, so its button goes straight to the flight, while a mission is
 * first claimed through MissionController and the reply supplies the award.
 */
#include "rummy/missions/AdHocMissionClaimPopup.h"

#include "cardGames/missions/MissionController.h"
#include "cardGames/missions/MissionSounds.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "common/goods/GoodsListPanelsView.h"

namespace rummy {

REGISTER_COMPONENT(AdHocMissionClaimPopup, m_dailyMissionHeader, m_challengeHeader, m_finalChallengeHeader,
                   m_yourRewardsTexts, m_banners, m_claimButton, m_goodsListPanelsView, OnClaim, HideTexts)

void AdHocMissionClaimPopup::Init(const MissionPrize& prize)
{
    m_prize = prize;
    const bool isDaily = !Mission::IsAdHocMission(prize.type);
    const auto mission = MissionController::Instance()->model.GetMission(prize.missionId);
    // A mission that the model no longer holds counts as having stages, unless it is one of
    // purchases. For a completed PlayOnly mission, 1 challenge leads to the daily header and 3
    // challenges to the final one.
    const bool hasStages =
        prize.type != MissionTypes::PurchaseOnly && !(mission && mission->GetNumChallenges() == 1);
    m_dailyMissionHeader->SetActive(isDaily || (IsAMission() && !hasStages));
    m_challengeHeader->SetActive(!isDaily && !IsAMission());
    m_finalChallengeHeader->SetActive(!isDaily && IsAMission() && hasStages);
    for (const auto& [type, banner] : m_banners)
        banner->SetActive(type == engine::NameOf(prize.type));
    BuildView();
    MissionSounds::PlayMissionSFX(IsAMission() ? MissionSounds::MissionSFX::MissionComplete
                                               : MissionSounds::MissionSFX::ChallengeComplete);
}

void AdHocMissionClaimPopup::Show(PopupManager* manager)
{
    BonusPopup::Show(manager);
    // Passing false means the reply only updates the view. The player still presses the button to
    // start the flight.
    if (IsAMission() && m_prize.goods && !m_prize.goods->additionalCoins.empty())
        ClaimMission(false);
}

void AdHocMissionClaimPopup::BuildView()
{
    m_goodsListPanelsView->SetData(m_prize.goods, true, false, true);
}

void AdHocMissionClaimPopup::OnClaim()
{
    // The first press for a mission ends here, and the reply calls OnClaim again. By then
    // m_awarded is set, so the flight follows.
    if (IsAMission() && !m_awarded)
        return ClaimMission(true);
    m_claimButton->SetInteractable(false);
    PrizeFlight::bonus.Fly(m_coinsEmitter, m_prize.credited, {this, [this] { HideWhenRead(); }});
}

void AdHocMissionClaimPopup::ClaimMission(bool collects)
{
    // Lets one claim through per popup. The exchange returns the old value, so a press while the
    // claim from Show is pending does nothing.
    if (std::exchange(m_isClaimed, true))
        return;
    ShowWorking(m_claimButton);
    const auto claimed = [this, collects](const Award& awarded) {
        if (!awarded) {
            HideWhenInFront(); // A message says why, unless the prize was paid before.
            return;
        }
        // Must be set before the OnClaim below, which would otherwise turn back to ClaimMission
        // and stop at m_isClaimed.
        m_awarded = awarded;
        // An empty list in the reply leaves the goods from Init on view.
        if (!awarded->goodsList->IsEmpty())
            m_prize.goods = awarded->goodsList;
        m_prize.credited = awarded->credited;
        BuildView();
        m_claimButton->SetInteractable(true);
        m_claimButton->Need("Working")->SetActive(false);
        m_claimButton->Need("Caption")->SetActive(true);
        if (collects)
            OnClaim();
    };
    MissionController::Instance()->ClaimMission(m_prize.missionId, {this, claimed});
}

}

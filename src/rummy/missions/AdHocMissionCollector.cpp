#include "rummy/missions/AdHocMissionCollector.h"

#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/marketing/store/IMSCashierPopup.h"
#include "cardGames/rewards/Balances.h"
#include "common/popups/PopupManager.h"
#include "engine/core/Jobs.h"
#include "rummy/missions/AdHocMissionClaimPopup.h"
#include "rummy/missions/RummyMissionController.h"

namespace rummy {

REGISTER_COMPONENT(AdHocMissionCollector)

void AdHocMissionCollector::OnCreated()
{
    LobbyLife::PlayerChanged.Add(this, [this] {
        m_collecting.Stop();
        m_prizes.clear();
    });
    const auto collectInLobby = [this] {
        PopupManager::Instance()->Tell(PopupManager::AddMode::Prize, {this, [this] { Collect(); }});
    };
    LobbyLife::LobbyEntered.Add(this, collectInLobby);
    LobbyLife::BackFromMatch.Add(this, collectInLobby); // what the results have not shown
    EndOfMatch::Planning.Add(this, &AdHocMissionCollector::JoinResults);
    const auto missions = MissionController::Instance();
    missions->MatchCounted.Add(this, &AdHocMissionCollector::Credit);
    missions->PurchaseCounted.Add(this, [=, this](const MissionEndGameExtraData& extra) {
        const auto credit = [=, this] {
            Credit(extra);
            collectInLobby();
        };
        engine::Post(WhileAlive(this, credit)); // The purchase's answer sets the balance right after this.
        if (std::ranges::count(extra.challengeEndGameDataList, MissionTypes::PurchaseOnly,
                               &ChallengeEndGameData::missionType) > 0)
            PopupManager::Instance()->Tell(PopupManager::AddMode::Offer,
                                           {this, &AdHocMissionCollector::ShowCashierIfNeeded});
    });
}

std::vector<MissionPrize> AdHocMissionCollector::PrizesIn(const MissionEndGameExtraData& extra)
{
    std::vector<MissionPrize> prizes;
    for (const ChallengeEndGameData& update : extra.challengeEndGameDataList)
        if (Mission::IsAdHocMission(update.missionType) &&
            update.challengeStatus == ChallengeStatus::Awarded && !update.goodsList->IsEmpty())
            prizes.push_back({.type = update.missionType,
                              .missionId = engine::data::ParseNumber<int>(update.missionId).value_or(0),
                              .challengeOrder = update.challengeOrder,
                              .goods = update.goodsList});
    std::ranges::stable_sort(
        prizes, {}, [](const MissionPrize& prize) { return std::pair(prize.type, prize.challengeOrder); });
    return prizes;
}

// The balance at the end of a match includes the coins of missions that only ask for matches. Those of the
// other missions are added here.
void AdHocMissionCollector::Credit(const MissionEndGameExtraData& extra)
{
    for (MissionPrize& prize : PrizesIn(extra)) {
        prize.credited = prize.type == MissionTypes::PlayOnly
                             ? Balances::AddGoods(*prize.goods, Balances::HoldBack(*prize.goods))
                             : Balances::Credit(*prize.goods);
        m_prizes.push_back(std::move(prize));
    }
}

// A purchase that has counted leads back to the store while the mission asks for more.
void AdHocMissionCollector::ShowCashierIfNeeded()
{
    const auto mission = MissionController::Instance()->model.GetMission(MissionTypes::PurchaseOnly);
    if (mission && !mission->IsExpired() && !MissionController::IsMissionFinished(mission->Status()))
        IMSCashierPopup::Open(PopupManager::AddMode::ShowAndRemove);
}

void AdHocMissionCollector::JoinResults(EndOfMatch::Plan& plan)
{
    if (!m_prizes.empty() || MissionController::Instance()->HasMissionToClaim())
        plan.phases[EndOfMatch::Position::AdHocMissions] = {.play = {this, &AdHocMissionCollector::Collect}};
}

void AdHocMissionCollector::Collect(const Callback<>& done)
{
    if (done)
        m_done = done;
    // Popups that were cancelled, as by a lost session, are shown again.
    if (m_collecting.IsRunning() && PopupManager::Instance()->IsActive("AdHocMissionClaimPopup"))
        return;
    m_collecting = ShowPopups();
}

Routine AdHocMissionCollector::ShowPopups()
{
    const auto missions = MissionController::Instance();
    while (!m_prizes.empty() || missions->HasMissionToClaim()) {
        const bool isMission = m_prizes.empty();
        const ClaimMissionData claim = isMission ? missions->GetMissionClaim() : ClaimMissionData();
        const MissionPrize prize = isMission ? MissionPrize{.type = claim.missionType,
                                                            .missionId = claim.missionId,
                                                            .goods = claim.missionPrize}
                                             : m_prizes.front();
        const auto popups = PopupManager::Instance();
        const auto hasClosed = std::make_shared<bool>(false);
        popups->Show<AdHocMissionClaimPopup>(PopupManager::AddMode::DontShowIfPopupShown,
                                             {this, [hasClosed] { *hasClosed = true; }}, prize);
        const auto isOver = [=] { // It also closes to make room for another popup, and then comes back.
            return *hasClosed && !popups->IsActive("AdHocMissionClaimPopup");
        };
        co_await Until(isOver);
        if (!isMission)
            m_prizes.pop_front();
        else if (missions->HasMissionToClaim() && missions->GetMissionClaim().missionId == claim.missionId)
            break; // The player has not collected it, and sees it again in the lobby or after the next match.
    }
    std::exchange(m_done, {})();
}

}

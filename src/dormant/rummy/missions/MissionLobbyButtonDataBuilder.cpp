#include "dormant/rummy/missions/MissionLobbyButtonDataBuilder.h"

#include "common/platform/analytics/AnalyticsController.h"
#include "common/popups/PopupManager.h"
#include "rummy/missions/DailyMissionPopup.h"
#include "rummy/missions/RummyMissionController.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/services/RummySoundsController.h"

namespace rummy {

REGISTER_COMPONENT(MissionLobbyButtonDataBuilder)

namespace {

// A prize that waits, or else the one that the player can win now.
std::shared_ptr<IMSGoodsList> PrizeOnButton()
{
    if (const auto missions = MissionController::Instance(); missions->HasMissionToClaim())
        return missions->GetMissionClaim().m_mission_prize;
    const auto mission = RummyModelManager::Instance()->GetMission(MissionTypes::Standard);
    const bool isOpen = mission && (mission->Status() == MissionStatus::InProgress ||
                                    mission->Status() == MissionStatus::Completed);
    return isOpen ? mission->goodsList : nullptr;
}

}

bool MissionLobbyButtonDataBuilder::Fill(GenericLobbyButtonData& data)
{
    const auto missions = MissionController::Instance();
    missions->OnMissionsUpdated.Remove(this, &MissionLobbyButtonDataBuilder::UpdatedDataArrived);
    missions->OnMissionsUpdated.Add(this, &MissionLobbyButtonDataBuilder::UpdatedDataArrived);
    data.BottomText = "Missions";
    data.ButtonIconPosition = {0, 28};
    data.IconDeltaSize = {163, 128};
    // While the button is locked, the popup manager names the level.
    data.OnclickAction = [] {
        RummySoundsController::Instance()->ButtonClicked();
        DailyMissionPopup::Open(PopupManager::AddMode::ShowAndRemove);
        AnalyticsController::Instance()->LogEvent("FooterBtn", {{"button", "Missions"}});
    };
    if (!missions->UserOverMissionMinLevel()) {
        data.LobbyButtonNewState = LobbyButtonState::Locked;
        data.LockText = Format("LVL {0}", missions->MinDailyMissionsLevel);
        return true;
    }
    data.LobbyButtonNewState = LobbyButtonState::Running;
    data.ShouldShowCollect =
        !RummyModelManager::Instance()->DailyMissionChallengesThatAre(ChallengeStatus::Completed).empty();
    const auto prize = PrizeOnButton();
    data.ShouldShowItemOnTop = prize && prize->HasNonCoinsItems();
    if (data.ShouldShowItemOnTop)
        data.goodsOnTop = {.GoodsList = prize,
                           .GoOnTopPos = {52.5F, -13},
                           .AnchorsMin = {0, 1},
                           .AnchorsMax = {0, 1},
                           .SizeDelta = {105, 105}};
    return true;
}

}

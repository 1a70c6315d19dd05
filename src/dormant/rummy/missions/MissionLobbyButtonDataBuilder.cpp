/*
 * Turns the state of the mission controller into the look and the click action of a lobby button.
 * Fill subscribes to mission updates first, so even a locked button hears of changes. It then
 * settles between locked and running, and only a running button gets the collect sign and a prize
 * on top.
 */
#include "dormant/rummy/missions/MissionLobbyButtonDataBuilder.h"

#include "common/platform/analytics/AnalyticsController.h"
#include "common/popups/PopupManager.h"
#include "foundation/Wording.h"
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
    // A mission that waits to be claimed goes before the standard mission, whatever state that one
    // is in.
    if (const auto missions = MissionController::Instance(); missions->HasMissionToClaim())
        return missions->GetMissionClaim().missionPrize;
    const auto mission = MissionController::Instance()->model.GetMission(MissionTypes::Standard);
    // A missing mission, or one in another state, gives null, and the button then shows no prize.
    const bool isOpen = mission && (mission->Status() == MissionStatus::InProgress ||
                                    mission->Status() == MissionStatus::Completed);
    return isOpen ? mission->goodsList : nullptr;
}

}

bool MissionLobbyButtonDataBuilder::Fill(GenericLobbyButtonData& data)
{
    const auto missions = MissionController::Instance();
    // Fill can run many times for one builder. Removing the handler before adding it keeps a
    // single subscription, so one update does not call it twice.
    missions->OnMissionsUpdated.Remove(this, &MissionLobbyButtonDataBuilder::UpdatedDataArrived);
    missions->OnMissionsUpdated.Add(this, &MissionLobbyButtonDataBuilder::UpdatedDataArrived);
    data.bottomText = "Missions";
    data.buttonIconPosition = {0, 28};
    data.iconDeltaSize = {163, 128};
    // While the button is locked, the popup manager names the level.
    data.onClickAction = [] {
        RummySoundsController::Instance()->buttonClicked();
        DailyMissionPopup::Open(PopupManager::AddMode::ShowAndRemove);
        AnalyticsController::Instance()->LogEvent("FooterBtn", {{"button", "Missions"}});
    };
    if (!missions->UserOverMissionMinLevel()) {
        data.lobbyButtonNewState = LobbyButtonState::Locked;
        data.lockText = wording::Level(int(missions->OpeningLevel()));
        // True here too: a locked button is still a filled one. The collect and prize fields keep
        // the values that they came with.
        return true;
    }
    data.lobbyButtonNewState = LobbyButtonState::Running;
    data.shouldShowCollect = !MissionController::Instance()
                                  ->model.DailyMissionChallengesThatAre(ChallengeStatus::Completed)
                                  .empty();
    const auto prize = PrizeOnButton();
    // A prize of coins alone is not shown on top, and goodsOnTop then stays as it was.
    data.shouldShowItemOnTop = prize && prize->HasNonCoinsItems();
    if (data.shouldShowItemOnTop)
        data.goodsOnTop = {.goodsList = prize,
                           .goOnTopPos = {52.5F, -13},
                           .anchorsMin = {0, 1},
                           .anchorsMax = {0, 1},
                           .sizeDelta = {105, 105}};
    return true;
}

}

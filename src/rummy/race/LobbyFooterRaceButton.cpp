/*
 * Drives the race's footer button from the state of the race controller. New data from the race
 * service both checks the activation and refreshes the button, and UpdateButton then chooses
 * between the open look and the base class's look for an ended plan. The controller may be absent:
 * the button then counts as inactive, has -1 seconds left and does nothing on a click.
 */
#include "rummy/race/LobbyFooterRaceButton.h"

#include "common/services/LocalDataController.h"
#include "engine/scene/Members.h"
#include "rummy/lobby/footer/FooterWidgets.h"
#include "rummy/race/RaceService.h"

namespace rummy {

REGISTER_COMPONENT(LobbyFooterRaceButton)

using features::race::RaceStatus;

int LobbyFooterRaceButton::GetMinLevel() const
{
    return RaceService::GetMinLevel();
}

bool LobbyFooterRaceButton::IsFeatureActive() const
{
    const auto race = RummyRaceController::Instance();
    return race && race->isFeatureButtonActive();
}

void LobbyFooterRaceButton::ListenForActivation()
{
    RaceService::Instance()->OnData.Add(this, &LobbyFooterRaceButton::CheckActivation);
}

void LobbyFooterRaceButton::SetListeners()
{
    RaceService::Instance()->OnData.Add(this, &LobbyFooterRaceButton::UpdateButton);
}

void LobbyFooterRaceButton::OnClick()
{
    if (const auto race = RummyRaceController::Instance())
        race->OpenRacePopup(false);
}

int64_t LobbyFooterRaceButton::GetRemainingSeconds() const
{
    const auto race = RummyRaceController::Instance();
    return race ? race->raceRemainingSeconds() : -1;
}

void LobbyFooterRaceButton::UpdateButton()
{
    // The base version is named on purpose. The override below would ask for the race plan again
    // at each update while the race is inactive.
    if (IsFeatureActive())
        SetToOpen();
    else
        LobbyFooterBaseButton::HandlePlanEnded();
}

void LobbyFooterRaceButton::HandlePlanEnded()
{
    Need("Timer")->SetActive(false);
    if (const auto race = RummyRaceController::Instance())
        race->GetRacePlan();
}

void LobbyFooterRaceButton::SetToOpen()
{
    LobbyFooterBaseButton::SetToOpen();
    const auto race = RummyRaceController::Instance();
    // Entry 0 is the player's own. It is used only once the player is assigned to a race,
    // otherwise the flag with the place stays hidden.
    const auto* player = race && race->isAssignedToRace() ? race->TryGetRacer(0) : nullptr;
    Need("Place")->SetActive(player);
    if (player)
        Need<ui::LabelBase>("Place/Text")->SetText(std::to_string(player->position));
    Need("Winners")->SetActive(race && race->activePlan() && race->activePlan()->isWinnersRace);
}

void LobbyFooterRaceButton::InitializeNotifications()
{
    const auto race = RummyRaceController::Instance();
    const RaceStatus status = race ? race->raceStatus() : RaceStatus::None;
    const auto* player = race ? race->TryGetRacer(0) : nullptr;
    const bool hasPrize = player && !player->goods.IsEmpty();
    // At most one label shows: Join while pending, Collect when completed with a prize, Finished
    // when completed without one. In any other status their parent is hidden too.
    const bool isOver = status == RaceStatus::Completed;
    Need("State/Join")->SetActive(status == RaceStatus::Pending);
    Need("State/Collect")->SetActive(isOver && hasPrize);
    Need("State/Finished")->SetActive(isOver && !hasPrize);
    Need("State")->SetActive(isOver || status == RaceStatus::Pending);
    const bool isToldOfRunningRace =
        status == RaceStatus::InProgress &&
        LocalDataController::Instance()->GetSettingAsBool("ShowNotificationRaceInProgress", false);
    // The badge is 1 or 0, never a count. A running race gives 1 only if the setting above asks
    // for it.
    m_notificationBadge->SetNotification(isOver || status == RaceStatus::Pending || isToldOfRunningRace ? 1
                                                                                                        : 0);
}

}

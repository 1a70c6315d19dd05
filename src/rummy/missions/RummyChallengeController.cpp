/*
 * Decides when the players' challenges are open, runs their banner's action and marks the table
 * offers that count for the active challenge. The answer combines marketing's banner with the ad
 * hoc mission, so changes in either are passed on through OnData. OnCreated describes the feature,
 * with its button and its mark, to the base class.
 */
#include "rummy/missions/RummyChallengeController.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/marketing/IMSController.h"
#include "rummy/missions/RummyMissionController.h"
#include "rummy/models/RummyModelManager.h"

namespace rummy {

REGISTER_COMPONENT(RummyChallengeController, m_icon)

namespace {
const std::string bannerLocation = "F2";
}

void RummyChallengeController::OnCreated()
{
    // The daily missions carry the title, because both have the same service.
    Describe({.name = "Challenge",
              .service = "missions",
              .number = 1,
              .minLevel = {"MinChallengeLevel", 18},
              .button = {.view = "missions/ChallengeFooterButton",
                         .position = 2,
                         .settings = "challenge",
                         .clickEvent = "Challenge_footer_button_clicked",
                         .clickActivity = "ChallengeFooterPressed"},
              .mark = {.view = TableMarks::medal, .position = 2, .placeInOffers = "Challenge_Icon"}});
}

void RummyChallengeController::OnFirstFrame()
{
    // Marketing data may have opened or closed them.
    IMSController::Instance()->IMSEventDataChanged.Add(this, [this] { OnData.Raise(); });
    // The mission's expiry and its active challenge enter into IsRunning and MarkOf, so a change
    // of missions can alter both answers.
    MissionController::Instance()->OnMissionsUpdated.Add(this, [this] { OnData.Raise(); });
}

bool RummyChallengeController::IsRunning() const
{
    // Marketing goes on with a mission that has just ended.
    const auto mission = MissionController::Instance()->GetAdHocMission();
    // A missing mission does not close the feature, and the banner and the player's access then
    // decide. Only a mission that is present and expired does.
    return IsOpenToPlayer() && HasBannerAt(bannerLocation) && !(mission && mission->IsExpired());
}

void RummyChallengeController::OpenScreen()
{
    // A banner must exist at this place, because front() is called without a check. IsRunning
    // includes that condition.
    IMSController::Instance()->ExecuteAction(BannersAt(bannerLocation).front(), 0);
}

std::optional<TableMark> RummyChallengeController::MarkOf(const Match& offer) const
{
    const auto mission = MissionController::Instance()->GetAdHocMission();
    // A missing or expired mission leaves the challenge null, and the test below rejects that
    // before it reads the status.
    const auto challenge = mission && !mission->IsExpired() ? mission->GetActiveChallenge() : nullptr;
    if (!IsRunning() || !challenge || challenge->status != ChallengeStatus::InProgress ||
        !RummyMissionController::IsChallengeActiveInActiveMatch(*challenge, offer))
        return std::nullopt;
    return TableMark{.icon = m_icon};
}

}

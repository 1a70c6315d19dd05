#include "cardGames/missions/MissionController.h"

#include "cardGames/comm/CardGamesCommManager.h"
#include "cardGames/endGame/EndGameExtraData.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/lobby/TableMarks.h"
#include "cardGames/match/MatchLife.h"
#include "cardGames/missions/MissionCommands.h"
#include "cardGames/missions/MissionModelParser.h"
#include "cardGames/missions/MissionStoredValues.h"
#include "cardGames/models/ModelManager.h"
#include "common/base/Log.h"
#include "common/platform/analytics/TrackingManager.h"
#include "common/services/LocalDataController.h"

namespace cardGames {

REGISTER_COMPONENT(MissionController)

namespace {

constexpr double waitLimit = 20;

std::shared_ptr<Mission> DailyMission()
{
    return ModelManager::Instance()->GetMission(MissionTypes::Standard);
}

bool AreAllAwarded(const Mission& mission)
{
    return std::ranges::all_of(mission.m_challenges, [](const auto& challenge) {
        return challenge->m_status == ChallengeStatus::Awarded;
    });
}

}

void MissionController::OnCreated()
{
    LobbyLife::PlayerChanged.Add(this, [this] { m_curr_challenge_post_update = nullptr; });
    LobbyLife::SignedIn.Add(this, [this](const LobbyLife::Login& login) { TakeMissions(login.missions); });
    MatchLife::RoundStarted.Add(this, [this](const MatchLife::RoundStart& round) {
        for (const Json& mission : round.startData["mCs"])
            if (mission["iCe"].Int() == 1)
                RefreshMissionData(mission["id"].Int());
    });
    MatchLife::MatchEnded.Add(this, [this](const MatchLife::MatchEnd& end, const MatchLife::Hold&) {
        m_curr_challenge_post_update = nullptr;
        if (end.data->m_missionUpdate)
            UpdateMissionEndGame(*end.data->m_missionUpdate);
        if (UserOverMissionMinLevel())
            RefreshDailyMission();
    });
}

void MissionController::OnFirstFrame()
{
    LocalDataController::Instance()->AddRemoteSettingsLoadedListener(this, &MissionController::ReadSettings);
}

void MissionController::ReadSettings()
{
    MinDailyMissionsLevel = LocalDataController::Instance()->GetSettingAsInt("MinDailyMissionsLevel", 6);
}

// --- the state

bool MissionController::UserOverMissionMinLevel() const
{
    return SignedInLevel() >= MinDailyMissionsLevel;
}

bool MissionController::IsMissionExpired() const
{
    const auto mission = DailyMission();
    return !mission || mission->IsExpired();
}

bool MissionController::ShowDailyMissionIconOnTables() const
{
    const auto models = ModelManager::Instance();
    return UserOverMissionMinLevel() && models->DailyMissionExist() && !IsMissionExpired() &&
           !models->DailyMissionCompleted() && !models->DailyMissionAwarded();
}

void MissionController::RaiseUpdated()
{
    OnMissionsUpdated.Raise();
    TableMarks::Changed.Raise();
}

// --- the server

void MissionController::RefreshDailyMission(const Done& done)
{
    RequestNewChallenges(done, true);
}

void MissionController::MissionPopupTimerFinished(const Done& done)
{
    RequestNewChallenges(done, false);
}

void MissionController::RequestMissionIfNeeded(const Done& done)
{
    if (UserOverMissionMinLevel() && IsMissionExpired())
        RequestNewChallenges(done, true);
    else
        done(false);
}

void MissionController::RefreshMissionData(int missionId)
{
    if (!ModelManager::Instance()->GetMission(missionId))
        RequestMissionIfNeeded();
}

void MissionController::RequestNewChallenges(const Done& done, bool silent)
{
    if (!silent)
        PopupManager::Instance()->ShowWaitingIndication(true, waitLimit);
    Log("Requesting Get Challenges for daily mission");
    // By then somebody else may have signed in.
    const auto answered = [=, this, player = SignedInPlayer()](const std::optional<Missions>& missions) {
        const bool success = missions && !missions->missions.empty() && player == SignedInPlayer();
        Log(Format("Get Challenges success: {0}", success));
        if (success)
            TakeMissions(*missions);
        if (!silent)
            PopupManager::Instance()->ShowWaitingIndication(false, 0);
        done(success);
    };
    CardGamesCommManager::Instance()->SendRequest(
        MissionCommands::GetChallengesMission(false).Then(this, answered));
}

void MissionController::TakeMissions(const Missions& missions)
{
    const auto models = ModelManager::Instance();
    for (const auto& mission : missions.missions) {
        models->SetMission(mission);
        NewMissionArrived(mission);
    }
    if (std::ranges::any_of(missions.missions, [](const auto& mission) {
            return !Mission::IsAdHocMission(mission->m_missionType);
        }))
        models->SetDailyMissions(missions.missions);
    m_next_daily_mission_date = missions.next_mission_date;
    if (std::ranges::any_of(models->DailyMissionChallenges, [](const auto& challenge) {
            return challenge->m_super && challenge->m_status == ChallengeStatus::Locked;
        }))
        MissionStoredValues::ResetSuperMissionSeen();
    RaiseUpdated();
}

void MissionController::NewMissionArrived(const std::shared_ptr<Mission>& mission)
{
    int active = -1;
    for (int i = 0; i < mission->GetNumChallenges(); ++i)
        if (mission->GetChallenge(i)->m_status == ChallengeStatus::InProgress)
            active = i;
    mission->SetActive_challenge_index(active);
    if (!Mission::IsAdHocMission(mission->m_missionType)) {
        m_daily_mission_expire_routine.Stop();
        m_daily_mission_expire_routine = CountToMissionExpire(mission);
    }
}

Routine MissionController::CountToMissionExpire(std::shared_ptr<Mission> mission)
{
    co_await RealSeconds((mission->m_end_date - DateTime::LocalNow()).TotalSeconds());
    if (!IsMissionFinished(mission->Status()))
        mission->SetStatus(MissionStatus::Expired);
    Log("Mission Timer Expired");
    MissionStoredValues::ResetSuperMissionSeen();
    DailyMissionExpired.Raise();
    RaiseUpdated();

    co_await RealSeconds(1); // The next one begins at the same moment, by the server's clock.
    RequestMissionIfNeeded();
}

void MissionController::ClaimChallenge(const std::shared_ptr<Mission>& mission,
                                       const std::shared_ptr<Challenge>& challenge,
                                       BonusClaimedDelegate claimed)
{
    const auto answered = [=, this](const std::shared_ptr<BonusAwarded>& awarded) {
        if (awarded) {
            challenge->m_status = ChallengeStatus::Awarded;
            if (AreAllAwarded(*mission))
                mission->SetStatus(MissionStatus::Awarded);
            RaiseUpdated();
        }
        MissionPopupTimerFinished();
        claimed(awarded);
    };
    BonusController::Instance()->ClaimPrize(
        MissionCommands::ClaimSingleChallenge(mission->m_mission_id, std::to_string(challenge->m_order)),
        PopupManager::AddMode::ShowAndKeep, {this, answered});
}

// --- progress

void MissionController::UpdateMissionEndGame(const MissionEndGameExtraData& extra)
{
    for (const ChallengeEndGameData& update : extra.ChallengeEndGameDataList) {
        const auto mission = ModelManager::Instance()->GetMission(update.MissionType);
        if (mission && mission->m_mission_id == update.MissionId &&
            mission->GetChallenge(update.ChallengeOrder - 1))
            UpdateChallenge(*mission, update);
        else
            LogError("a mission update has received while the mission doesn't exist in the client");
    }
    RaiseUpdated();
}

void MissionController::UpdateChallenge(Mission& mission, const ChallengeEndGameData& update)
{
    const int next = update.ChallengeOrder;
    auto& place = mission.m_challenges[size_t(next - 1)];
    const auto challenge = MissionModelParser::Instance().CreateChallenge(
        next, update.ChallengeProgress, place->m_prize, update.ChallengeStatus, update.Goodslist);
    challenge->CopyStaticData(*place);
    std::ranges::replace(ModelManager::Instance()->DailyMissionChallenges, place, challenge);
    place = challenge;
    if (!Mission::IsAdHocMission(mission.m_missionType))
        m_curr_challenge_post_update = challenge;

    if (IsChallengeFinished(challenge->m_status)) {
        if (const auto following = mission.GetChallenge(next)) {
            if (following->m_status == ChallengeStatus::Locked)
                following->m_status = ChallengeStatus::InProgress;
            mission.SetActive_challenge_index(next);
        } else if (!Mission::IsAdHocMission(mission.m_missionType)) {
            TrackingManager::Instance()->AppsFlyerTrackOneTimeEvent("CompletedDailyChallanges");
        }
    }
    mission.SetStatus(update.MissionStatus);
}

}

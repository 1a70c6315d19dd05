/*
 * Brings the player's missions from the server into the model and follows them until they end. The
 * login reply fills the model at once, but countdowns, art and prizes wait for TakeMissions, which
 * runs on SignedIn and after later requests. Matches and purchases go through
 * UpdateMissionEndGame, which swaps the advanced challenges in the model and may queue an ad-hoc
 * prize in m_toClaimMissions. The countdowns in m_expiries mark a mission's end and ask for the
 * next one. TakeMissions and UpdateMissionEndGame raise OnMissionsUpdated last, when the model and
 * the prizes already agree.
 */
#include "cardGames/missions/MissionController.h"

#include "cardGames/comm/CardGamesCommManager.h"
#include "cardGames/endGame/EndGameExtraData.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/match/MatchLife.h"
#include "cardGames/missions/MissionCommands.h"
#include "cardGames/missions/MissionModelParser.h"
#include "cardGames/missions/MissionStoredValues.h"
#include "common/base/OrLeaveOut.h"
#include "common/content/RemoteAssetManager.h"
#include "common/platform/analytics/TrackingManager.h"
#include "common/popups/PlaceOfClick.h"
#include "common/services/LocalDataController.h"
#include "engine/data/Collections.h"
#include "engine/data/Text.h"
#include "foundation/DateUtils.h"

namespace cardGames {

REGISTER_COMPONENT(MissionController)

namespace {

bool AreAllAwarded(const Mission& mission)
{
    return std::ranges::all_of(mission.challenges, [](const auto& challenge) {
        return challenge->status == ChallengeStatus::Awarded;
    });
}

}

void MissionController::OnCreated()
{
    // The challenge belongs to the former player, so it must not outlast the change.
    LobbyLife::PlayerChanged.Add(this, [this] { m_currChallengePostUpdate = nullptr; });
    LobbyLife::LoginAnswered.Add(this, [this](const Json& reply) {
        m_fromLogin = MissionModelParser::ParseMissions(reply);
        // Update keeps missions of types that the reply lacks, so the model is emptied first.
        // Otherwise missions from before this login could stay.
        model = {};
        model.Update(m_fromLogin.missions);
    });
    // The exchange empties m_fromLogin, so a second SignedIn without a new login reply would not
    // take the same missions again.
    LobbyLife::SignedIn.Add(this, [this] { TakeMissions(std::exchange(m_fromLogin, {})); });
    MatchLife::RoundStarted.Add(this, [this](const MatchLife::RoundStart& round) {
        for (const Json& mission : round.startData["mCs"])
            if (mission["iCe"].Int() == 1)
                RefreshMissionData(mission["id"].Int());
    });
    MatchLife::MatchEnded.Add(this, [this](const MatchLife::MatchEnd& end, const MatchLife::Hold&) {
        // Cleared before the update is applied, so it stays null when this match has advanced no
        // daily challenge.
        m_currChallengePostUpdate = nullptr;
        if (const Json& changes = end.data->message["chs"])
            OrLeaveOut("mission's progress", [&] {
                const auto update = MissionModelParser::ParseMissionUpdate(changes);
                UpdateMissionEndGame(update);
                MatchCounted.Raise(update);
            });
        if (UserOverMissionMinLevel())
            RefreshDailyMission();
    });
    CardGamesCommands::Purchased.Add(this, &MissionController::OnPurchase);
    MarketingContent::PurchaseMarkAsked.Add(this, &MissionController::MarkPurchases);
}

int MissionController::OpeningLevel()
{
    return LocalDataController::Instance()->GetSettingAsInt("MinDailyMissionsLevel", 6);
}

// --- the state

bool MissionController::UserOverMissionMinLevel() const
{
    return SignedInLevel() >= OpeningLevel();
}

bool MissionController::IsMissionExpired() const
{
    // GetMission prefers a mission that still runs, so an ended one is found here only if no other
    // daily mission runs.
    const auto mission = model.GetMission(MissionTypes::Standard);
    return !mission || mission->IsExpired();
}

bool MissionController::ShowDailyMissionIconOnTables() const
{
    return UserOverMissionMinLevel() && !IsMissionExpired() && !model.DailyMissionCompleted() &&
           !model.DailyMissionAwarded();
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
    // An unknown id alone does not cause a request: RequestMissionIfNeeded also wants the level to
    // be reached and the daily mission to be over.
    if (!model.GetMission(missionId))
        RequestMissionIfNeeded();
}

void MissionController::RequestNewChallenges(const Done& done, bool silent)
{
    Log("Requesting Get Challenges for daily mission");
    // The callback below holds a copy, so the indication lasts at least until the answer has been
    // handled.
    const Waiting waiting = silent ? Waiting() : Waiting::ForServer();
    const auto answered = [this, done, waiting](const Outcome<Missions>& missions) {
        const bool success = missions && !missions->missions.empty();
        // TakeMissions can't do this by itself, because an Update with an empty list removes
        // nothing.
        if (missions.HasNothing()) // The server has closed them.
            model = {};
        // An answer with an empty list is neither case: the model stays as it is, and just the
        // prizes are taken from it.
        if (success || missions.HasNothing()) {
            TakeMissions(missions.value_or(Missions()));
        } else {
            Log("Requesting new missions failed");
            if (missions) // Prizes may wait also while no mission runs.
                TakePrizes(missions->missionsToClaim);
        }
        done(success);
    };
    CardGamesCommManager::Instance()->SendRequest(
        MissionCommands::GetChallengesMission(false).Then(this, answered));
}

void MissionController::TakeMissions(const Missions& missions)
{
    model.Update(missions.missions);
    // Cleared in a loop of its own because missions may share a type. With two daily missions,
    // clearing in the next loop would drop the countdown of the first when the second one arrives.
    for (const auto& mission : missions.missions)
        m_expiries[mission->missionType].countdowns.clear();
    for (const auto& mission : missions.missions) {
        NewMissionArrived(mission);
        LoadArt(*mission);
    }
    TakePrizes(missions.missionsToClaim);
    m_nextDailyMissionDate = missions.nextMissionDate;
    const auto daily = model.GetMission(MissionTypes::Standard);
    // The stored mark is reset whenever missions arrive while the super challenge is still locked,
    // so it can't carry over from an earlier mission.
    if (daily && std::ranges::any_of(daily->challenges, [](const auto& challenge) {
            return challenge->super && challenge->status == ChallengeStatus::Locked;
        }))
        MissionStoredValues::ResetSuperMissionSeen();
    OnMissionsUpdated.Raise();
}

void MissionController::TakePrizes(std::vector<ClaimMissionData> prizes)
{
    // The server's list replaces the former one rather than adding to it, so a prize that it no
    // longer names disappears here.
    m_toClaimMissions = std::move(prizes);
    std::erase_if(m_toClaimMissions, [](const ClaimMissionData& claim) { // The board has the daily prizes.
        return !Mission::IsAdHocMission(claim.missionType) || claim.missionPrize->IsEmpty();
    });
}

void MissionController::NewMissionArrived(const std::shared_ptr<Mission>& mission)
{
    // Overrides the index that the parser has read from the reply. If several challenges are in
    // progress the last one counts, and -1 means that none is.
    int active = -1;
    for (int i = 0; i < mission->GetNumChallenges(); ++i)
        if (mission->GetChallenge(i)->status == ChallengeStatus::InProgress)
            active = i;
    mission->SetActiveChallengeIndex(active);
    Expiry& expiry = m_expiries[mission->missionType];
    // A reply may still bring the mission that has just ended. The pause is then not reset, so the
    // countdown's next questions stay spaced out instead of starting over.
    if (mission->endDate > DateTime::LocalNow())
        expiry.untilNext.Reset();
    expiry.countdowns.push_back(CountToMissionExpire(mission));
    // MarkPurchases reads this mission's status and image, so a change of either has to reach
    // whoever shows the mark.
    if (mission->missionType == MissionTypes::PurchaseOnly)
        mission->MissionStatusChanges.Add(this, [] { MarketingContent::PurchaseMarkChanged.Raise(); });
}

void MissionController::LoadArt(Mission& mission)
{
    if (mission.asset.empty())
        return;
    // Art that was loaded once is reused for later missions with the same asset, without another
    // download.
    mission.assetSprite = engine::data::GetOrDefault(m_art, mission.asset);
    if (mission.assetSprite)
        return;
    // Takes the asset by value and not the mission, which may have been replaced by the time the
    // bundle arrives. The loop below then finds whichever missions in the model use that asset.
    const auto loaded = [this, asset = mission.asset](const engine::content::BundlePointer& bundle,
                                                      const std::string& error) {
        const auto images = bundle ? bundle->Sprites() : std::vector<SpritePointer>();
        // Covers a missing bundle as well as one without sprites. Nothing is stored in m_art, so
        // the next mission with this asset tries again.
        if (images.empty())
            return LogWarning("The image of a mission can't be used: " + error);
        m_art[asset] = images.front();
        for (const auto& each : model.missions) {
            if (each->asset != asset)
                continue;
            each->assetSprite = images.front();
            // The image has no event of its own, so listeners learn of it through the status
            // event, and for a purchase mission the mark is renewed too.
            each->MissionStatusChanges.Raise();
        }
    };
    const auto assets = RemoteAssetManager::Instance();
    assets->LoadAssetBundle(assets->CdnBase(), mission.asset, engine::content::BundleVersion("-1"), this,
                            loaded);
}

// The pointer is taken by value because the routine is suspended for long stretches, in which the
// model may let go of the mission.
Routine MissionController::CountToMissionExpire(std::shared_ptr<Mission> mission)
{
    co_await RealSeconds((mission->endDate - DateTime::LocalNow()).TotalSeconds());
    // A completed or awarded mission keeps its status past the end, so that its result is not
    // lost.
    if (!IsMissionFinished(mission->Status()))
        mission->SetStatus(MissionStatus::Expired);
    Log("Mission Timer Expired");
    mission->MissionStatusChanges.Raise();
    // This may be the same mission again, hence the strict comparison. If this one ends at 12:00
    // and the model offers one until 18:00, another is running; if it offers this one, 12:00 is
    // not later than 12:00.
    const auto present = model.GetMission(mission->missionType);
    const bool isAnotherRunning = present && present->endDate > mission->endDate;
    const bool isDaily = mission->missionType == MissionTypes::Standard;
    if (isDaily && !isAnotherRunning) {
        MissionStoredValues::ResetSuperMissionSeen();
        DailyMissionExpired.Raise();
    }
    OnMissionsUpdated.Raise();
    // The later mission has a countdown of its own, which will ask for the successor when its time
    // comes.
    if (isAnotherRunning)
        co_return;

    // The next one begins at the same moment, by the server's clock. Its arrival ends this routine. Of the
    // other missions, there may be none.
    do {
        // The pause is kept per type and not in the routine, so it goes on growing when a reply
        // brings the ended mission back and a new countdown takes over.
        co_await RealSeconds(m_expiries[mission->missionType].untilNext.Next());
        const Completion<bool> answered;
        RequestNewChallenges({this, [answered](bool success) { answered.Set(success); }}, true);
        // Success means that some mission came, not that a daily one did. A reply with ad-hoc
        // missions alone therefore ends the wait for an ad-hoc mission, while the daily countdown
        // keeps asking until TakeMissions clears it.
        if (co_await answered && !isDaily)
            co_return;
    } while (true);
}

void MissionController::ClaimChallenge(const std::shared_ptr<Mission>& mission,
                                       const std::shared_ptr<Challenge>& challenge,
                                       BonusClaimedDelegate claimed)
{
    // PlaceOfClick is made now, before the request, so that the answer can tell whether the player
    // has left that place meanwhile. The mission and the challenge are held by pointer until then.
    const auto answered = [=, this, place = PlaceOfClick()](const std::shared_ptr<BonusAwarded>& awarded) {
        // Null means that nothing was awarded. The statuses then stay, but the missions are asked
        // for again in either case.
        if (awarded) {
            challenge->status = ChallengeStatus::Awarded;
            // The mission follows its last challenge: with Awarded, Awarded and Completed,
            // claiming the third one makes the whole mission Awarded.
            if (AreAllAwarded(*mission))
                mission->SetStatus(MissionStatus::Awarded);
            OnMissionsUpdated.Raise();
        }
        if (place.IsLeft())
            RefreshDailyMission(); // A waiting indication would cover the cards.
        else
            MissionPopupTimerFinished();
        claimed(awarded);
    };
    BonusController::Instance()->ClaimPrize(
        MissionCommands::ClaimSingleChallenge(mission->missionId, std::to_string(challenge->order)),
        PopupManager::AddMode::ShowAndKeep, {this, answered},
        Clock::UnixSeconds() + DateUtils::TotalSeconds(mission->endDate));
}

// --- progress

void MissionController::OnPurchase(const Json& reply)
{
    if (reply["chs"].IsEmpty())
        return;
    const auto update = MissionModelParser::ParseMissionUpdate(reply["chs"]);
    UpdateMissionEndGame(update);
    PurchaseCounted.Raise(update);
}

void MissionController::UpdateMissionEndGame(const MissionEndGameExtraData& extra)
{
    for (const ChallengeEndGameData& update : extra.challengeEndGameDataList) {
        // An id that is not a number becomes 0. Such an update, or one whose type or challenge
        // does not match, is logged and skipped, and the rest are still applied.
        const auto mission = model.GetMission(engine::data::ParseNumber<int>(update.missionId).value_or(0));
        if (mission && mission->missionType == update.missionType &&
            mission->GetChallenge(update.challengeOrder - 1))
            UpdateChallenge(*mission, update);
        else
            LogError(Format(
                "An update has arrived for a challenge that the player does not have: {0} of mission {1}",
                update.challengeOrder, update.missionId));
    }
    OnMissionsUpdated.Raise();
}

void MissionController::UpdateChallenge(Mission& mission, const ChallengeEndGameData& update)
{
    // Orders count from 1 and indices from 0, so the order of this challenge is also the index of
    // the following one. Order 2 sits at index 1, and its successor at index 2.
    const int next = update.challengeOrder;
    auto& place = mission.challenges[size_t(next - 1)];
    // A new object takes the place of the old one, so whoever still holds the old pointer keeps
    // the state from before the update. The prize is carried over, since the update has none.
    const auto challenge = MissionModelParser::Instance().CreateChallenge(
        next, update.challengeProgress, place->prize, update.challengeStatus, update.goodsList);
    // Must come before the assignment: place refers to the slot itself, and afterwards the
    // challenge would be copied from itself.
    challenge->CopyStaticData(*place);
    place = challenge;
    // If one match advances several daily challenges, the last update in the list is the one
    // remembered.
    if (!Mission::IsAdHocMission(mission.missionType))
        m_currChallengePostUpdate = challenge;

    if (IsChallengeFinished(challenge->status)) {
        if (const auto following = mission.GetChallenge(next)) {
            // Only a locked challenge is opened. One that is already in progress or finished keeps
            // its status, though it still becomes the active one.
            if (following->status == ChallengeStatus::Locked)
                following->status = ChallengeStatus::InProgress;
            mission.SetActiveChallengeIndex(next);
        } else if (!Mission::IsAdHocMission(mission.missionType)) {
            TrackingManager::Instance()->AppsFlyerTrackOneTimeEvent("CompletedDailyChallanges");
        }
    }
    // Compared before SetStatus below, which would make the two statuses equal and hide the
    // change.
    const bool isCompletedNow =
        update.missionStatus == MissionStatus::Completed && mission.Status() != MissionStatus::Completed;
    mission.SetStatus(update.missionStatus);
    mission.MissionStatusChanges.Raise();
    const int id = engine::data::ParseNumber<int>(mission.missionId).value_or(0);
    // The server's list may name this prize already, and a second entry would offer it twice.
    const bool isListed = std::ranges::count(m_toClaimMissions, id, &ClaimMissionData::missionId) > 0;
    // The same conditions as in TakePrizes: daily prizes and empty ones never enter the list.
    if (isCompletedNow && !isListed && Mission::IsAdHocMission(mission.missionType) && mission.goodsList &&
        !mission.goodsList->IsEmpty())
        m_toClaimMissions.push_back({id, mission.goodsList, mission.missionType});
}

// --- ad-hoc missions

void MissionController::MarkPurchases(MarketingContent::PurchaseMark& mark)
{
    const auto mission = model.GetMission(MissionTypes::PurchaseOnly);
    // The mark is left as the caller passed it when there is nothing to show.
    if (!mission || mission->IsExpired() || IsMissionFinished(mission->Status()))
        return;
    // The image may still be null while the art loads. LoadArt raises the mission's event
    // afterwards, and the mark is asked for with the image.
    mark = {.isShown = true, .image = mission->assetSprite};
}

std::shared_ptr<Mission> MissionController::GetAdHocMission() const
{
    // Among missions of equal standing, the order of the types here decides.
    return model.GetMission(
        {MissionTypes::PlayOnly, MissionTypes::PurchaseOnly, MissionTypes::PurchaseAndPlay});
}

std::shared_ptr<Mission> MissionController::GetLastViewedAdHocMission(const Mission& mission) const
{
    const std::string stored = MissionStoredValues::GetAdHocMissionProgress(mission.missionId);
    Json json = Json::TryParse(stored);
    // An empty text just means that nothing has been stored for this mission, so it is not
    // reported.
    if (!stored.empty() && !json)
        LogError("The stored progress of a mission can't be read");
    // Progress does not go backwards within one run. If the stored text has the first challenge
    // completed and the mission now has it in progress, the stored state is from an earlier run
    // and is dropped.
    for (size_t i = 0; i < mission.challenges.size(); ++i)
        if (IsChallengeFinished(ChallengeStatus(json["ChallengeStatus"][i].Int())) &&
            !IsChallengeFinished(mission.challenges[i]->status))
            json = {}; // The mission runs once more under the same id.
    AdHocMissionProgress progress;
    // Without stored values the copy looks like a mission just begun: it is in progress, with its
    // first challenge open and the others locked.
    progress.missionStatus = MissionStatus(json["MissionStatus"].Int(int(MissionStatus::InProgress)));
    progress.activeChallengeIndex = json["activeChallengeIndex"].Int();
    for (size_t i = 0; i < mission.challenges.size(); ++i) {
        const auto status = i == 0 ? ChallengeStatus::InProgress : ChallengeStatus::Locked;
        progress.challengeProgress.push_back(json["ChallengeProgress"][i].Int());
        progress.challengeStatus.push_back(ChallengeStatus(json["ChallengeStatus"][i].Int(int(status))));
    }
    return MissionModelParser::Instance().CreateMissionWithProgress(mission, progress);
}

void MissionController::SetLastViewedAdHocMission(const Mission& mission) const
{
    // GetLastViewedAdHocMission reads these keys back, and by position, so both arrays follow the
    // order of the challenges. Statuses are stored as numbers, so renumbering the enums would
    // change the meaning of what players have stored.
    Json progress = Json::Array(), statuses = Json::Array();
    for (const auto& challenge : mission.challenges) {
        progress.Add(challenge->progress);
        statuses.Add(int(challenge->status));
    }
    MissionStoredValues::SetAdHocMissionProgress(
        mission.missionId, Json::Object({{"MissionStatus", int(mission.Status())},
                                         {"ChallengeProgress", progress},
                                         {"ChallengeStatus", statuses},
                                         {"activeChallengeIndex", mission.ActiveChallengeIndex()}})
                               .Write());
}

void MissionController::ClaimMission(int missionId, BonusClaimedDelegate claimed)
{
    // Taken off before the request is sent, so HasMissionToClaim does not offer the same prize
    // while the answer is awaited.
    RemoveMissionClaim(missionId);
    const auto answered = [=, this](const std::shared_ptr<BonusAwarded>& awarded) {
        if (awarded) // Missions that were asked for before the claim may have brought the prize back.
            RemoveMissionClaim(missionId);
        claimed(awarded);
    };
    BonusController::Instance()->ClaimPrize(MissionCommands::ClaimMissionReward(missionId),
                                            PopupManager::AddMode::ShowAndRemove, {this, answered});
}

void MissionController::RemoveMissionClaim(int missionId)
{
    std::erase_if(m_toClaimMissions,
                  [=](const ClaimMissionData& claim) { return claim.missionId == missionId; });
}

}

#pragma once

#include "cardGames/marketing/MarketingContent.h"
#include "cardGames/missions/MissionModel.h"
#include "cardGames/rewards/BonusController.h"
#include "foundation/GrowingPause.h"

namespace cardGames {

// Keeps the player's missions up to date: asks the server for them, counts down to their end, and applies
// what a match or a purchase has changed.
class MissionController : public Component, public SingleInstance<MissionController> {
    COMPONENT(MissionController)

public:
    using Done = Callback<bool>; // whether missions have arrived

    static bool IsChallengeFinished(ChallengeStatus status)
    {
        return status == ChallengeStatus::Completed || status == ChallengeStatus::Awarded;
    }
    static bool IsMissionFinished(MissionStatus status)
    {
        return status == MissionStatus::Completed || status == MissionStatus::Awarded;
    }

    MissionModel model;

    bool UserOverMissionMinLevel() const; // the player's level opens the daily missions
    bool IsMissionExpired() const;        // the daily mission has ended, or there is none
    bool ShowDailyMissionIconOnTables() const;
    // In ticks of local time; -1 if the server has not told it.
    int64_t NextDailyMissionDate() const { return m_nextDailyMissionDate; }

    // --- the server
    void RefreshDailyMission(const Done& done = {});
    void MissionPopupTimerFinished(const Done& done = {}); // the same, under a waiting indication
    void RequestMissionIfNeeded(const Done& done = {});
    void RefreshMissionData(int missionId); // if it is not known yet

    // Collects the prize of a completed daily challenge.
    void ClaimChallenge(const std::shared_ptr<Mission>& mission, const std::shared_ptr<Challenge>& challenge,
                        BonusClaimedDelegate claimed);

    // --- ad-hoc missions, of which one runs at a time
    std::shared_ptr<Mission> GetAdHocMission() const; // or null
    // Returns a copy of the mission with the progress that the player has seen last.
    std::shared_ptr<Mission> GetLastViewedAdHocMission(const Mission& mission) const;
    void SetLastViewedAdHocMission(const Mission& mission) const;
    // Their prizes that wait to be claimed.
    bool HasMissionToClaim() const { return !m_toClaimMissions.empty(); }
    const ClaimMissionData& GetMissionClaim() const { return m_toClaimMissions.front(); }
    void ClaimMission(int missionId, BonusClaimedDelegate claimed);
    void RemoveMissionClaim(int missionId);

    // --- progress
    void UpdateMissionEndGame(const MissionEndGameExtraData& extra);
    // What a match or a purchase has changed. The missions show it already.
    Event<const MissionEndGameExtraData&> MatchCounted;
    Event<const MissionEndGameExtraData&> PurchaseCounted;
    // The daily challenge that the last match has advanced, or null.
    const std::shared_ptr<Challenge>& LastAdvancedChallenge() const { return m_currChallengePostUpdate; }

    Event<> OnMissionsUpdated;   // the model holds other missions, or another state of one
    Event<> DailyMissionExpired; // is raised before it

    static int OpeningLevel(); // the player's level that opens the daily missions

protected:
    void OnCreated() override;

private:
    struct Expiry {
        std::vector<Routine> countdowns;
        GrowingPause untilNext{1, 600}; // between the questions for the next mission
    };

    void RequestNewChallenges(const Done& done, bool silent);
    void TakeMissions(const Missions& missions);
    void TakePrizes(std::vector<ClaimMissionData> prizes);
    void NewMissionArrived(const std::shared_ptr<Mission>& mission);
    void LoadArt(Mission& mission);
    Routine CountToMissionExpire(std::shared_ptr<Mission> mission);
    void OnPurchase(const Json& reply);
    void MarkPurchases(MarketingContent::PurchaseMark& mark);
    void UpdateChallenge(Mission& mission, const ChallengeEndGameData& update);

    Missions m_fromLogin; // until the session is set up
    std::shared_ptr<Challenge> m_currChallengePostUpdate;
    int64_t m_nextDailyMissionDate = -1;
    std::vector<ClaimMissionData> m_toClaimMissions;
    std::map<std::string, SpritePointer> m_art; // by the assets of the missions
    std::map<MissionTypes, Expiry> m_expiries;
};

}

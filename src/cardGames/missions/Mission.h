#pragma once

#include "common/goods/IMSGoodsList.h"

namespace cardGames {

enum class ChallengeStatus : int32_t { Uninitialized, Init, InProgress, Completed, Swapped, Locked, Awarded };
ENUM_NAMES(ChallengeStatus, Uninitialized, Init, InProgress, Completed, Swapped, Locked, Awarded)

enum class BetOperator : int32_t { Max, Min, Exact };

enum class MissionStatus : int32_t { Uninitialized, InProgress, Completed, Expired, Awarded };

// One task of a mission.
class Challenge {
public:
    using GoodsPointer = std::shared_ptr<IMSGoodsList>;

    Challenge() = default;
    Challenge(int32_t orderId, int32_t progress, int64_t prize, ChallengeStatus status,
              GoodsPointer imsGoodsList);
    Challenge(ChallengeStatus status, std::vector<int32_t> thresholds, int32_t order, int64_t prize,
              int32_t numSwapped, int64_t bet, BetOperator betOperator, GoodsPointer imsGoodsList,
              int32_t progress, bool super);
    virtual ~Challenge() = default;

    int32_t TotalProgress() const { return thresholds.empty() ? 0 : thresholds.front(); }
    // Copies the task's definition and reward, and keeps the player's progress.
    virtual void CopyStaticData(const Challenge& orgChallenge);

    ChallengeStatus status{};
    std::vector<int32_t> thresholds; // to be reached
    int32_t order = 0;               // in the mission
    int64_t bet = 0;                 // the buy-in of the tables that count, compared by the operator
    BetOperator betOperator{};
    int64_t prize = 0;
    int32_t swapLeft = 0;
    int32_t progress = 0;
    GoodsPointer goodsList;
    bool super = false;
};

enum class MissionTypes : int32_t { Standard = 1, PWF, PurchaseOnly, PurchaseAndPlay, PlayOnly };
ENUM_NAMES(MissionTypes, Standard, PWF, PurchaseOnly, PurchaseAndPlay, PlayOnly)

// A sequence of challenges with an end date: the daily mission, or one that an offer starts.
class Mission {
public:
    using MissionTypes = cardGames::MissionTypes;

    Mission() = default;
    explicit Mission(DateTime dateTime) : endDate(dateTime) {}
    virtual ~Mission() = default;

    int32_t GetNumChallenges() const { return int32_t(challenges.size()); }
    int32_t NumFinishedChallenges() const; // completed or awarded
    // Null past the end.
    std::shared_ptr<Challenge> GetChallenge(int32_t index) const;
    std::shared_ptr<Challenge> GetActiveChallenge() const { return GetChallenge(m_activeChallengeIndex); }

    int32_t ActiveChallengeIndex() const { return m_activeChallengeIndex; }
    void SetActiveChallengeIndex(int32_t index);
    void IncreaseActiveChallenge(); // the last one stays active
    MissionStatus Status() const { return m_status; }
    void SetStatus(MissionStatus status);

    bool IsExpired() const { return m_status == MissionStatus::Expired || endDate < DateTime::LocalNow(); }
    bool IsPurchaseMission() const;
    static bool IsAdHocMission(MissionTypes missionType);

    Event<> ModelChanged;         // the active challenge or the status was set
    Event<> MissionStatusChanges; // raised by the code that advances the mission or brings its image

    std::vector<std::shared_ptr<Challenge>> challenges;
    DateTime endDate; // local
    std::shared_ptr<IMSGoodsList> goodsList;
    std::string missionId; // a number; empty if the client created the mission
    MissionTypes missionType{};
    std::string asset;         // the bundle with its own image; most have none
    SpritePointer assetSprite; // once it has been downloaded

private:
    int32_t m_activeChallengeIndex = 0;
    MissionStatus m_status{};
};

// The stored progress in a mission that an offer started.
struct AdHocMissionProgress {
    MissionStatus missionStatus{};
    std::vector<int32_t> challengeProgress; // one for each challenge, like the next
    std::vector<ChallengeStatus> challengeStatus;
    int32_t activeChallengeIndex = 0;
};

// What the player got for a claimed challenge.
struct ChallengeGoodsData {
    std::shared_ptr<IMSGoodsList> imsGoodsList;
    int32_t challengeIndex = 0;
};

struct ClaimMissionData {
    int32_t missionId = 0;
    std::shared_ptr<IMSGoodsList> missionPrize;
    MissionTypes missionType{};
};

// What a reply says about the missions.
struct Missions {
    std::vector<std::shared_ptr<Mission>> missions;
    std::vector<ClaimMissionData> missionsToClaim;
    int64_t nextMissionDate = -1; // in ticks of local time; -1 if the server sends none
};

// One challenge after a match or a purchase.
struct ChallengeEndGameData {
    std::string missionId;
    MissionTypes missionType{};
    MissionStatus missionStatus{};
    int32_t challengeOrder = 0;
    int32_t challengeProgress = 0;
    ChallengeStatus challengeStatus{};
    std::shared_ptr<IMSGoodsList> goodsList;
};

struct MissionEndGameExtraData {
    std::vector<ChallengeEndGameData> challengeEndGameDataList;
};

}

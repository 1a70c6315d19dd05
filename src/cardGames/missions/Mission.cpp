/*
 * Implements the rules by which missions and their challenges change. A mission's status and
 * active index go through setters that raise ModelChanged, even if the value is the same.
 * Challenges have public fields, and changing those raises nothing.
 */
#include "cardGames/missions/Mission.h"

#include "cardGames/missions/MissionController.h"
#include "common/base/Log.h"

#include "engine/data/Format.h"

namespace cardGames {

// Carries only an update: thresholds and bet keep their defaults, so TotalProgress is 0 until
// CopyStaticData brings the definition.
Challenge::Challenge(int32_t orderId, int32_t progress, int64_t prize, ChallengeStatus status,
                     GoodsPointer imsGoodsList)
    : status(status), order(orderId), prize(prize), progress(progress), goodsList(std::move(imsGoodsList))
{
    Log(Format("Update of challenge {1}: progress {0}, status {2}", progress, orderId, status));
}

Challenge::Challenge(ChallengeStatus status, std::vector<int32_t> thresholds, int32_t order, int64_t prize,
                     int32_t numSwapped, int64_t bet, BetOperator betOperator, GoodsPointer imsGoodsList,
                     int32_t progress, bool super)
    : status(status),
      thresholds(std::move(thresholds)),
      order(order),
      bet(bet),
      betOperator(betOperator),
      prize(prize),
      swapLeft(numSwapped),
      progress(progress),
      goodsList(std::move(imsGoodsList)),
      super(super)
{
}

void Challenge::CopyStaticData(const Challenge& orgChallenge)
{
    // Status, order and progress are left alone. The prize and the goods are overwritten, and the
    // goods list is then shared with the original.
    thresholds = orgChallenge.thresholds;
    goodsList = orgChallenge.goodsList;
    bet = orgChallenge.bet;
    betOperator = orgChallenge.betOperator;
    prize = orgChallenge.prize;
    swapLeft = orgChallenge.swapLeft;
    super = orgChallenge.super;
}

int32_t Mission::NumFinishedChallenges() const
{
    return int32_t(std::ranges::count_if(
        challenges, [](const auto& each) { return MissionController::IsChallengeFinished(each->status); }));
}

std::shared_ptr<Challenge> Mission::GetChallenge(int32_t index) const
{
    // With 3 challenges, 0 to 2 are valid, while -1 and 3 give null. A mission without challenges
    // therefore has no active one.
    return index >= 0 && index < GetNumChallenges() ? challenges[index] : nullptr;
}

void Mission::SetActiveChallengeIndex(int32_t index)
{
    // The index is not checked here; one out of range makes GetActiveChallenge return null.
    m_activeChallengeIndex = index;
    ModelChanged.Raise();
}

void Mission::IncreaseActiveChallenge()
{
    // With 3 challenges, 1 becomes 2. At 2 nothing changes and no event is raised.
    if (m_activeChallengeIndex + 1 < GetNumChallenges())
        SetActiveChallengeIndex(m_activeChallengeIndex + 1);
}

void Mission::SetStatus(MissionStatus status)
{
    m_status = status;
    ModelChanged.Raise();
}

bool Mission::IsPurchaseMission() const
{
    return missionType == MissionTypes::PurchaseOnly || missionType == MissionTypes::PurchaseAndPlay;
}

bool Mission::IsAdHocMission(MissionTypes missionType)
{
    // Relies on the order of the enum: 3 to 5 are ad hoc, while Standard (1) and PWF (2) are not.
    // A type inserted between them would count as ad hoc too.
    return missionType >= MissionTypes::PurchaseOnly && missionType <= MissionTypes::PlayOnly;
}

}

#include "cardGames/missions/Mission.h"

#include "cardGames/missions/MissionController.h"
#include "common/base/Log.h"

#include "engine/data/Format.h"

namespace cardGames {

Challenge::Challenge(int32_t order_id, int32_t progress, int32_t prize, ChallengeStatus status,
                     GoodsPointer imsGoodsList)
    : m_status(status),
      m_order(order_id),
      m_prize(prize),
      m_progress(progress),
      m_goodsList(std::move(imsGoodsList))
{
    Log(Format("SpadesChallenge Update received: Progress: {0} order: {1} status: {2}", progress, order_id,
               status));
}

Challenge::Challenge(ChallengeStatus status, std::vector<int32_t> thresholds, int32_t order, int32_t prize,
                     int32_t num_swapped, int32_t bet, BetOperator betOperator, GoodsPointer imsGoodsList,
                     int32_t progress, bool super)
    : m_status(status),
      m_thresholds(std::move(thresholds)),
      m_order(order),
      m_bet(bet),
      m_bet_operator(betOperator),
      m_prize(prize),
      m_swap_left(num_swapped),
      m_progress(progress),
      m_goodsList(std::move(imsGoodsList)),
      m_super(super)
{
}

Challenge::Challenge(const Challenge& other)
    : Challenge(other.m_status, other.m_thresholds, other.m_order, other.m_prize, other.m_swap_left,
                other.m_bet, other.m_bet_operator, other.m_goodsList, other.m_progress, other.m_super)
{
}

void Challenge::CopyStaticData(const Challenge& org_challenge)
{
    m_thresholds = org_challenge.m_thresholds;
    m_goodsList = org_challenge.m_goodsList;
    m_bet = org_challenge.m_bet;
    m_bet_operator = org_challenge.m_bet_operator;
    m_prize = org_challenge.m_prize;
    m_swap_left = org_challenge.m_swap_left;
    m_super = org_challenge.m_super;
}

int32_t Mission::NumFinishedChallenges() const
{
    return int32_t(std::ranges::count_if(m_challenges, [](const auto& each) {
        return MissionController::IsChallengeFinished(each->m_status);
    }));
}

std::shared_ptr<Challenge> Mission::GetChallenge(int32_t index) const
{
    return index >= 0 && index < GetNumChallenges() ? m_challenges[index] : nullptr;
}

void Mission::SetActive_challenge_index(int32_t index)
{
    m_active_challenge_index = index;
    ModelChanged();
}

void Mission::IncreaseActiveChallenge()
{
    if (m_active_challenge_index + 1 < GetNumChallenges())
        SetActive_challenge_index(m_active_challenge_index + 1);
}

void Mission::SetStatus(MissionStatus status)
{
    m_status = status;
    ModelChanged();
}

bool Mission::IsPurchaseMission() const
{
    return m_missionType == MissionTypes::PurchaseOnly || m_missionType == MissionTypes::PurchaseAndPlay;
}

bool Mission::IsAdHocMission(MissionTypes missionType)
{
    return missionType >= MissionTypes::PurchaseOnly && missionType <= MissionTypes::PlayOnly;
}

}

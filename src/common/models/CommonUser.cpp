/*
 * Changes balances, level and experience, storing the new values before raising an event, so that
 * a handler that reads the user back sees them.
 */
#include "common/models/CommonUser.h"

#include "common/base/Log.h"
#include "common/base/LowerCase.h"

#include "engine/data/Format.h"

namespace common {

void CommonUser::SetCoins(int64_t coins)
{
    m_coinsBalance = coins;
    OnBalanceChange.Raise();
}

void CommonUser::SetGemsBalance(int64_t gems)
{
    // An unchanged balance raises no event here, whereas SetCoins raises one on every call.
    if (gems == m_gemsBalance)
        return;
    Log(Format("Updating Gems - from {0} to {1}", m_gemsBalance, gems));
    m_gemsBalance = gems;
    OnGemBalanceChange.Raise(gems);
}

void CommonUser::SetLevel(int32_t level, int64_t totalXpInLevel, int64_t xpInLevel, bool updateView)
{
    // Level and total are stored first, since SetXPInLevel may raise the event.
    m_level = level;
    m_totalXpInLevel = totalXpInLevel;
    SetXPInLevel(xpInLevel, updateView);
}

void CommonUser::SetXPInLevel(int64_t xp, bool updateView)
{
    m_xpInLevel = xp;
    if (updateView)
        OnXPChange.Raise();
}

std::string CommonUser::GetReferralCode() const
{
    return LowerCase(m_referralCode);
}

}

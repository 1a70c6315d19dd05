#include "common/models/CommonUser.h"

#include "common/base/Log.h"
#include "common/base/LowerCase.h"

#include "engine/data/Format.h"

namespace common {

void CommonUser::SetCoins(int64_t coins)
{
    m_coins_balance = coins;
    OnBalanceChange();
    SetCrashValue("balance", std::to_string(m_coins_balance));
}

void CommonUser::SetGemsBalance(int64_t gems)
{
    if (gems == m_gems_balance)
        return;
    Log(Format("Updating Gems - from {0} to {1}", m_gems_balance, gems));
    m_gems_balance = gems;
    OnGemBalanceChange(gems);
}

void CommonUser::SetLevel(int32_t level, int64_t total_xp_in_level, int64_t xp_in_level, bool updateView)
{
    m_level = level;
    m_total_xp_in_level = total_xp_in_level;
    SetXPInLevel(xp_in_level, updateView);
    SetCrashValue("level", std::to_string(m_level));
}

void CommonUser::SetXPInLevel(int64_t xp, bool updateView)
{
    m_xp_in_level = xp;
    if (updateView)
        OnXPChange();
}

std::string CommonUser::GetReferralCode() const
{
    return LowerCase(m_referral_code);
}

}

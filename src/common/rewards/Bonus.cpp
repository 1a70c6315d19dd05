/*
 * Compares bonuses by concrete class, type and sub-type, and fixes the local time when the next
 * one opens.
 */
#include "common/rewards/Bonus.h"

#include "engine/data/Numbers.h"

#include <typeinfo>

namespace common {

bool Bonus::operator==(const Bonus& other) const
{
    return typeid(*this) == typeid(other) && Type() == other.Type() && SubType() == other.SubType();
}

void BonusInterval::SetInterval(int32_t seconds)
{
    m_interval = seconds;
    m_nextBonusTime = DateTime::LocalNow() + TimeSpan::FromSeconds(seconds);
}

int32_t CollectibleBonus::SubType() const
{
    // A world id that is no number counts as sub-type 0.
    return engine::data::ParseNumber<int>(worldId).value_or(0);
}

}

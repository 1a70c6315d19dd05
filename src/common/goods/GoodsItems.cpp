#include "common/goods/GoodsItems.h"

#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace common {

bool PackModel::Equals(const PackModel& other) const
{
    return numCardInPack == other.numCardInPack && maxRarity == other.maxRarity &&
           maxRarityNumCards == other.maxRarityNumCards && albumId == other.albumId &&
           numberOfBonusCards == other.numberOfBonusCards && rarityManiaBonus == other.rarityManiaBonus &&
           isJoker == other.isJoker;
}

AdditionalCoins::AdditionalCoins(int32_t type, int32_t percentage, int32_t nGames, int64_t value)
    : AdditionalCoins(type >= 0 && type <= int32_t(ACType::Sum) ? ACType(type) : ACType::None, percentage,
                      nGames, value)
{
}

AdditionalCoins::AdditionalCoins(ACType type, int32_t percentage, int32_t nGames, int64_t value)
    : m_value(value), m_percentage(percentage), m_n_games(nGames), m_type(type)
{
}

std::string AdditionalCoins::ToString() const
{
    return Format("[ExtraCoins: earn %{0} from {1} of last {2} games]", m_percentage, m_type, m_n_games);
}

AdditionalCoins operator+(const AdditionalCoins& a, const AdditionalCoins& b)
{
    AdditionalCoins sum = a;
    if (sum.m_value == 0)
        sum.m_value = b.m_value;
    if (sum.m_percentage == 0)
        sum.m_percentage = b.m_percentage;
    if (sum.m_n_games == 0)
        sum.m_n_games = b.m_n_games;
    if (sum.m_type == AdditionalCoins::ACType::None)
        sum.m_type = b.m_type;
    sum.SetIsValueSet(a.m_isValueSet || b.m_isValueSet);
    return sum;
}

std::string RemoveAds::ToString() const
{
    return Format("[RemoveAds: remove ads for {0} days]", m_duration);
}

std::string RemoveAds::DurationText() const
{
    return m_duration == PERMANENT_DURATION ? "for good"
                                            : "for " + wording::Duration(int64_t(m_duration) * 60);
}

RemoveAds operator+(RemoveAds a, RemoveAds b)
{
    const auto isPermanent = [](RemoveAds ads) { return ads.m_duration == RemoveAds::PERMANENT_DURATION; };
    return isPermanent(a) || isPermanent(b) ? RemoveAds{RemoveAds::PERMANENT_DURATION}
                                            : RemoveAds{a.m_duration + b.m_duration};
}

}

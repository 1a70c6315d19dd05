/*
 * Compares, merges and formats goods records. Additional coins merge field by field, with 0 or
 * None marking a gap, whereas ad-free times add up unless one is permanent. Both merges leave
 * their operands unchanged.
 */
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

// The range is checked before the cast: 2 becomes Sum, while 3 and -1 become None.
AdditionalCoins::AdditionalCoins(int32_t type, int32_t percentage, int32_t nGames, int64_t value)
    : AdditionalCoins(type >= 0 && type <= int32_t(ACType::Sum) ? ACType(type) : ACType::None, percentage,
                      nGames, value)
{
}

AdditionalCoins::AdditionalCoins(ACType type, int32_t percentage, int32_t nGames, int64_t value)
    : value(value), percentage(percentage), nGames(nGames), type(type)
{
}

std::string AdditionalCoins::ToString() const
{
    return Format("[ExtraCoins: earn %{0} from {1} of last {2} games]", percentage, type, nGames);
}

AdditionalCoins operator+(const AdditionalCoins& a, const AdditionalCoins& b)
{
    // For example, 10 percent of 0 games plus 20 percent of 5 games gives 10 percent of 5.
    AdditionalCoins sum = a;
    if (sum.value == 0)
        sum.value = b.value;
    if (sum.percentage == 0)
        sum.percentage = b.percentage;
    if (sum.nGames == 0)
        sum.nGames = b.nGames;
    if (sum.type == AdditionalCoins::ACType::None)
        sum.type = b.type;
    // Set last, because the setter checks the merged value and keeps the flag false if that is 0.
    sum.SetIsValueSet(a.isValueSet || b.isValueSet);
    return sum;
}

std::string RemoveAds::ToString() const
{
    return Format("[RemoveAds: remove ads for {0} days]", duration);
}

std::string RemoveAds::DurationText() const
{
    // Widened before the multiplication, so that a long duration can't overflow 32 bits.
    return duration == permanentDuration ? "for good" : "for " + wording::Duration(int64_t(duration) * 60);
}

RemoveAds operator+(RemoveAds a, RemoveAds b)
{
    const auto isPermanent = [](RemoveAds ads) { return ads.duration == RemoveAds::permanentDuration; };
    // The permanent mark of -1 must not enter the sum: with 60 it would give 59 minutes.
    return isPermanent(a) || isPermanent(b) ? RemoveAds{RemoveAds::permanentDuration}
                                            : RemoveAds{a.duration + b.duration};
}

}

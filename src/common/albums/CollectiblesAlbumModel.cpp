/*
 * Answers questions about an album, its sets and its packs from the data they hold. Whether a card
 * is owned follows from its counter, and album totals are sums over the sets. The pack list and
 * the count of packs added since then change together with OnPacksChanged, which raises the new
 * number and restarts a timer for the wild card that expires next. When the timer fires, the same
 * path runs again.
 */
#include "common/albums/CollectiblesAlbumModel.h"

#include "foundation/DateUtils.h"

namespace common {

namespace {

bool IsOwned(const CollectiblesCardModel& card)
{
    return card.counter > 0;
}

}

int32_t CollectiblesSetModel::SetCounter() const
{
    // Duplicates do not add up: counters of 3, 0 and 1 give 2.
    return int32_t(std::ranges::count_if(setCards, IsOwned));
}

bool CollectiblesSetModel::HasNewCard() const
{
    return std::ranges::any_of(setCards, &CollectiblesCardModel::isNew);
}

int32_t CollectiblesSetModel::CardsLeftWithRarity(int32_t rarity) const
{
    if (state == "A")
        return 0;
    return int32_t(std::ranges::count_if(
        setCards, [&](const auto& card) { return card.rarity == rarity && !IsOwned(card); }));
}

// The given rarity itself is excluded: 3 adds up rarities 1 and 2, while 1 or less gives 0.
int32_t CollectiblesSetModel::CardsLeftUnderRarity(int32_t rarity) const
{
    int32_t count = 0;
    for (int32_t lower = 1; lower < rarity; ++lower)
        count += CardsLeftWithRarity(lower);
    return count;
}

const CollectiblesCardModel* CollectiblesSetModel::GetCard(int32_t cardId) const
{
    const auto card = std::ranges::find(setCards, cardId, &CollectiblesCardModel::id);
    return card == setCards.end() ? nullptr : &*card;
}

void CollectiblesPackModel::SetPackExpiration(int32_t seconds)
{
    packExpiration = seconds;
    packExpirationDateTime = DateTime::LocalNow() + TimeSpan::FromSeconds(seconds);
}

bool CollectiblesPackModel::IsExpired() const
{
    return isJoker && packExpirationDateTime <= DateTime::LocalNow();
}

void CollectiblesAlbumModel::SetPacks(std::vector<CollectiblesPackModel> list)
{
    const auto value = [](const CollectiblesPackModel& pack) {
        return std::tuple(pack.containsBingoItems, pack.numberOfBonusCards, pack.rarityManiaBonus);
    };
    m_packs = std::move(list);
    // Tuples compare from the left, so bingo items outweigh bonus cards, and those outweigh the
    // mania bonus: (false, 2, 0) comes before (false, 1, 5). Equal packs keep the order of the
    // list. PackOfRarity and TakePack take the first match and so rely on this order.
    std::ranges::stable_sort(m_packs, std::greater(), value);
    // The new list replaces the packs that AddPacks had only counted; keeping the count would add
    // them twice.
    m_packsSinceList = 0;
    OnPacksChanged();
}

void CollectiblesAlbumModel::AddPacks(int32_t count)
{
    m_packsSinceList += count;
    OnPacksChanged();
}

int32_t CollectiblesAlbumModel::NumberOfPacks() const
{
    return GetNonJokerPacksCount() + int32_t(Jokers().size()) + m_packsSinceList;
}

void CollectiblesAlbumModel::OnPacksChanged()
{
    OnPacksAmountChanged.Raise(NumberOfPacks());
    // The old timer may wait for a wild card that is gone. The new one waits a second past the
    // deadline, so that the card has expired by then: 60 seconds left make it wait 61.
    m_expiration.Stop();
    if (const auto jokers = Jokers(); !jokers.empty())
        m_expiration =
            OnExpired((jokers.front().packExpirationDateTime - DateTime::LocalNow()).TotalSeconds() + 1);
}

Routine CollectiblesAlbumModel::OnExpired(double seconds)
{
    co_await RealSeconds(seconds);
    OnPacksChanged();
}

std::vector<CollectiblesPackModel> CollectiblesAlbumModel::Jokers() const
{
    std::vector<CollectiblesPackModel> jokers;
    std::ranges::copy_if(m_packs, std::back_inserter(jokers),
                         [](const auto& pack) { return pack.isJoker && !pack.IsExpired(); });
    std::ranges::stable_sort(jokers, {}, &CollectiblesPackModel::packExpirationDateTime);
    return jokers;
}

int32_t CollectiblesAlbumModel::GetNonJokerPacksCount() const
{
    return int32_t(std::ranges::count(m_packs, false, &CollectiblesPackModel::isJoker));
}

const CollectiblesPackModel* CollectiblesAlbumModel::PackOfRarity(int32_t maxRarity) const
{
    const auto pack = std::ranges::find_if(
        m_packs, [=](const auto& each) { return !each.isJoker && each.maxRarity == maxRarity; });
    return pack == m_packs.end() ? nullptr : &*pack;
}

std::optional<CollectiblesPackModel> CollectiblesAlbumModel::TakePack(int32_t packId, bool isJoker)
{
    const auto pack = std::ranges::find_if(
        m_packs, [&](const auto& each) { return each.id == packId && each.isJoker == isJoker; });
    if (pack == m_packs.end())
        return std::nullopt;
    // The copy has to come before the erase, which invalidates the iterator.
    const CollectiblesPackModel taken = *pack;
    m_packs.erase(pack);
    OnPacksChanged();
    return taken;
}

int64_t CollectiblesAlbumModel::UntilGift() const
{
    return std::max<int64_t>(0, cooldownEndDate - DateUtils::UnixTimestamp());
}

bool CollectiblesAlbumModel::IsAlbumEnded() const
{
    // Also true while endDate is 0, so HasBegun is what tells an announced album from an ended
    // one.
    return state == "R" || endDate <= DateUtils::UnixTimestamp();
}

bool CollectiblesAlbumModel::HasPrize() const
{
    constexpr std::string_view won = "C";
    return state == won || std::ranges::count(sets, won, &CollectiblesSetModel::state) > 0;
}

CollectiblesSetModel* CollectiblesAlbumModel::GetSet(int32_t setId)
{
    const auto set = std::ranges::find(sets, setId, &CollectiblesSetModel::id);
    return set == sets.end() ? nullptr : &*set;
}

int32_t CollectiblesAlbumModel::CardsLeftUnderRarity(int32_t rarity) const
{
    int32_t count = 0;
    for (const auto& set : sets)
        count += set.CardsLeftUnderRarity(rarity);
    return count;
}

// Sets in "C" count as well as those in "A", so coins still to be collected are included. The
// prizes of a set in progress are not touched.
int64_t CollectiblesAlbumModel::CollectedPrizesAmount() const
{
    int64_t coins = 0;
    for (const auto& set : sets)
        coins += set.IsCompleted() ? set.prizes->CoinsValue() : 0;
    return coins;
}

void CollectiblesAlbumModel::ClearAllNewFlagsFromCards()
{
    for (auto& set : sets)
        for (auto& card : set.setCards)
            card.isNew = false;
}

}

#include "common/goods/IMSGoodsList.h"

#include "common/goods/IMSGoodsListUtils.h"

#include "engine/core/Error.h"

#include <numeric>

namespace common {

namespace {

template <class Entry, class Value>
int64_t Total(const std::vector<Entry>& entries, Value Entry::*value)
{
    return std::accumulate(entries.begin(), entries.end(), int64_t(0),
                           [=](int64_t sum, const Entry& entry) { return sum + entry.*value; });
}

template <class Number>
int64_t Total(const std::vector<Number>& numbers)
{
    return std::accumulate(numbers.begin(), numbers.end(), int64_t(0));
}

template <class Entry>
void Append(std::vector<Entry>& entries, const std::vector<Entry>& more)
{
    entries.insert(entries.end(), more.begin(), more.end());
}

// Adds each entry to the first one with the same id, or appends it.
template <class Entry, class Key, class Amount>
void AddById(std::vector<Entry>& entries, const std::vector<Entry>& more, Key Entry::*id,
             Amount Entry::*amount)
{
    for (const Entry& entry : more) {
        const auto same = std::ranges::find(entries, entry.*id, id);
        if (same == entries.end())
            entries.push_back(entry);
        else
            (*same).*amount += entry.*amount;
    }
}

void AddPacks(std::vector<PackModel>& packs, const std::vector<PackModel>& more)
{
    for (const PackModel& pack : more) {
        const auto same = std::ranges::find_if(packs, [&](const PackModel& other) {
            return other.Rank() == pack.Rank() && other.numCardInPack == pack.numCardInPack;
        });
        if (same == packs.end())
            packs.push_back(pack);
        else
            same->quantity += pack.quantity;
    }
}

void AddVouchers(std::vector<VouchersGroup>& groups, const std::vector<VouchersGroup>& more)
{
    for (const VouchersGroup& group : more) {
        if (group.m_vouchers.empty())
            continue;
        const auto same =
            std::ranges::find_if(groups, [&](const VouchersGroup& other) { return other.IsAlike(group); });
        if (same == groups.end())
            groups.push_back(group);
        else
            same->AddVouchersGroup(group);
    }
}

void AddHearts(std::vector<int32_t>& hearts, const std::vector<int32_t>& more)
{
    if (hearts.empty())
        hearts = more;
    else if (!more.empty())
        hearts = {int32_t(Total(hearts) + Total(more))};
}

}

IMSGoodsList::IMSGoodsList(const IMSGoodsList& goods)
    : m_coins(goods.m_coins),
      m_vouchers(goods.m_vouchers),
      m_fakeGoods(goods.m_fakeGoods),
      m_inventoryItems(goods.m_inventoryItems),
      m_packs(goods.m_packs),
      m_decks(goods.m_decks),
      m_additionalCoins(goods.m_additionalCoins),
      m_removeAds(goods.m_removeAds),
      m_topicalItems(goods.m_topicalItems),
      m_lootBoxes(goods.m_lootBoxes),
      m_topicalHearts(goods.m_topicalHearts),
      m_gems(goods.m_gems),
      m_tickets(goods.m_tickets),
      m_crowns(goods.m_crowns),
      m_monopolyRolls(goods.m_monopolyRolls),
      m_bingoItems(goods.m_bingoItems),
      m_bingoBoosters(goods.m_bingoBoosters),
      m_collectiblesBoosters(goods.m_collectiblesBoosters),
      m_pickers(goods.m_pickers)
{
}

void IMSGoodsList::SetFirst(std::vector<int64_t>& amounts, int64_t value)
{
    if (amounts.empty())
        amounts.push_back(value);
    else
        amounts.front() = value;
}

template <class Visit>
void IMSGoodsList::VisitKinds(Visit visit)
{
    visit(GoodsListType::Items, &IMSGoodsList::m_inventoryItems);
    visit(GoodsListType::FakeGoods, &IMSGoodsList::m_fakeGoods);
    visit(GoodsListType::Packs, &IMSGoodsList::m_packs);
    visit(GoodsListType::Vouchers, &IMSGoodsList::m_vouchers);
    visit(GoodsListType::Decks, &IMSGoodsList::m_decks);
    visit(GoodsListType::AdditionalCoins, &IMSGoodsList::m_additionalCoins);
    visit(GoodsListType::RemoveAds, &IMSGoodsList::m_removeAds);
    visit(GoodsListType::TopicalPoints, &IMSGoodsList::m_topicalItems);
    visit(GoodsListType::LootBoxes, &IMSGoodsList::m_lootBoxes);
    visit(GoodsListType::TopicalHearts, &IMSGoodsList::m_topicalHearts);
    visit(GoodsListType::MiniGameGems, &IMSGoodsList::m_gems);
    visit(GoodsListType::MiniGameTickets, &IMSGoodsList::m_tickets);
    visit(GoodsListType::MonopolyRolls, &IMSGoodsList::m_monopolyRolls);
    visit(GoodsListType::PassCrowns, &IMSGoodsList::m_crowns);
    visit(GoodsListType::BingoItems, &IMSGoodsList::m_bingoItems);
    visit(GoodsListType::BingoBoosters, &IMSGoodsList::m_bingoBoosters);
    visit(GoodsListType::CollectiblesBooster, &IMSGoodsList::m_collectiblesBoosters);
    visit(GoodsListType::Picker, &IMSGoodsList::m_pickers);
}

template <class Visit>
void IMSGoodsList::VisitGoods(Visit visit) const
{
    VisitKinds([&](GoodsListType type, auto entries) { visit(type, this->*entries); });
}

IMSGoodsList IMSGoodsList::Entry(GoodsListType type, int index) const
{
    IMSGoodsList single;
    VisitKinds([&](GoodsListType kind, auto entries) {
        if (kind == type)
            (single.*entries).push_back((this->*entries).at(size_t(index)));
    });
    return single;
}

int64_t IMSGoodsList::TotalCoinsValue() const
{
    return CoinsValue() + Total(m_additionalCoins, &AdditionalCoins::m_value);
}

int64_t IMSGoodsList::AllCoins() const
{
    return Total(m_coins) + Total(m_additionalCoins, &AdditionalCoins::m_value);
}

int64_t IMSGoodsList::AllGems() const
{
    return Total(m_gems, &MiniGameGem::Amount);
}

int32_t IMSGoodsList::CountOfGoods() const
{
    int32_t count = 0;
    VisitGoods([&](GoodsListType, const auto& entries) { count += int32_t(entries.size()); });
    return count;
}

std::vector<std::pair<GoodsListType, int32_t>> IMSGoodsList::GetGoodsTypeList() const
{
    std::vector<std::pair<GoodsListType, int32_t>> types;
    VisitGoods(
        [&](GoodsListType type, const auto& entries) { types.emplace_back(type, int32_t(entries.size())); });
    return types;
}

IMSGoodsList::Leading IMSGoodsList::GetTypeFromGoods() const
{
    if (!m_packs.empty()) {
        const auto best = std::ranges::max_element(m_packs, {}, &PackModel::Rank);
        return {GoodsListType::Packs, best->Rank() > 0 ? int32_t(best - m_packs.begin()) : 0};
    }
    const std::pair<GoodsListType, bool> order[] = {
        {GoodsListType::Decks, !m_decks.empty()},
        {GoodsListType::Items, !m_inventoryItems.empty()},
        {GoodsListType::Vouchers, !m_vouchers.empty()},
        {GoodsListType::AdditionalCoins, !m_additionalCoins.empty()},
        {GoodsListType::RemoveAds, !m_removeAds.empty()},
        {GoodsListType::TopicalPoints, !m_topicalItems.empty()},
        {GoodsListType::LootBoxes, !m_lootBoxes.empty()},
        {GoodsListType::TopicalHearts, !m_topicalHearts.empty()},
        {GoodsListType::MiniGameGems, !m_gems.empty()},
        {GoodsListType::MiniGameTickets, !m_tickets.empty()},
        {GoodsListType::PassCrowns, !m_crowns.empty()},
        {GoodsListType::MonopolyRolls, !m_monopolyRolls.empty()},
        {GoodsListType::BingoItems, !m_bingoItems.empty()},
        {GoodsListType::BingoBoosters, !m_bingoBoosters.empty()},
        {GoodsListType::CollectiblesBooster, !m_collectiblesBoosters.empty()},
        {GoodsListType::Picker, !m_pickers.empty()},
    };
    for (const auto& [type, isThere] : order) {
        if (isThere)
            return {type, 0};
    }
    return {GoodsListType::FakeGoods, 0};
}

int64_t IMSGoodsList::GetAmount() const
{
    switch (GetTypeFromGoods().type) {
    case GoodsListType::Vouchers: {
        int64_t count = 0;
        for (const auto& group : m_vouchers)
            count += group.Count();
        return count;
    }
    case GoodsListType::Items:
        return Total(m_inventoryItems);
    case GoodsListType::FakeGoods:
        return Total(m_fakeGoods, &FakeGoods::m_quantity);
    case GoodsListType::Packs:
        return Total(m_packs, &PackModel::quantity);
    case GoodsListType::AdditionalCoins:
        return Total(m_additionalCoins, &AdditionalCoins::m_value);
    case GoodsListType::TopicalPoints:
        return Total(m_topicalItems, &TopicalItem::Amount);
    case GoodsListType::TopicalHearts:
        return Total(m_topicalHearts);
    case GoodsListType::MiniGameGems:
        return Total(m_gems, &MiniGameGem::Amount);
    case GoodsListType::MiniGameTickets:
        return Total(m_tickets, &MiniGameTicket::Amount);
    case GoodsListType::PassCrowns:
        return Total(m_crowns, &PassCrown::Amount);
    case GoodsListType::MonopolyRolls:
        return Total(m_monopolyRolls, &MonopolyRoll::Amount);
    case GoodsListType::BingoItems:
        return Total(m_bingoItems, &BingoItem::Amount);
    case GoodsListType::BingoBoosters:
        return Total(m_bingoBoosters, &BingoBooster::Amount);
    case GoodsListType::Picker:
        return Total(m_pickers, &Picker::Amount);
    default:
        return 1;
    }
}

PanelType IMSGoodsList::GetCurrentItemType() const
{
    const int32_t count = CountOfGoods();
    if (CoinsValue() <= 0)
        return count < 4 ? PanelType::Goods_Small : PanelType::Goods_Large;
    if (count == 0)
        return PanelType::Coins;
    return count < 4 ? PanelType::Coins_Goods_Small : PanelType::Coins_Goods_Large;
}

int32_t IMSGoodsList::KeepFirstPackOnly()
{
    if (m_packs.size() < 2)
        return 0;
    const auto removed = int32_t(m_packs.size() - 1);
    m_packs.resize(1);
    return removed;
}

void IMSGoodsList::MergePackModelsLists()
{
    std::vector<PackModel> merged;
    for (const PackModel& pack : m_packs) {
        const auto same =
            std::ranges::find_if(merged, [&](const PackModel& other) { return other.Equals(pack); });
        if (same == merged.end())
            merged.push_back(pack);
        else
            ++same->quantity;
    }
    m_packs = std::move(merged);
}

std::string IMSGoodsList::GetGoodName(GoodsListType goodType)
{
    static constexpr std::string_view names[] = {"Vouchers",
                                                 "Items",
                                                 "Goods",
                                                 "Packs",
                                                 "Decks",
                                                 "Additional Coins",
                                                 "Remove Ads",
                                                 "Topical Points",
                                                 "Loot Boxes",
                                                 "Topical Hearts",
                                                 "Coins",
                                                 "Gems",
                                                 "Tickets",
                                                 "Crowns",
                                                 "Dice",
                                                 "Brisko Tokens",
                                                 "Brisko Boosters",
                                                 "Album Boosters",
                                                 "Hammers",
                                                 ""};
    const auto index = size_t(goodType);
    if (index >= std::size(names))
        throw ArgumentError("goodType is out of range: " + std::to_string(int32_t(goodType)));
    return std::string(names[index]);
}

IMSGoodsList operator+(const IMSGoodsList& goods1, const IMSGoodsList& goods2)
{
    IMSGoodsList sum = IMSGoodsListUtils::MinimizeGoods(goods1);
    const IMSGoodsList more = IMSGoodsListUtils::MinimizeGoods(goods2);

    sum.m_coins = {Total(goods1.m_coins) + Total(goods2.m_coins)};
    Append(sum.m_inventoryItems, more.m_inventoryItems);
    Append(sum.m_additionalCoins, more.m_additionalCoins);
    Append(sum.m_pickers, more.m_pickers);
    AddPacks(sum.m_packs, more.m_packs);
    AddVouchers(sum.m_vouchers, more.m_vouchers);
    AddHearts(sum.m_topicalHearts, more.m_topicalHearts);
    AddById(sum.m_fakeGoods, more.m_fakeGoods, &FakeGoods::m_id, &FakeGoods::m_quantity);
    AddById(sum.m_gems, more.m_gems, &MiniGameGem::ID, &MiniGameGem::Amount);
    AddById(sum.m_tickets, more.m_tickets, &MiniGameTicket::ID, &MiniGameTicket::Amount);
    AddById(sum.m_crowns, more.m_crowns, &PassCrown::ID, &PassCrown::Amount);
    AddById(sum.m_bingoItems, more.m_bingoItems, &BingoItem::ID, &BingoItem::Amount);
    AddById(sum.m_bingoBoosters, more.m_bingoBoosters, &BingoBooster::ID, &BingoBooster::Amount);
    for (const CardDeckModel& deck : more.m_decks) {
        if (std::ranges::find(sum.m_decks, deck.ID, &CardDeckModel::ID) == sum.m_decks.end())
            sum.m_decks.push_back(deck);
    }
    if (!sum.m_removeAds.empty() && !more.m_removeAds.empty())
        sum.m_removeAds.front() = sum.m_removeAds.front() + more.m_removeAds.front();
    else
        Append(sum.m_removeAds, more.m_removeAds);

    const int64_t rolls = Total(sum.m_monopolyRolls, &MonopolyRoll::Amount) +
                          Total(more.m_monopolyRolls, &MonopolyRoll::Amount);
    sum.m_monopolyRolls.clear();
    if (rolls != 0)
        sum.m_monopolyRolls.push_back({rolls});

    // Add the kinds that the display copies leave out or merge.
    sum.m_collectiblesBoosters.clear();
    for (const IMSGoodsList* goods : {&goods1, &goods2}) {
        AddById(sum.m_collectiblesBoosters, goods->m_collectiblesBoosters, &CollectiblesBooster::ID,
                &CollectiblesBooster::Duration);
        AddById(sum.m_topicalItems, goods->m_topicalItems, &TopicalItem::ID, &TopicalItem::Amount);
        Append(sum.m_lootBoxes, goods->m_lootBoxes);
    }
    return sum;
}

}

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

// What an entry counts for in the amount of a list: a member of it, itself if it is a number, or nothing.
using Itself = std::identity;
struct Uncounted {};

template <class Entry, class Amount>
struct Kind {
    GoodsListType type;
    std::string_view name; // for the player
    std::vector<Entry> IMSGoodsList::*entries;
    Amount amount;
};

}

void IMSGoodsList::SetFirst(std::vector<int64_t>& amounts, int64_t value)
{
    if (amounts.empty())
        amounts.push_back(value);
    else
        amounts.front() = value;
}

// One row for each kind of goods except coins, in display order. Everything that this class does with all
// kinds follows from the rows.
template <class Visit>
void IMSGoodsList::VisitKinds(Visit visit)
{
    using L = IMSGoodsList;
    using enum GoodsListType;
    visit(Kind{Items, "Items", &L::m_inventoryItems, Itself()});
    visit(Kind{FakeGoods, "Goods", &L::m_fakeGoods, &common::FakeGoods::m_quantity});
    visit(Kind{Packs, "Packs", &L::m_packs, &PackModel::quantity});
    visit(Kind{Vouchers, "Vouchers", &L::m_vouchers, &VouchersGroup::Count});
    visit(Kind{Decks, "Decks", &L::m_decks, Uncounted()});
    visit(
        Kind{AdditionalCoins, "Additional Coins", &L::m_additionalCoins, &common::AdditionalCoins::m_value});
    visit(Kind{RemoveAds, "Remove Ads", &L::m_removeAds, Uncounted()});
    visit(Kind{TopicalPoints, "Topical Points", &L::m_topicalItems, &TopicalItem::Amount});
    visit(Kind{LootBoxes, "Loot Boxes", &L::m_lootBoxes, Uncounted()});
    visit(Kind{TopicalHearts, "Topical Hearts", &L::m_topicalHearts, Itself()});
    visit(Kind{MiniGameGems, "Gems", &L::m_gems, &MiniGameGem::Amount});
    visit(Kind{MiniGameTickets, "Tickets", &L::m_tickets, &MiniGameTicket::Amount});
    visit(Kind{MonopolyRolls, "Dice", &L::m_monopolyRolls, &MonopolyRoll::Amount});
    visit(Kind{PassCrowns, "Crowns", &L::m_crowns, &PassCrown::Amount});
    visit(Kind{BingoItems, "Bingo Balls", &L::m_bingoItems, &BingoItem::Amount});
    visit(Kind{BingoBoosters, "Bingo Boosters", &L::m_bingoBoosters, &BingoBooster::Amount});
    visit(Kind{CollectiblesBooster, "Album Boosters", &L::m_collectiblesBoosters, Uncounted()});
    visit(Kind{Picker, "Hammers", &L::m_pickers, &common::Picker::Amount});
}

template <class Visit>
void IMSGoodsList::VisitGoods(Visit visit) const
{
    VisitKinds([&](const auto& kind) { visit(kind, this->*kind.entries); });
}

IMSGoodsList::IMSGoodsList(const IMSGoodsList& goods) : m_coins(goods.m_coins)
{
    VisitKinds([&](const auto& kind) { this->*kind.entries = goods.*kind.entries; });
}

IMSGoodsList IMSGoodsList::Entry(GoodsListType type, int index) const
{
    IMSGoodsList single;
    VisitKinds([&](const auto& kind) {
        if (kind.type == type)
            (single.*kind.entries).push_back((this->*kind.entries).at(size_t(index)));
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
    VisitGoods([&](const auto&, const auto& entries) { count += int32_t(entries.size()); });
    return count;
}

std::vector<std::pair<GoodsListType, int32_t>> IMSGoodsList::GetGoodsTypeList() const
{
    std::vector<std::pair<GoodsListType, int32_t>> types;
    VisitGoods([&](const auto& kind, const auto& entries) {
        types.emplace_back(kind.type, int32_t(entries.size()));
    });
    return types;
}

IMSGoodsList::Leading IMSGoodsList::GetTypeFromGoods() const
{
    if (!m_packs.empty()) {
        const auto best = std::ranges::max_element(m_packs, {}, &PackModel::Rank);
        return {GoodsListType::Packs, best->Rank() > 0 ? int32_t(best - m_packs.begin()) : 0};
    }
    if (!m_decks.empty())
        return {GoodsListType::Decks, 0};
    if (!m_inventoryItems.empty())
        return {GoodsListType::Items, 0};
    // The others lead in the order of their types.
    auto leading = GoodsListType::Invalid;
    VisitGoods([&](const auto& kind, const auto& entries) {
        if (kind.type != GoodsListType::FakeGoods && !entries.empty())
            leading = std::min(leading, kind.type);
    });
    return {leading == GoodsListType::Invalid ? GoodsListType::FakeGoods : leading, 0};
}

int64_t IMSGoodsList::GetAmount() const
{
    const GoodsListType leading = GetTypeFromGoods().type;
    int64_t amount = 1;
    VisitGoods([&](const auto& kind, const auto& entries) {
        if constexpr (!std::is_same_v<decltype(kind.amount), Uncounted>)
            if (kind.type == leading) {
                amount = 0;
                for (const auto& entry : entries)
                    amount += std::invoke(kind.amount, entry);
            }
    });
    return amount;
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
    if (goodType == GoodsListType::CoinsGood)
        return "Coins";
    if (goodType == GoodsListType::Invalid)
        return "";
    std::optional<std::string> name;
    VisitKinds([&](const auto& kind) {
        if (kind.type == goodType)
            name = kind.name;
    });
    if (!name)
        throw ArgumentError("goodType is out of range: " + std::to_string(int32_t(goodType)));
    return *name;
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

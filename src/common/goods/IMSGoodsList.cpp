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

// --- Add adds the entries of a second list. Each matching one raises the amount of the first list's.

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

// Of kinds without a function of their own, each entry stays by itself.
template <class Entry>
void Add(std::vector<Entry>& entries, const std::vector<Entry>& more)
{
    entries.insert(entries.end(), more.begin(), more.end());
}

void Add(std::vector<CountedGoods>& goods, const std::vector<CountedGoods>& more)
{
    AddById(goods, more, &CountedGoods::ID, &CountedGoods::Amount);
}

void Add(std::vector<FakeGoods>& goods, const std::vector<FakeGoods>& more)
{
    AddById(goods, more, &FakeGoods::m_id, &FakeGoods::m_quantity);
}

void Add(std::vector<CollectiblesBooster>& boosters, const std::vector<CollectiblesBooster>& more)
{
    AddById(boosters, more, &CollectiblesBooster::ID, &CollectiblesBooster::Duration);
}

void Add(std::vector<PackModel>& packs, const std::vector<PackModel>& more)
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

void Add(std::vector<VouchersGroup>& groups, const std::vector<VouchersGroup>& more)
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

void Add(std::vector<CardDeckModel>& decks, const std::vector<CardDeckModel>& more)
{
    for (const CardDeckModel& deck : more)
        if (std::ranges::find(decks, deck.ID, &CardDeckModel::ID) == decks.end())
            decks.push_back(deck);
}

void Add(std::vector<RemoveAds>& ads, const std::vector<RemoveAds>& more)
{
    if (ads.empty())
        ads = more;
    else if (!more.empty())
        ads.front() = ads.front() + more.front();
}

void Add(std::vector<MonopolyRoll>& rolls, const std::vector<MonopolyRoll>& more)
{
    const int64_t sum = Total(rolls, &MonopolyRoll::Amount) + Total(more, &MonopolyRoll::Amount);
    rolls.clear();
    if (sum != 0)
        rolls.push_back({sum});
}

// What an entry counts for in the amount of a list: a member of it, itself if it is a number, or nothing.
using Itself = std::identity;
struct Uncounted {};

template <class Entry, class Amount>
struct Kind {
    GoodsListType type;
    std::string_view code; // on the wire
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

// One row for each kind of goods except coins, in display order. Everything that is done with all kinds
// follows from the rows (docs/store.md).
template <class Visit>
void IMSGoodsList::VisitKinds(Visit visit)
{
    using L = IMSGoodsList;
    using enum GoodsListType;
    visit(Kind{Items, "I", "Items", &L::m_inventoryItems, Itself()});
    visit(Kind{FakeGoods, "BF", "Goods", &L::m_fakeGoods, &common::FakeGoods::m_quantity});
    visit(Kind{Packs, "K", "Packs", &L::m_packs, &PackModel::quantity});
    visit(Kind{Vouchers, "V", "Vouchers", &L::m_vouchers, &VouchersGroup::Count});
    visit(Kind{Decks, "CD", "Decks", &L::m_decks, Uncounted()});
    visit(Kind{AdditionalCoins, "AC", "Additional Coins", &L::m_additionalCoins,
               &common::AdditionalCoins::m_value});
    visit(Kind{RemoveAds, "AR", "Remove Ads", &L::m_removeAds, Uncounted()});
    visit(Kind{TopicalPoints, "", "Topical Points", &L::m_topicalItems, &TopicalItem::Amount});
    visit(Kind{LootBoxes, "", "Loot Boxes", &L::m_lootBoxes, Uncounted()});
    visit(Kind{TopicalHearts, "PH", "Topical Hearts", &L::m_topicalHearts, Itself()});
    visit(Kind{MiniGameGems, "G", "Gems", &L::m_gems, &MiniGameGem::Amount});
    visit(Kind{MiniGameTickets, "T", "Tickets", &L::m_tickets, &MiniGameTicket::Amount});
    visit(Kind{MonopolyRolls, "MR", "Dice", &L::m_monopolyRolls, &MonopolyRoll::Amount});
    visit(Kind{PassCrowns, "PP", "Crowns", &L::m_crowns, &PassCrown::Amount});
    visit(Kind{BingoItems, "BI", "Bingo Balls", &L::m_bingoItems, &BingoItem::Amount});
    visit(Kind{BingoBoosters, "BB", "Bingo Boosters", &L::m_bingoBoosters, &BingoBooster::Amount});
    visit(Kind{CollectiblesBooster, "CB", "Album Boosters", &L::m_collectiblesBoosters, Uncounted()});
    visit(Kind{Picker, "PR", "Hammers", &L::m_pickers, &common::Picker::Amount});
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

bool IMSGoodsList::AddCounted(std::string_view code, int32_t id, int64_t amount)
{
    bool isAdded = false;
    VisitKinds([&](const auto& kind) {
        if (code.empty() || kind.code != code)
            return;
        auto& entries = this->*kind.entries;
        using Entry = typename std::remove_reference_t<decltype(entries)>::value_type;
        if constexpr (requires { Entry{id, amount}; })
            entries.push_back({id, amount});
        else if constexpr (requires { Entry{amount}; })
            entries.push_back({amount});
        else
            return; // An entry of this kind holds more than an amount.
        isAdded = true;
    });
    return isAdded;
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

IMSGoodsList IMSGoodsList::FirstPart(size_t parts) const
{
    IMSGoodsList part;
    VisitKinds([&](const auto& kind) {
        const auto& entries = this->*kind.entries;
        (part.*kind.entries)
            .assign(entries.begin(), entries.begin() + std::ptrdiff_t(entries.size() / parts));
    });
    return part;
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

std::string_view IMSGoodsList::CodeOf(GoodsListType type)
{
    std::string_view code;
    VisitKinds([&](const auto& kind) {
        if (kind.type == type)
            code = kind.code;
    });
    return code;
}

GoodsListType IMSGoodsList::TypeOf(std::string_view code)
{
    auto type = GoodsListType::Invalid;
    VisitKinds([&](const auto& kind) {
        if (!code.empty() && kind.code == code)
            type = kind.type;
    });
    return type;
}

IMSGoodsList operator+(const IMSGoodsList& goods1, const IMSGoodsList& goods2)
{
    IMSGoodsList sum;
    for (const IMSGoodsList* goods : {&goods1, &goods2}) {
        IMSGoodsList more = IMSGoodsListUtils::MinimizeGoods(*goods);
        // The display copy leaves these out or merges them.
        more.m_topicalItems = goods->m_topicalItems;
        more.m_lootBoxes = goods->m_lootBoxes;
        more.m_collectiblesBoosters = goods->m_collectiblesBoosters;
        IMSGoodsList::VisitKinds([&](const auto& kind) { Add(sum.*kind.entries, more.*kind.entries); });
    }
    if (!goods1.m_topicalHearts.empty() && !goods2.m_topicalHearts.empty())
        sum.m_topicalHearts = {int32_t(Total(sum.m_topicalHearts))};
    sum.m_coins = {Total(goods1.m_coins) + Total(goods2.m_coins)};
    return sum;
}

}

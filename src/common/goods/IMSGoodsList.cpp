/*
 * Counts, compares, copies, splits and sums bundles of goods through one table of kinds.
 * VisitKinds calls a generic visitor with a row for each kind, so the visitor is compiled for each
 * entry type; VisitGoods also hands it this list's entries of that kind. A row points to a member,
 * not to data, so the same row can read one list and write another. Coins have no row, and the
 * methods that need them treat them separately.
 */
#include "common/goods/IMSGoodsList.h"

#include "common/goods/IMSGoodsListUtils.h"

#include "engine/core/Error.h"

#include <numeric>

namespace common {

namespace {

template <class Entry, class Value>
int64_t Total(const std::vector<Entry>& entries, Value Entry::* value)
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
void AddById(std::vector<Entry>& entries, const std::vector<Entry>& more, Key Entry::* id,
             Amount Entry::* amount)
{
    // A new entry is added before the next one is looked up, so entries of `more` with the same id
    // also merge with each other. Fields other than the amount stay as in the first one.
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
    // Overload resolution prefers the plain functions below to this template, so a kind gets its
    // own rule just by having one. `more` must be another vector, since insert can't take
    // iterators into its own.
    entries.insert(entries.end(), more.begin(), more.end());
}

void Add(std::vector<CountedGoods>& goods, const std::vector<CountedGoods>& more)
{
    AddById(goods, more, &CountedGoods::id, &CountedGoods::amount);
}

void Add(std::vector<FakeGoods>& goods, const std::vector<FakeGoods>& more)
{
    AddById(goods, more, &FakeGoods::id, &FakeGoods::quantity);
}

void Add(std::vector<CollectiblesBooster>& boosters, const std::vector<CollectiblesBooster>& more)
{
    AddById(boosters, more, &CollectiblesBooster::id, &CollectiblesBooster::duration);
}

void Add(std::vector<PackModel>& packs, const std::vector<PackModel>& more)
{
    // The size of a pack counts as well as its rank: packs of equal rank with 3 and 5 cards stay
    // apart.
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
        // A group without vouchers gives nothing and would still count as an entry.
        if (group.vouchers.empty())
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
        if (std::ranges::find(decks, deck.id, &CardDeckModel::id) == decks.end())
            decks.push_back(deck);
}

void Add(std::vector<RemoveAds>& ads, const std::vector<RemoveAds>& more)
{
    // An empty list takes over the entries of the other. Otherwise the first entries of both are
    // joined by the operator of RemoveAds.
    if (ads.empty())
        ads = more;
    else if (!more.empty())
        ads.front() = ads.front() + more.front();
}

void Add(std::vector<MonopolyRoll>& rolls, const std::vector<MonopolyRoll>& more)
{
    const int64_t sum = Total(rolls, &MonopolyRoll::amount) + Total(more, &MonopolyRoll::amount);
    // The sum is taken before the entries go. One entry remains, or none if the sum is 0.
    rolls.clear();
    if (sum != 0)
        rolls.push_back({sum});
}

// What an entry counts for in the amount of a list: a member of it, itself if it is a number, or nothing.
using Itself = std::identity;
// Marks a kind without an amount. GivesSameAs and GetAmount test for it at compile time, since
// std::invoke couldn't call it.
struct Uncounted {};

// Returns what tells the sorts of a kind apart.
template <class Entry>
auto SortOf(const Entry& entry)
{
    // The first test that fits wins, so an entry with both a rank and an id is compared by rank.
    // Plain numbers have neither and give 0; GivesSameAs tells them apart by their amount.
    if constexpr (requires { entry.Rank(); })
        return entry.Rank();
    else if constexpr (requires { entry.vouchersValue; })
        return entry.vouchersValue;
    else if constexpr (requires { entry.id; })
        return entry.id;
    else
        return 0;
}

template <class Entry, class Amount>
struct Kind {
    GoodsListType type;
    std::string_view code; // on the wire
    std::string_view name; // for the player, where the content's own texts are missing
    // A pointer to the member, so that one row serves two lists at once, as in Entry or operator+.
    std::vector<Entry> IMSGoodsList::* entries;
    Amount amount;
};

}

void IMSGoodsList::SetCoinsValue(int64_t value)
{
    if (coins.empty())
        coins.push_back(value);
    else
        coins.front() = value;
}

// One row for each kind of goods except coins, in display order. Everything that is done with all kinds
// follows from the rows (docs/store.md).
template <class Visit>
void IMSGoodsList::VisitKinds(Visit visit)
{
    using L = IMSGoodsList;
    using enum GoodsListType;
    // The order of the rows is that of GetGoodsTypeList, and so of the icons in GoodsText.
    visit(Kind{Items, "I", "Items", &L::inventoryItems, Itself()});
    visit(Kind{FakeGoods, "BF", "Goods", &L::fakeGoods, &common::FakeGoods::quantity});
    visit(Kind{Packs, "K", "Card packs", &L::packs, &PackModel::quantity});
    visit(Kind{Vouchers, "V", "Vouchers", &L::vouchers, &VouchersGroup::Count});
    visit(Kind{Decks, "CD", "Card decks", &L::decks, Uncounted()});
    visit(Kind{AdditionalCoins, "AC", "Extra coins", &L::additionalCoins, &common::AdditionalCoins::value});
    visit(Kind{RemoveAds, "AR", "No ads", &L::removeAds, Uncounted()});
    visit(Kind{TopicalPoints, "", "Sheaves", &L::topicalItems, &TopicalItem::amount});
    visit(Kind{LootBoxes, "", "Chests", &L::lootBoxes, Uncounted()});
    visit(Kind{TopicalHearts, "PH", "Hearts", &L::topicalHearts, Itself()});
    visit(Kind{MiniGameGems, "G", "Gems", &L::gems, &MiniGameGem::amount});
    visit(Kind{MiniGameTickets, "T", "Tickets", &L::tickets, &MiniGameTicket::amount});
    visit(Kind{MonopolyRolls, "MR", "Rolls", &L::monopolyRolls, &MonopolyRoll::amount});
    visit(Kind{PassCrowns, "PP", "Crowns", &L::crowns, &PassCrown::amount});
    visit(Kind{BingoItems, "BI", "Bingo balls", &L::bingoItems, &BingoItem::amount});
    visit(Kind{BingoBoosters, "BB", "Bingo boosters", &L::bingoBoosters, &BingoBooster::amount});
    visit(Kind{CollectiblesBooster, "CB", "Album boosters", &L::collectiblesBoosters, Uncounted()});
    visit(Kind{Picker, "PR", "Hammers", &L::pickers, &common::Picker::amount});
}

template <class Visit>
void IMSGoodsList::VisitGoods(Visit visit) const
{
    VisitKinds([&](const auto& kind) { visit(kind, this->*kind.entries); });
}

IMSGoodsList::IMSGoodsList(const IMSGoodsList& goods) : coins(goods.coins)
{
    // A member without a row must be copied by hand here, as coins are.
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
        // Braces refuse narrowing, so an int64_t amount doesn't fit the int32_t entries of Items,
        // and the code "I" returns false. A new entry type that can be made from an id and an
        // amount is accepted without a change here.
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
        // An index out of range makes at() throw; a negative one turns into a huge size_t and
        // throws too. Coins have no row, so CoinsGood gives an empty list.
        if (kind.type == type)
            (single.*kind.entries).push_back((this->*kind.entries).at(size_t(index)));
    });
    return single;
}

int64_t IMSGoodsList::TotalCoinsValue() const
{
    return CoinsValue() + Total(additionalCoins, &AdditionalCoins::value);
}

int64_t IMSGoodsList::AllCoins() const
{
    // With coins of 100 and 50 and additional coins of 20 this gives 170, while TotalCoinsValue
    // gives 120.
    return Total(coins) + Total(additionalCoins, &AdditionalCoins::value);
}

int64_t IMSGoodsList::AllGems() const
{
    return Total(gems, &MiniGameGem::amount);
}

int32_t IMSGoodsList::CountOfGoods() const
{
    int32_t count = 0;
    VisitGoods([&](const auto&, const auto& entries) { count += int32_t(entries.size()); });
    return count;
}

bool IMSGoodsList::GivesSameAs(const IMSGoodsList& other) const
{
    bool isSame = CoinsValue() == other.CoinsValue();
    VisitGoods([&](const auto& kind, const auto& entries) {
        const auto isAlike = [&](const auto& a, const auto& b) {
            if constexpr (!std::is_same_v<decltype(kind.amount), Uncounted>)
                if (std::invoke(kind.amount, a) != std::invoke(kind.amount, b))
                    return false;
            return SortOf(a) == SortOf(b);
        };
        // The order of the entries doesn't matter but their split does: two entries of 1 ticket
        // differ from one of 2.
        isSame = isSame && std::ranges::is_permutation(entries, other.*kind.entries, isAlike);
    });
    return isSame;
}

std::vector<std::pair<GoodsListType, int32_t>> IMSGoodsList::GetGoodsTypeList() const
{
    std::vector<std::pair<GoodsListType, int32_t>> types;
    VisitGoods([&](const auto& kind, const auto& entries) {
        // Kinds without entries are listed too, with a count of 0.
        types.emplace_back(kind.type, int32_t(entries.size()));
    });
    return types;
}

IMSGoodsList::Leading IMSGoodsList::GetTypeFromGoods() const
{
    if (!packs.empty()) {
        // max_element returns the first of equals: ranks 2, 5 and 5 give index 1.
        const auto best = std::ranges::max_element(packs, {}, &PackModel::Rank);
        return {GoodsListType::Packs, best->Rank() > 0 ? int32_t(best - packs.begin()) : 0};
    }
    if (!decks.empty())
        return {GoodsListType::Decks, 0};
    if (!inventoryItems.empty())
        return {GoodsListType::Items, 0};
    // The others lead in the order of their types.
    auto leading = GoodsListType::Invalid;
    // Invalid is the last enumerator, so the other types are smaller and std::min can start from
    // it. A new type must go before it.
    VisitGoods([&](const auto& kind, const auto& entries) {
        if (kind.type != GoodsListType::FakeGoods && !entries.empty())
            leading = std::min(leading, kind.type);
    });
    return {leading == GoodsListType::Invalid ? GoodsListType::FakeGoods : leading, 0};
}

// Sums the leading kind only. Decks, being uncounted, give 1; a list of only coins gives 0,
// because FakeGoods leads it and has no entries.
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
    // Three entries are small and four are large. An empty list gets GoodsSmall.
    if (CoinsValue() <= 0)
        return count < 4 ? PanelType::GoodsSmall : PanelType::GoodsLarge;
    if (count == 0)
        return PanelType::Coins;
    return count < 4 ? PanelType::CoinsGoodsSmall : PanelType::CoinsGoodsLarge;
}

int32_t IMSGoodsList::KeepFirstPackOnly()
{
    // Without this, an empty list would get a default pack from resize(1).
    if (packs.size() < 2)
        return 0;
    const auto removed = int32_t(packs.size() - 1);
    packs.resize(1);
    return removed;
}

void IMSGoodsList::MergePackModelsLists()
{
    std::vector<PackModel> merged;
    for (const PackModel& pack : packs) {
        const auto same =
            std::ranges::find_if(merged, [&](const PackModel& other) { return other.Equals(pack); });
        if (same == merged.end())
            merged.push_back(pack);
        else
            ++same->quantity;
    }
    packs = std::move(merged);
}

IMSGoodsList IMSGoodsList::FirstPart(size_t parts) const
{
    IMSGoodsList part;
    VisitKinds([&](const auto& kind) {
        // Whole division: 7 entries in 3 parts give the first 2. `parts` must not be 0.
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
        // Without the test for an empty code, one would match the last row that has none,
        // LootBoxes.
        if (!code.empty() && kind.code == code)
            type = kind.type;
    });
    return type;
}

IMSGoodsList operator+(const IMSGoodsList& goods1, const IMSGoodsList& goods2)
{
    IMSGoodsList sum;
    // Both lists go through Add into an empty sum, so matching entries within one list merge as
    // well, by the rules of each Add.
    for (const IMSGoodsList* goods : {&goods1, &goods2}) {
        IMSGoodsList more = IMSGoodsListUtils::MinimizeGoods(*goods);
        // The display copy leaves these out or merges them.
        more.topicalItems = goods->topicalItems;
        more.lootBoxes = goods->lootBoxes;
        more.collectiblesBoosters = goods->collectiblesBoosters;
        IMSGoodsList::VisitKinds([&](const auto& kind) { Add(sum.*kind.entries, more.*kind.entries); });
    }
    // Add only puts hearts side by side. If both lists have some, they become one entry; if just
    // one has, its entries stay.
    if (!goods1.topicalHearts.empty() && !goods2.topicalHearts.empty())
        sum.topicalHearts = {int32_t(Total(sum.topicalHearts))};
    // Sums every entry of coins, so {100, 50} and {20} give {170}. Without coins the one entry is
    // 0.
    sum.coins = {Total(goods1.coins) + Total(goods2.coins)};
    return sum;
}

}

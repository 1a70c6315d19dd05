#pragma once

#include "common/decks/CardDeckModel.h"
#include "common/goods/GoodsItems.h"
#include "common/goods/VouchersGroup.h"

#include <vector>

namespace common {

enum class GoodsListType : int32_t {
    Vouchers,
    Items,
    FakeGoods,
    Packs,
    Decks,
    AdditionalCoins,
    RemoveAds,
    TopicalPoints,
    LootBoxes,
    TopicalHearts,
    CoinsGood,
    MiniGameGems,
    MiniGameTickets,
    PassCrowns,
    MonopolyRolls,
    BingoItems,
    BingoBoosters,
    CollectiblesBooster,
    Picker,
    Invalid,
};
ENUM_NAMES(GoodsListType, Vouchers, Items, FakeGoods, Packs, Decks, AdditionalCoins, RemoveAds, TopicalPoints,
           LootBoxes, TopicalHearts, CoinsGood, MiniGameGems, MiniGameTickets, PassCrowns, MonopolyRolls,
           BingoItems, BingoBoosters, CollectiblesBooster, Picker, Invalid)

// The layouts of a panel that shows goods. The names are those of its nodes, also in downloaded content.
enum class PanelType : int32_t { Coins, CoinsGoodsLarge, CoinsGoodsSmall, GoodsLarge, GoodsSmall };
inline const engine::EnumTable<PanelType>& NamesOf(PanelType)
{
    using enum PanelType;
    static const engine::EnumTable<PanelType> table(
        {Coins, CoinsGoodsLarge, CoinsGoodsSmall, GoodsLarge, GoodsSmall},
        "Coins, Coins_Goods_Large, Coins_Goods_Small, Goods_Large, Goods_Small");
    return table;
}

inline bool HasCoins(PanelType layout)
{
    return layout != PanelType::GoodsLarge && layout != PanelType::GoodsSmall;
}

// A bundle of goods: what a reward gives, an offer sells or an exchange costs. One list for each kind.
class IMSGoodsList {
public:
    IMSGoodsList() = default;
    // Copies only the goods, without the crossed-out price, factors or flags. It is explicit so that those
    // are not lost by accident; to pass a list on, share or move it.
    explicit IMSGoodsList(const IMSGoodsList& goods);
    IMSGoodsList(IMSGoodsList&&) = default;
    IMSGoodsList& operator=(IMSGoodsList&&) = default;

    int64_t CoinsValue() const { return coins.empty() ? 0 : coins.front(); }
    void SetCoinsValue(int64_t value);
    int64_t CrossedCoinsValue() const { return crossedCoins.empty() ? 0 : crossedCoins.front(); }
    int64_t TotalCoinsValue() const; // with the additional coins
    int64_t AllCoins() const;        // of every entry, with the additional coins
    int64_t AllGems() const;

    // Counts the entries other than coins. A group of vouchers counts as one.
    int32_t CountOfGoods() const;
    bool HasNonCoinsItems() const { return CountOfGoods() > 0; }
    bool IsEmpty() const { return CoinsValue() == 0 && !HasNonCoinsItems(); }
    // Whether both give the player the same, such as a prize and what a server has credited for it. How long
    // a time without advertisements lasts is not compared.
    bool GivesSameAs(const IMSGoodsList& other) const;
    // Returns the number of entries of each kind except coins, in display order.
    std::vector<std::pair<GoodsListType, int32_t>> GetGoodsTypeList() const;

    // Adds goods that are only an amount, by the server's code of their kind. Returns false if the code
    // stands for no such kind.
    bool AddCounted(std::string_view code, int32_t id, int64_t amount);
    // Returns a list that holds only one entry of a kind other than coins.
    IMSGoodsList Entry(GoodsListType type, int index) const;

    // The kind that represents the whole list. For a list of only coins it is FakeGoods.
    struct Leading {
        GoodsListType type;
        int32_t index; // of the best pack, if it is packs
    };
    Leading GetTypeFromGoods() const;
    int64_t GetAmount() const; // of that kind
    PanelType GetCurrentItemType() const;

    // Returns the number of packs that it removed.
    int32_t KeepFirstPackOnly();
    // Merges equal packs into one entry. It counts the entries, not the packs in them.
    void MergePackModelsLists();

    // Returns the first of several equal parts of all goods except coins, as of an offer with several levels.
    IMSGoodsList FirstPart(size_t parts) const;

    // The name of a whole kind. GoodsText names an entry, in the words of the content server.
    static std::string GetGoodName(GoodsListType goodType);
    // The server's code of a kind. It is empty for coins and for the kinds that no server sends.
    static std::string_view CodeOf(GoodsListType type);
    static GoodsListType TypeOf(std::string_view code); // Invalid for an unknown code

    std::vector<int64_t> coins; // the first is the bundle's amount
    std::vector<int64_t> crossedCoins;
    std::vector<VouchersGroup> vouchers;
    std::vector<FakeGoods> fakeGoods;
    std::vector<int32_t> inventoryItems;
    std::vector<PackModel> packs;
    std::vector<CardDeckModel> decks;
    std::vector<AdditionalCoins> additionalCoins;
    std::vector<RemoveAds> removeAds;
    std::vector<TopicalItem> topicalItems;
    std::vector<LootBox> lootBoxes;
    std::vector<int32_t> topicalHearts;
    std::vector<MiniGameGem> gems;
    std::vector<MiniGameTicket> tickets;
    std::vector<PassCrown> crowns;
    std::vector<MonopolyRoll> monopolyRolls;
    std::vector<BingoItem> bingoItems;
    std::vector<BingoBooster> bingoBoosters;
    std::vector<CollectiblesBooster> collectiblesBoosters;
    std::vector<Picker> pickers;
    bool mgap = false;            // a mini game follows the purchase
    bool purchaseMission = false; // the purchase counts for the purchase mission
    std::vector<float> factors;   // one for each entry of coins, when they came from the server

private:
    template <class Visit>
    static void VisitKinds(Visit visit);
    template <class Visit>
    void VisitGoods(Visit visit) const;

    friend IMSGoodsList operator+(const IMSGoodsList& goods1, const IMSGoodsList& goods2);
};

using GoodsPointer = std::shared_ptr<const IMSGoodsList>;

// Returns all goods of both lists, with matching entries summed. The result has one entry of coins, and no
// crossed-out price, factors or flags.
IMSGoodsList operator+(const IMSGoodsList& goods1, const IMSGoodsList& goods2);

}

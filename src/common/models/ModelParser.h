#pragma once

#include "common/goods/IMSGoodsList.h"
#include "common/rewards/Bonus.h"

namespace common {

// Parses the parts that many replies share: goods and vouchers.
//
//     const auto goods = ModelParser::ParseGoodsList(reply["rGs"]);
//
// Missing members read as 0, empty or none, and invalid data throws an Error. Each game has a derived parser
// for its own data.
class ModelParser {
public:
    using GoodsPointer = std::shared_ptr<IMSGoodsList>;
    using FilterPointer = std::shared_ptr<TableFilterData>;

    ModelParser(const ModelParser&) = delete;

    // Parses the filter that selects the tables on which something counts.
    static FilterPointer ParseTableFilterData(const Json& filter) { return Game().ReadTableFilter(filter); }

    // --- goods
    static GoodsPointer ParseGoodsList(const Json& goods);
    static GoodsPointer ParseNewGoodsList(const Json& lists); // merges all lists into one
    static std::vector<GoodsPointer> ParseMultipleGoodsLists(const Json& json);
    static void ParseGoods(const Json& entry, IMSGoodsList& result);
    static BonusAwarded ParseBonusAwarded(const Json& bonus);
    // Parses what a claim has brought. Offers may list several amounts of coins; here the player reads the
    // sum.
    static GoodsPointer ParsePrize(const Json& goods, int64_t moreCoins = 0);
    // Maps the server's code of goods to the kind by which views sort them.
    static const std::map<std::string_view, GoodsListType> goodsMapping;

    // --- one entry of a kind that is more than an amount
    static AdditionalCoins ParseAdditionalCoinsData(const Json& entry);
    static RemoveAds ParseRemoveAds(const Json& entry);
    static LootBox ParseLootBox(const Json& entry);
    static std::shared_ptr<CardDeckModel> ParseCardDeckModelData(const Json& deck);

    static VouchersGroup ParseVouchersGroup(const Json& voucher);

protected:
    ModelParser() { game = this; }
    virtual ~ModelParser() = default;

    static const ModelParser& Game() { return *game; }

private:
    virtual FilterPointer ReadTableFilter(const Json& filter) const = 0;

    static const ModelParser* game;
};

}

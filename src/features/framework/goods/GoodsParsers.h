#pragma once

#include "features/framework/goods/TollgroveGoodsList.h"

#include <map>

namespace features::framework {

// The kinds of goods by their codes. Every kind that a server may send is registered, in its source file:
//
//     [[maybe_unused]] const bool registered = GoodsRegistry::Add<GoodCoins, GoodGem>();
class GoodsRegistry {
public:
    template <class... Kinds>
    static bool Add()
    {
        (Makers().emplace(Kinds::goodsCode, [] { return GoodPointer(std::make_shared<Kinds>()); }), ...);
        return true;
    }
    static GoodPointer Make(std::string_view typeCode); // null for an unknown code

private:
    static std::map<std::string_view, GoodPointer (*)()>& Makers();
};

// Reads the goods of REST replies. An unknown kind of good is skipped. A good that can't be read fails the
// whole list with an Error, because a reward is never shown in part.
class TollgroveGoodsJsonParser {
public:
    static TollgroveGoodsList ParseGoodsList(const Json& goodsJsonArray);
    // Returns an empty list for a member that was not sent.
    static TollgroveGoodsList ParseOptionalGoods(const Json& goods)
    {
        return goods.IsArray() ? ParseGoodsList(goods) : TollgroveGoodsList();
    }
    static std::vector<TollgroveGoodsList> ParseMultipleGoodsLists(const Json& json);
};

// Reads the goods of game server messages, with the same rules.
class TollgroveGoodsParamsParser {
public:
    static TollgroveGoodsList ParseGoodsList(const CompositeParam& param);
    // Returns an empty list for an empty field.
    static TollgroveGoodsList ParseGoodsAt(const CompositeParam& fields, int index)
    {
        return fields.IsFullComp(index) ? ParseGoodsList(fields.GetComp(index)) : TollgroveGoodsList();
    }
    static std::vector<TollgroveGoodsList> ParseMultipleGoodsLists(const CompositeParam& param);
};

}

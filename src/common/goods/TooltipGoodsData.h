#pragma once

#include "common/goods/IMSGoodsList.h"

namespace common {

// The tooltip texts for one kind of goods.
struct TooltipGoodsData {
    static std::vector<TooltipGoodsData> Parse(const Json& texts);

    GoodsListType goodsType = GoodsListType::Vouchers;
    std::string id;
    std::string header;
    std::string headerMulti; // for several items
    std::string body;
    std::string bodyMulti;
    std::string bodySpecial;
    std::string type;
};

}

#include "common/goods/TooltipGoodsData.h"

#include "common/base/OrLeaveOut.h"

namespace common {

namespace {

// A tooltip's text has the code of its kind as its id, except for fake goods and wild cards.
GoodsListType TooltipType(std::string_view id, std::string_view type)
{
    if (type == "FakeGoods")
        return GoodsListType::FakeGoods;
    return IMSGoodsList::TypeOf(id == "KW" ? "K" : id);
}

}

std::vector<TooltipGoodsData> TooltipGoodsData::Parse(const Json& texts)
{
    return ReadReadable("tooltip", texts["goods"], [](const Json& text) {
        TooltipGoodsData goods{
            .id = text["id"].Text(),
            .header = text["header"].Text(),
            .headerMulti = text["headerMulti"].Text(),
            .body = text["body"].Text(),
            .bodyMulti = text["bodyMulti"].Text(),
            .bodySpecial = text["bodySpecial"].Text(),
            .type = text["type"].Text(),
        };
        goods.goodsType = TooltipType(goods.id, goods.type);
        return goods;
    });
}

}

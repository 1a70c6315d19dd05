#pragma once

#include "common/goods/IMSGoodsList.h"

namespace common {

// The tooltip texts for one kind of goods.
struct TooltipGoodsData {
    GoodsListType m_goodsType = GoodsListType::Vouchers;
    std::string m_id;
    std::string m_header;
    std::string m_headerMulti; // for several items
    std::string m_body;
    std::string m_bodyMulti;
    std::string m_bodySpecial;
    std::string m_type;
};

}

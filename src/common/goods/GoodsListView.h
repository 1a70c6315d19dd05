#pragma once

#include "common/goods/IMSGoodsList.h"
#include "engine/scene/Component.h"

namespace common {

// Shows a goods list. It sorts a copy: the list may be applied later, as it came.
class GoodsListView : public Component {
    COMPONENT(GoodsListView)

public:
    void SetGoods(const IMSGoodsList& goods);
    const IMSGoodsList& Goods() const { return m_iMSGoodsList; }

protected:
    virtual void SortInventoryItems() {}

    IMSGoodsList m_iMSGoodsList;

private:
    void SortAllGoods();
};

}

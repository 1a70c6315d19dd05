#pragma once

#include "common/models/IMSGoodsList.h"
#include "engine/scene/Component.h"

namespace common::views {

// Shows a goods list. It sorts a copy: the list may be applied later, as it came.
class GoodsListView : public engine::Component {
    COMPONENT(GoodsListView)

public:
    void SetGoods(const models::IMSGoodsList& goods);
    const models::IMSGoodsList& Goods() const { return m_iMSGoodsList; }

protected:
    virtual void SortInventoryItems() {}

    models::IMSGoodsList m_iMSGoodsList;

private:
    void SortAllGoods();
};

}

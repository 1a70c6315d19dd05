#pragma once

#include <memory>

namespace common {

class IMSGoodsList;

using GoodsPointer = std::shared_ptr<const IMSGoodsList>;

// Shows what a goods list holds. The views of the store know how.
class GoodsPanels {
public:
    virtual ~GoodsPanels() = default;
    virtual void SetData(const GoodsPointer& goods, bool showTooltip, bool fromClient,
                         bool dontReduceSize) = 0;
};

}

#pragma once

#include "cardGames/avatars/MAvatarView.h"
#include "dormant/common/base/SortingOrders.h"

namespace cardGames {

// Shifts the draw orders below an avatar, for items that bring canvases or particles with an order of their
// own.
struct AvatarSorting {
    static void OffsetSortingLayersToMinimum(const MAvatarView& avatar, int minimumOrder)
    {
        SortingOrders::SetMinimumSortingOrder(*avatar.Object(), minimumOrder);
    }
    static void OffsetSortingLayersToMaximum(const MAvatarView& avatar, int maximumOrder)
    {
        SortingOrders::SetMaximumSortingOrder(*avatar.Object(), maximumOrder);
    }
};

}

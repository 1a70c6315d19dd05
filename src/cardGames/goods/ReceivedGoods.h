#pragma once

namespace common {
class IMSGoodsList;
}

namespace cardGames {

// The extension point through which a feature learns that the player has received goods of its kind, such as
// album packs or dice. See docs/extension-points.md.
struct ReceivedGoods {
    // Raised once for each reward or purchase, after items, vouchers, decks and gems have been credited.
    static inline Event<const IMSGoodsList&> Added;
};

}

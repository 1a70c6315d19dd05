#pragma once

#include "common/goods/IMSGoodsList.h"

namespace common {

// The name and the explanation of a good. They come from the content server.
struct GoodsText {
    std::string name;
    std::string explanation;

    // Finds those of a list's only entry. `found` gets nullopt if there are none; it runs at once if the
    // texts have been loaded, and never if the owner is gone.
    using Found = std::function<void(const std::optional<GoodsText>&)>;
    static void Find(const IMSGoodsList& entry, GoodsListType type, const Owner* owner, Found found);

    // Writes a prize where a rich label has room for an amount: the given text for its coins or, if it has
    // none, the icon and the amount of each kind of goods. Empty if there is nothing.
    static std::string OfPrize(const IMSGoodsList& prize, std::string coins);
    static std::string OfPrize(const IMSGoodsList& prize); // <sprite=coin>12.3K

    // Returns the icon and the amount of each kind of goods.
    static std::string Icons(const IMSGoodsList& goods);
    // The coins, and then the icons of everything else. Empty if there is nothing.
    static std::string Everything(const IMSGoodsList& goods);

    // Returns that many stars, which tell how rare a card is.
    static std::string Stars(int count);

private:
    static std::optional<GoodsText> Of(const IMSGoodsList& entry, GoodsListType type);
};

}

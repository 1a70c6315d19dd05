#pragma once

namespace kits {

// A symbol on a strip of a reel, with an image and an animator.
class SlotItemScript final : public Component {
    COMPONENT(SlotItemScript)

public:
    void SetSlotItemImage(const std::string& itemName); // It also names the object after the symbol.
    void PlayWinAnimation();
};

}

#pragma once

#include "common/popups/PopupBase.h"

namespace cardGames {

// Tells the player that a chat message contained a forbidden word.
class RummyCensorshipPopupView final : public PopupBase {
    COMPONENT(RummyCensorshipPopupView)

public:
    static constexpr bool hasLargeAssets = true;

    void OnContinue() { HideThis(); }
};

}

#pragma once

#include "cardGames/lobby/BalanceCoinTextbox.h"

namespace cardGames {

// Raises parts of the lobby's header above the dim layer of popups and overlays while rewards fly to them.
// While a part is raised, its buttons can't be pressed.
class HeaderAbovePopups {
public:
    // These do nothing where the header is not covered. The place needs a canvas of its own.
    static void Raise(BalanceCoinTextbox::BalanceType balance);
    static void Raise(const Ref<SceneObject>& place);
    static void LowerAll();
};

}

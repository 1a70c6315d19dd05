/*
 * Registers the component whose view GoodsFlight::FlyIcons fills for a comet.
 */
#include "cardGames/rewards/ItemCometOverlay.h"

namespace cardGames {

REGISTER_COMPONENT(ItemCometOverlay, goodView)

}

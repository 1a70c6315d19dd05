/*
 * Builds a view's name from the game and the tutorial type and opens it; a view that doesn't open
 * is logged and returned as null.
 */
#include "rummy/tutorial/TutorialOverlays.h"

#include "cardGames/popups/OverlaysManager.h"
#include "common/base/Log.h"

namespace rummy {

Ref<OverlayBase> ShowTutorialOverlay(FTUEType type, GameType game)
{
    const std::string view = Format("{0}{1}Tutorial", game == GameType::Contract ? "Rummy51" : "", type);
    const auto overlay = OverlaysManager::Instance()->ShowView<OverlayBase>(view, true);
    if (!overlay)
        LogError("There is no introduction called " + view);
    return overlay;
}

}

#include "common/base/Log.h"
#include "rummy/popups/RummyOverlaysManager.h"

namespace rummy {

Ref<OverlayBase> RummyOverlaysManager::ShowFTUEOverlay(FTUEType type, GameType game)
{
    const std::string view = Format("{0}{1}Tutorial", game == GameType::Contract ? "Rummy51" : "", type);
    const auto overlay = ShowView<OverlayBase>(view, true);
    if (!overlay)
        LogError("Couldn't open FTUE because of missing reference");
    return overlay;
}

}

/*
 * Opens the popups and overlays that teach the rules. The game decides which: at a Rummy 51 table
 * a request for the guide ends in the rules popup instead.
 */
#include "common/base/Log.h"
#include "rummy/popups/RummyOverlaysManager.h"
#include "rummy/popups/RummyPopupManager.h"
#include "rummy/table/TableViews.h"
#include "rummy/tutorial/GameRulesPopup.h"
#include "rummy/tutorial/HowToPlayPopup.h"

namespace rummy {

void RummyPopupManager::ShowHowToPlayPopup()
{
    // The guide teaches gin, whose rules would mislead at a Rummy 51 table.
    if (TableViews::Rummy51())
        return ShowGameRules(AddMode::ShowAndRemove);
    Show<HowToPlayPopup>(AddMode::ShowAndRemove);
}

void RummyPopupManager::ShowGameRules(Mode mode)
{
    Show<GameRulesPopup>(mode);
}

Ref<OverlayBase> RummyOverlaysManager::ShowFTUEOverlay(FTUEType type, GameType game)
{
    // Contract with FirstGame gives "Rummy51FirstGameTutorial"; another game gives
    // "FirstGameTutorial".
    const std::string view = Format("{0}{1}Tutorial", game == GameType::Contract ? "Rummy51" : "", type);
    const auto overlay = ShowView<OverlayBase>(view, true);
    if (!overlay)
        LogError("Couldn't open FTUE because of missing reference");
    return overlay;
}

}

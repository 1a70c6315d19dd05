/*
 * Shows the end-of-game overlay with the outcome and the score. The table's background and icon
 * are added only if a table view exists; otherwise those fields keep their defaults.
 */
#include "cardGames/endGame/ModularEndGameOverlay.h"
#include "cardGames/table/TableViewBase.h"
#include "rummy/popups/RummyOverlaysManager.h"

namespace rummy {

Ref<ModularEndGameOverlay> RummyOverlaysManager::GetModularEndGame(EndAs endAs, bool isStarsMatch,
                                                                   std::pair<int, int> score)
{
    ModularEndGameOverlay::Result result{endAs, isStarsMatch, score};
    if (const auto table = TableViewBase::Instance()) {
        result.table = table->GetTableBG();
        result.tableIcon = table->GetTableIcon();
    }
    return Show<ModularEndGameOverlay>(false, {}, result);
}

}

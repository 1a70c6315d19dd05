/*
 * Fills in the data of a lobby button for contests, either locked with the level that opens them
 * or running with a click action.
 */
#include "dormant/cardGames/contests/ContestLobbyButtonDataBuilder.h"

#include "cardGames/contests/ContestsController.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "common/platform/analytics/AnalyticsController.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(ContestLobbyButtonDataBuilder)

bool ContestLobbyButtonDataBuilder::Fill(GenericLobbyButtonData& data)
{
    const auto contests = ContestsController::Instance();
    data.bottomText = "Contests";
    if (!contests->UserOverContestMinLevel()) {
        data.lobbyButtonNewState = LobbyButtonState::Locked;
        data.lockText = wording::Level(int(contests->OpeningLevel()));
        // Returning here leaves the click action unset, yet still reports the data as filled.
        return true;
    }
    data.lobbyButtonNewState = LobbyButtonState::Running;
    // The action captures nothing and looks up the controllers at the click, so it does not depend
    // on this builder or on the local pointer above.
    data.onClickAction = [] {
        CardGamesSoundsController::Instance()->buttonClicked();
        ContestsController::Instance()->ShowContestsPopup();
        AnalyticsController::Instance()->LogEvent("FooterBtn", {{"button", "Contests"}});
    };
    return true;
}

}

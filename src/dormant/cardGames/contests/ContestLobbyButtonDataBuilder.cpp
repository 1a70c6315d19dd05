#include "dormant/cardGames/contests/ContestLobbyButtonDataBuilder.h"

#include "cardGames/contests/ContestsController.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "common/platform/analytics/AnalyticsController.h"

namespace cardGames {

REGISTER_COMPONENT(ContestLobbyButtonDataBuilder)

bool ContestLobbyButtonDataBuilder::Fill(GenericLobbyButtonData& data)
{
    const auto contests = ContestsController::Instance();
    data.BottomText = "Contests";
    if (!contests->UserOverContestMinLevel()) {
        data.LobbyButtonNewState = LobbyButtonState::Locked;
        data.LockText = Format("LVL {0}", contests->Min_contests_level);
        return true;
    }
    data.LobbyButtonNewState = LobbyButtonState::Running;
    data.OnclickAction = [] {
        CardGamesSoundsController::Instance()->ButtonClicked();
        ContestsController::Instance()->ShowContestsPopup();
        AnalyticsController::Instance()->LogEvent("FooterBtn", {{"button", "Contests"}});
    };
    return true;
}

}

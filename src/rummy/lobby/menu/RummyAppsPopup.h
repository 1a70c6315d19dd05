#pragma once

#include "common/popups/PopupBase.h"
#include "rummy/lobby/menu/RummyAppsSideTab.h"

namespace rummy {

// Lists the studio's other games, and opens the page of the one that the player picks.
class RummyAppsPopup final : public PopupBase {
    COMPONENT(RummyAppsPopup)

public:
    using GameType = RummyAppsSideTab::GameType; // also the order of the rows

    static bool HasGames(); // with a page to open

    void OnClick(Ref<SceneObject> row);

protected:
    void OnCreated() override;

private:
    GameType m_gameType = GameType::Marrowfell; // this game, whose own row is hidden
};

}

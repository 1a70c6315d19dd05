#pragma once

#include "cardGames/popups/OverlaysManager.h"
#include "common/goods/IMSGoodsList.h"
#include "rummy/rules/CurrentGame.h"

namespace cardGames {
enum class EndAs;
struct QuestBoostAward;
class ModularEndGameOverlay;
}

namespace rummy {

// The tutorials at the table.
enum class FTUEType : int32_t {
    None,
    Classic,
    Pass,
    FirstGame,
    New,
    PassNew,
    SecondGameTapAndHold,
    SecondGameTapTap,
    AddCard,
    SwitchCard,
    SecondGame,
    ThirdGame,
    FourthGame
};
ENUM_NAMES(FTUEType, None, Classic, Pass, FirstGame, New, PassNew, SecondGameTapAndHold, SecondGameTapTap,
           AddCard, SwitchCard, SecondGame, ThirdGame, FourthGame)

// Opens the tutorials at the table. All other overlays open by type.
class RummyOverlaysManager final : public OverlaysManager {
    COMPONENT(RummyOverlaysManager)

public:
    static Ref<RummyOverlaysManager> Instance()
    {
        return OverlaysManager::Instance().As<RummyOverlaysManager>();
    }

    // The views are named "ClassicTutorial", "Rummy51FirstGameTutorial" and so on.
    Ref<OverlayBase> ShowFTUEOverlay(FTUEType type, GameType game = GameType::Gin);
};

}

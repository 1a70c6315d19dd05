#pragma once

#include "cardGames/popups/OverlayBase.h"
#include "rummy/rules/GameType.h"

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
    Knocking,
    FourthGame
};
ENUM_NAMES(FTUEType, None, Classic, Pass, FirstGame, New, PassNew, SecondGameTapAndHold, SecondGameTapTap,
           AddCard, SwitchCard, SecondGame, Knocking, FourthGame)

// Opens the overlay of a tutorial. The views are named "ClassicTutorial", "Rummy51FirstGameTutorial" and so
// on.
Ref<OverlayBase> ShowTutorialOverlay(FTUEType type, GameType game = GameType::Gin);

}

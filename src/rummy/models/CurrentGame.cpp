/*
 * Holds a replaceable source for the game type, and derives the ace rule from it.
 */
#include "rummy/models/CurrentGame.h"

namespace rummy::models {

std::function<GameType()> CurrentGameType = [] { return GameType::Gin; };

AceRankMeldMode CurrentMeldMode()
{
    return CurrentGameType() == GameType::Contract ? AceRankMeldMode::AceBoth : AceRankMeldMode::AceLow;
}

}

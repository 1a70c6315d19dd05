#include "rummy/rules/CurrentGame.h"

namespace rummy {

std::function<GameType()> CurrentGameType = [] { return GameType::Gin; };

AceRankMeldMode CurrentMeldMode()
{
    return CurrentGameType() == GameType::Contract ? AceRankMeldMode::AceBoth : AceRankMeldMode::AceLow;
}

}

/*
 * Reads the game from the model hub and derives the Ace rule from it; without a hub that is
 * AceLow, as for gin.
 */
#include "rummy/rules/CurrentGame.h"

#include "rummy/models/RummyModelManager.h"

namespace rummy {

GameType CurrentGameType()
{
    const auto models = RummyModelManager::Instance();
    return models ? models->GetCurrGameType() : GameType::Gin;
}

AceRankMeldMode CurrentMeldMode()
{
    return CurrentGameType() == GameType::Contract ? AceRankMeldMode::AceBoth : AceRankMeldMode::AceLow;
}

}

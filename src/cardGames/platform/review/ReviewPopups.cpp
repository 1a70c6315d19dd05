/*
 * Opens the rating popup if the player has a RateUs bonus that is marked as entitled, and
 * otherwise leaves only a line in the log.
 */
#include "cardGames/models/ModelManager.h"
#include "cardGames/platform/review/RateUsPopup.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "common/base/Log.h"

namespace cardGames {

void CardGamesPopupManager::ShowRateQuestionPopup()
{
    const auto bonus = ModelManager::Instance()->FindBonus(BonusTypes::RateUs, 0);
    if (!bonus)
        return Log("You are not entitled to rate us bonus so its not shown");
    Log(std::string("bonus.IsEntitled ") + (bonus->isEntitled ? "True" : "False"));
    if (bonus->isEntitled)
        Show<RateUsPopup>(AddMode::DontShowIfPopupShown);
}

}

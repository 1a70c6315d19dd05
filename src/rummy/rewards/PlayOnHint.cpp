/*
 * Chooses one hint each time the label is enabled, trying the ways in a fixed order: the daily
 * bonus, the hourly bonus, then a table found for the player's coins. The first that applies wins,
 * and a general sentence remains if none does.
 */
#include "rummy/rewards/PlayOnHint.h"

#include "foundation/Wording.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/startup/TableJoiner.h"

namespace rummy {

REGISTER_COMPONENT(PlayOnHint)

namespace {

std::string WayToPlayOn()
{
    const auto models = ModelManager::Instance();
    const auto daily = models->FindBonus(Bonus::BonusTypes::Daily, 0);
    if (daily && daily->isEntitled)
        return "Your daily bonus is waiting in the lobby.";
    const auto hourly =
        std::dynamic_pointer_cast<HourlyBonus>(models->FindBonus(Bonus::BonusTypes::Hourly, 0));
    // A bonus that falls due at this very moment already counts as waiting.
    if (hourly && hourly->NextBonusTime() <= DateTime::LocalNow())
        return "Your hourly bonus is waiting in the lobby.";
    if (const auto table =
            models->user ? TableJoiner::FindDearestTableWithin(models->user->GetCoins()) : nullptr)
        return Format("You can sit down at a table with a buy-in of {0}.", wording::Amount(table->buyIn));
    return "The bonuses in the lobby are always free.";
}

}

void PlayOnHint::OnEnabled()
{
    Get<ui::LabelBase>()->SetText(WayToPlayOn());
}

}

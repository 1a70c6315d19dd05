/*
 * Reads and writes the stored values of the rummy games under fixed keys. They go to three places:
 * the OfPlayer methods take the tab and the card faces, Store() takes the last stock card, and
 * ServerPlayerStateController takes the counts of games.
 */
#include "rummy/services/RummyStateController.h"

#include "cardGames/services/ServerPlayerStateController.h"
#include "common/base/LowerCase.h"

#include "engine/scene/Members.h"

namespace rummy {

namespace {

constexpr const char* topDeckCard = "LastSeenTopDeckCard";

std::string GamesOf(Variant variant)
{
    // The enumerator's name is part of the key, as in "VariantNumberOfGamesPlayedPhase10", so
    // renaming an enumerator loses its stored count.
    return "VariantNumberOfGamesPlayed" + engine::NameOf(variant);
}

}

REGISTER_COMPONENT(RummyStateController)

std::string RummyStateController::GetLastTabTitle() const
{
    // Lowered on reading as well, so a value stored in mixed case still compares equal.
    return LowerCase(TextOfPlayer("LastTab", "regular"));
}

void RummyStateController::SetLastTabTitle(const std::string& title)
{
    SetOfPlayer("LastTab", LowerCase(title));
}

bool RummyStateController::GetUseAlternativeCardFaces() const
{
    return IntOfPlayer("useAlt") == 1;
}

void RummyStateController::SetUseAlternativeCardFaces(bool use)
{
    SetOfPlayer("useAlt", use);
}

std::string RummyStateController::GetLastSeenTopDeckCard() const
{
    return Store().Text(topDeckCard);
}

void RummyStateController::SetLastSeenTopDeckCard(Card card)
{
    Store().Set(topDeckCard, card.ToString());
    Store().Save();
}

void RummyStateController::ResetLastSeenTopDeckCard()
{
    Store().Delete(topDeckCard);
}

int RummyStateController::GetVariantNumberOfGamesPlayed(Variant variant) const
{
    return ServerPlayerStateController::Instance()->GetInt(GamesOf(variant), 0);
}

void RummyStateController::SetVariantNumberOfGamesPlayed(Variant variant)
{
    // Reads the count and writes it back one higher; a variant without a count starts from 0 and
    // gets 1.
    ServerPlayerStateController::Instance()->Set(GamesOf(variant),
                                                 GetVariantNumberOfGamesPlayed(variant) + 1);
}

}

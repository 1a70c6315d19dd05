/*
 * Reads and writes small remembered values, each getter and setter pair sharing one key. They live
 * in three places: the tab and the alternative faces are kept per player, the face style and the
 * last top card in Store(), and the counts of games in PlayerStateOnServer.
 */
#include "rummy/controllers/RummyStateController.h"

#include "common/ServerPlayerState.h"
#include "common/utils/LowerCase.h"

#include "engine/scene/Members.h"

namespace rummy::controllers {

using common::PlayerStateOnServer;
using common::utils::LowerCase;

namespace {

constexpr const char* CardFaces = "cardsStyleName";
constexpr const char* TopDeckCard = "LastSeenTopDeckCard";

std::string GamesOf(models::Variant variant)
{
    // The variant's name is part of the stored key, so a variant that is renamed would start again
    // from zero.
    return "VariantNumberOfGamesPlayed" + engine::NameOf(variant);
}

}

REGISTER_COMPONENT(RummyStateController)

void RummyStateController::Describe(engine::Members<RummyStateController>&) {}

std::string RummyStateController::GetLastTabTitle() const
{
    // Lower case on reading as well as on writing lets callers compare titles without regard to
    // how they were stored. With nothing stored, the answer is "regular".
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

std::string RummyStateController::GetLastUsedCardFaces() const
{
    return Store().Text(CardFaces);
}

void RummyStateController::SetLastUsedCardFaces(const std::string& cardsStyleName)
{
    Store().Set(CardFaces, cardsStyleName);
}

std::string RummyStateController::GetLastSeenTopDeckCard() const
{
    return Store().Text(TopDeckCard);
}

void RummyStateController::SetLastSeenTopDeckCard(Card card)
{
    Store().Set(TopDeckCard, card.ToString());
    Store().Save();
}

void RummyStateController::ResetLastSeenTopDeckCard()
{
    Store().Delete(TopDeckCard);
}

int RummyStateController::GetVariantNumberOfGamesPlayed(models::Variant variant) const
{
    return PlayerStateOnServer.GetInt(GamesOf(variant), 0);
}

void RummyStateController::SetVariantNumberOfGamesPlayed(models::Variant variant)
{
    // The argument picks the counter and is not a count: a variant without an entry goes from the
    // default 0 to 1.
    PlayerStateOnServer.Set(GamesOf(variant), GetVariantNumberOfGamesPlayed(variant) + 1);
}

}

#include "rummy/controllers/RummyStateController.h"

#include "cardGames/models/ModelManager.h"

#include "common/ServerPlayerState.h"
#include "common/utils/LowerCase.h"

#include "engine/data/Preferences.h"

namespace rummy::controllers {

using common::PlayerStateOnServer;
using common::utils::LowerCase;
using engine::data::Preferences;

namespace {

constexpr const char* CardFaces = "cardsStyleName";
constexpr const char* TopDeckCard = "LastSeenTopDeckCard";

// Players on one device have their own values.
std::string OfPlayer(const std::string& key)
{
    using cardGames::models::ModelManager;
    return ModelManager::IsUserIDSet()
               ? std::to_string(ModelManager::Instance()->m_user->m_user_id) + "_" + key
               : key;
}

std::string GamesOf(models::Variant variant)
{
    return "VariantNumberOfGamesPlayed" + engine::NameOf(variant);
}

}

std::string RummyStateController::GetLastTabTitle()
{
    return LowerCase(Preferences::Instance().Text(OfPlayer("LastTab"), "regular"));
}

void RummyStateController::SetLastTabTitle(const std::string& title)
{
    Preferences::Instance().Set(OfPlayer("LastTab"), LowerCase(title));
}

bool RummyStateController::GetUseAlternativeCardFaces()
{
    return Preferences::Instance().Int(OfPlayer("useAlt")) == 1;
}

void RummyStateController::SetUseAlternativeCardFaces(bool use)
{
    Preferences::Instance().Set(OfPlayer("useAlt"), use);
}

std::string RummyStateController::GetLastUsedCardFaces()
{
    return Preferences::Instance().Text(CardFaces);
}

void RummyStateController::SetLastUsedCardFaces(const std::string& cardsStyleName)
{
    Preferences::Instance().Set(CardFaces, cardsStyleName);
}

std::string RummyStateController::GetLastSeenTopDeckCard()
{
    return Preferences::Instance().Text(TopDeckCard);
}

void RummyStateController::SetLastSeenTopDeckCard(Card card)
{
    Preferences::Instance().Set(TopDeckCard, card.ToString());
    Preferences::Instance().Save();
}

void RummyStateController::ResetLastSeenTopDeckCard()
{
    Preferences::Instance().Delete(TopDeckCard);
}

int RummyStateController::GetVariantNumberOfGamesPlayed(models::Variant variant)
{
    return PlayerStateOnServer.GetInt(GamesOf(variant), 0);
}

void RummyStateController::SetVariantNumberOfGamesPlayed(models::Variant variant)
{
    PlayerStateOnServer.Set(GamesOf(variant), GetVariantNumberOfGamesPlayed(variant) + 1);
}

}

/*
 * Compares properties of the signed-in player or the current album with configured limits and
 * hides the object if the comparisons hold. GetPropertyValue supplies a number or nothing,
 * Condition::IsMet compares it, and OnCreated combines the results. The check runs once, at
 * creation, so a later change of the player does not bring the object back or hide it.
 */
#include "dormant/cardGames/lobby/TurnOffThisObject.h"

#include "cardGames/albums/CardGamesCollectiblesController.h"
#include "cardGames/lobby/LobbyContext.h"
#include "foundation/DateUtils.h"

namespace cardGames {

REGISTER_COMPONENT(TurnOffThisObject, m_conditions)

namespace {

using UserProperty = TurnOffThisObject::UserProperty;

std::optional<int> GetPropertyValue(UserProperty property)
{
    constexpr int64_t secondsPerDay = 24 * 3600;
    const auto player = SignedInPlayer();
    const auto albums = CardGamesCollectiblesController::Instance();
    // The controller may be absent, in which case the album properties count as unknown while the
    // others still work.
    const auto album = albums ? albums->GetCurrentAlbum() : nullptr;
    if (!player)
        return std::nullopt;
    switch (property) {
    case UserProperty::NumberOfPurchases:
        return player->numberOfPurchases;
    case UserProperty::UVS:
        return player->uvsLevel;
    case UserProperty::Level:
        return player->GetLevel();
    case UserProperty::AlbumDay:
        // The start date lies behind, so its seconds are negative and the sign is turned. A start
        // 36 hours ago gives 129600 / 86400, cut to 1, so the first day is day 0.
        return album ? std::optional(int(-DateUtils::TotalSeconds(album->startDate) / secondsPerDay))
                     : std::nullopt;
    case UserProperty::AlbumDaysLeft:
        // Part days are dropped here too: with 36 hours left the value is 1, and in the last 24
        // hours it is 0.
        return album ? std::optional(int(DateUtils::TotalSeconds(album->endDate) / secondsPerDay))
                     : std::nullopt;
    }
    return std::nullopt;
}

}

REGISTER_RECORD(TurnOffThisObject::Condition, property, is, than)

bool TurnOffThisObject::Condition::IsMet() const
{
    const std::optional<int> value = GetPropertyValue(property);
    if (!value)
        return false;
    switch (is) {
    case CompareType::Smaller:
        return *value < than;
    case CompareType::SmallerOrEqual:
        return *value <= than;
    case CompareType::Equal:
        return *value == than;
    case CompareType::BiggerOrEqual:
        return *value >= than;
    case CompareType::Bigger:
        return *value > than;
    }
    return false;
}

void TurnOffThisObject::OnCreated()
{
    // An absent list leaves the object visible, whereas a list that is present but empty hides it,
    // since all_of holds for no elements.
    if (m_conditions && std::ranges::all_of(*m_conditions, &Condition::IsMet))
        Object()->SetActive(false);
}

}

/*
 * Deactivates its object on creation if all configured conditions on the signed-in player hold.
 * The check runs once, so a later purchase or level-up neither hides the object nor brings it
 * back.
 */
#include "cardGames/lobby/TurnOffThisObject.h"

#include "cardGames/lobby/LobbyContext.h"

namespace cardGames {

REGISTER_COMPONENT(TurnOffThisObject, m_conditions)

namespace {

using UserProperty = TurnOffThisObject::UserProperty;

std::optional<int> GetPropertyValue(UserProperty property)
{
    const auto player = SignedInPlayer();
    if (!player)
        return std::nullopt;
    switch (property) {
    case UserProperty::NumberOfPurchases:
        return player->numberofPurchases;
    case UserProperty::UVS:
        return player->m_uvs_level;
    case UserProperty::Level:
        return player->GetLevel();
    case UserProperty::AlbumDay:
    case UserProperty::AlbumDaysLeft:
        break; // These have a value only while an album is live.
    }
    return std::nullopt;
}

}

REGISTER_RECORD(TurnOffThisObject::Condition, property, _is, than)

bool TurnOffThisObject::Condition::IsMet() const
{
    // Without a signed-in player there is no value, and the condition counts as unmet whatever the
    // comparison is, so the object stays.
    const std::optional<int> value = GetPropertyValue(property);
    if (!value)
        return false;
    switch (_is) {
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
    // With the conditions level at least 10 and purchases equal to 0, a player at level 12 with
    // one purchase still keeps the object.
    if (m_conditions && std::ranges::all_of(*m_conditions, &Condition::IsMet))
        Object()->SetActive(false);
}

}

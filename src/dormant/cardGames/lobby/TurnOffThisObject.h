#pragma once

#include "engine/core/Enum.h"

namespace cardGames {

// Hides its object when it is created, if all its conditions on the player hold.
class TurnOffThisObject final : public Component {
    COMPONENT(TurnOffThisObject)

public:
    enum class UserProperty { NumberOfPurchases = 1, UVS, Level, AlbumDay, AlbumDaysLeft };
    enum class CompareType { Smaller, SmallerOrEqual, Equal, BiggerOrEqual, Bigger };

    struct Condition {
        static const engine::MemberLists& Members();
        // A condition on a value that is not known does not hold.
        bool IsMet() const;

        UserProperty property = UserProperty::Level;
        CompareType is = CompareType::Equal;
        int than = 0;
    };

protected:
    void OnCreated() override;

private:
    std::optional<std::vector<Condition>> m_conditions;
};
ENUM_NAMES(TurnOffThisObject::UserProperty, NumberOfPurchases, UVS, Level, AlbumDay, AlbumDaysLeft)
ENUM_NAMES(TurnOffThisObject::CompareType, Smaller, SmallerOrEqual, Equal, BiggerOrEqual, Bigger)

}

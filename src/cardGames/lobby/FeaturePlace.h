#pragma once

#include "cardGames/services/Registry.h"

namespace cardGames {

// A place in a view that several features share. When the shared view is created, the place is filled with
// the view that its feature has added, and without one it stays empty.
//
//     FeaturePlace::Views.Add(this, FeaturePlace::Of::Piggy, Template::Find("piggy/PiggyHeaderView"));
class FeaturePlace final : public Component {
    COMPONENT(FeaturePlace)

public:
    enum class Of {
        Piggy, // in the header of the lobby and of the results
        // In the strip beside the game, where the view carries a MetaPanel.
        Quest,
        Topical,
        DailyMissions,
        Monopoly,
        Picker,
        BattlePass,
        // At the left edge of the table, where a running contest keeps the race away. The contest's panel
        // stays above the results, and the race has another banner there.
        Contest,
        Race,
        RaceResults,
    };
    static inline Registry<Of, TemplatePointer> Views;

protected:
    void OnCreated() override;

private:
    Of m_of{};
};

ENUM_NAMES(FeaturePlace::Of, Piggy, Quest, Topical, DailyMissions, Monopoly, Picker, BattlePass, Contest,
           Race, RaceResults)

}

#pragma once

#include "cardGames/lobby/MetaType.h"
#include "rummy/marketing/OfferedTable.h"

namespace cardGames {
class MultimetaRewardView;
class MultimetaRewardViewItem;
}

namespace rummy {

// Puts the marks of features on the tables of downloaded content, and keeps them current. Each place gets one
// mark, which is shown while its feature counts at the table (docs/marketing.md lists the places).
class OfferedTableMarks final : public Component {
    COMPONENT(OfferedTableMarks)

public:
    // The zone's template tells the layouts of quest offers from the usual one.
    static void Attach(const Ref<SceneObject>& content, OfferedTables tables, std::string_view templateId);

    // Carries the content's "BoosterTimerPlaceholder", for the albums to put their timer into.
    static inline Event<const Ref<SceneObject>&> BoosterTimerPlaced;
    // Carries each "Contest_Hat" of the content with its table, for the contests to put their hat into.
    static inline Event<const Ref<SceneObject>&, const std::shared_ptr<RummySitAndGoMatch>&> ContestHatPlaced;

private:
    struct Mark {
        size_t table;
        Ref<MultimetaRewardViewItem> view;
        Ref<SceneObject> ownPlace{};  // is shown together with the mark
        Ref<SceneObject> otherwise{}; // is shown while the mark is not
    };
    struct Rewards {
        size_t table;
        Ref<MultimetaRewardView> view;
        Ref<SceneObject> with;
        Ref<SceneObject> without;
    };

    // Returns false if the content has no such place.
    bool AddMedals(std::string_view placeName, const MetaType& feature);
    void AddToIconRows(const MetaType& feature);
    void AddCollectibles(size_t placesPerTable);
    void AddRewards();
    void PlaceBoosterTimer();
    void Update();

    OfferedTables m_tables;
    std::vector<Mark> m_marks;
    std::vector<Rewards> m_rewards;
};

}

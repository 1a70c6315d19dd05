#pragma once

#include "cardGames/lobby/MetaType.h"
#include "cardGames/services/Registry.h"

namespace cardGames {

class Match;

// What a feature shows on a table offer that counts for it.
struct TableMark {
    SpritePointer icon{};
    SpritePointer backdrop{}; // Drawn behind the icon, such as the wings of a quest boost.
    float amount = 0;         // The factor on the feature's items. With 0 the mark is only an icon.
    int guaranteedPacks = 0;  // Album packs that every match at the table brings.
    // A mark that needs more than an icon and an amount brings its own view, and fills it in `show`.
    TemplatePointer view{};
    std::function<void(const Ref<SceneObject>& view)> show{};
};

// The extension point through which features mark table offers (docs/extension-points.md).
class TableMarks {
public:
    static constexpr auto badge = "lobby/marks/Badge"; // in the reward strip
    static constexpr auto medal = "lobby/marks/Medal"; // on the edge of the tile

    // Where a feature's marks are drawn.
    struct Look {
        std::string view{};          // the badge or the medal
        int position = 0;            // among the others of that view
        std::string placeInOffers{}; // the node that downloaded offers keep for this medal, if they have one
    };
    // A source returns nullopt for an offer that does not count for its feature.
    using Source = std::function<std::optional<TableMark>(const Match& offer)>;

    static void Add(const Owner* owner, MetaType feature, Look look, Source source)
    {
        s_features.Add(owner, std::move(feature), {std::move(look), std::move(source)});
        Changed.Raise();
    }

    static std::optional<TableMark> Of(const MetaType& feature, const Match& offer)
    {
        const auto* found = s_features.Find(feature);
        return found ? found->second(offer) : std::nullopt;
    }

    static std::vector<std::pair<MetaType, Look>> DrawnWith(std::string_view view); // by position

    // A source would answer differently. Each Feature::OnData raises this.
    static inline Event<> Changed;

private:
    static inline Registry<MetaType, std::pair<Look, Source>> s_features;
};

}

#pragma once

#include "cardGames/lobby/MetaType.h"
#include "cardGames/services/MetaFeatureService.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"

#include <memory>
#include <string>
#include <vector>

namespace engine::ui {
class LineGroup;
}

namespace cardGames {

// A feature's panel in the strip beside the game.
class MetaPanel {
public:
    virtual ~MetaPanel() = default;

    // Returns whether the feature has something to show for the current match.
    virtual bool IsLive() const = 0;
    // Called when the panel is shown for a match, and again when the table was fetched.
    virtual void OnRound(bool /*isFromLoseFocus*/) {}
    // Hides the counter of prizes that wait to be collected.
    virtual void HideUnclaimedNotification() {}
    // Called when the results of the match open, which the strip lies above.
    virtual void OnResults() {}
    // Called when the table was rebuilt. It shows the current state, without a tooltip.
    virtual void UpdateModel() {}
};

// A place in the strip, which holds one panel. A feature's description gives it these values.
class StripPlace final : public Component {
    COMPONENT(StripPlace)

public:
    int position = 0;
    int number = -1;
    bool isForResults = false;
};

// The strip of small panels beside the game. It has a place for each feature that describes a panel, and for
// two marketing banners. It chooses those that are shown when a match begins, and again when its table was
// fetched. They stay beside the results of the match, where some more may join them.
//
// One tooltip is open at a time. A panel that opens one raises OnCloseClicked before, and turns on the
// catcher that closes it when the player presses elsewhere.
class TableBannerView final : public Component, public SingleInstance<TableBannerView> {
    COMPONENT(TableBannerView)

public:
    void Init(bool isFromLoseFocus); // for a table that was fetched, or else for a new match
    void ResetPanels();
    void TurnOff();
    static bool IsNoMetaYet(); // beginners learn the game first

    Event<> OnCloseClicked;
    // Exists while a panel tells something by itself when a match begins. The next one waits for its end.
    std::weak_ptr<void> speaking;
    void HandleBannerClearButton(bool show);
    void OnCloseTooltip();
    void CloseAllTooltips();
    // Moves a tooltip that would hide the piles.
    void PlaceTooltip(SceneObject& tooltip) const;

    // Returns null while the strip doesn't show the feature's panel.
    Ref<SceneObject> HolderOf(const MetaType& feature) const;
    // Returns null if the feature has no panel here.
    template <class Panel>
    Ref<Panel> PanelOf(const MetaType& feature) const
    {
        const auto place = PlaceOf(feature);
        return place ? place->GetBelow<Panel>(true) : nullptr;
    }

protected:
    void OnCreated() override;

private:
    using State = MetaFeatureService::PlayerGameState;

    void AddPlaces();
    Ref<SceneObject> PlaceOf(const MetaType& feature) const; // or null
    // Returns the places that may be filled, the first one first.
    std::vector<Ref<StripPlace>> PlacesFor(State state) const;
    bool Fill(SceneObject& place, bool isFromLoseFocus); // if its panel is live
    int CountFilled() const;
    void SetPanels(State state, bool isFromLoseFocus, const Ref<StripPlace>& only = nullptr);
    void TurnToResults();

    std::vector<Ref<StripPlace>> m_places; // in their order
    Ref<ui::LineGroup> m_bannerContainer;
    Vector2 m_holderStartingLocation;
    Ref<SceneObject> m_closeBanner;
    bool m_isInRound = false; // A feature that answers late takes a free place.
    float m_tooltipLimit =
        0; // the piles' left edge from the middle of the table, if they lie below the strip
};

}

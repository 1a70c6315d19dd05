#pragma once

#include "cardGames/views/OverlayBase.h"
#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "engine/core/Instance.h"
#include "engine/scene/Template.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine::ui {
class CanvasGroup;
}

namespace cardGames::controllers {

using views::OverlayBase;
using views::OverlayClosedDelegate;

// Shows views that cover the screen, several at once and without a queue. While there is one, nothing
// beneath takes input. Overlays are asked for by name: the manager's template lists them.
class OverlaysManager : public engine::Component, public engine::SingleInstance<OverlaysManager> {
    COMPONENT(OverlaysManager)

public:
    // What the lobby introduces to a new player, once each.
    enum class Introduction {
        DailyMission,
        Topical,
        MiniGame,
        GamePass,
        Monopoly,
        Picker,
        Bingo,
        Race,
        Album
    };

    engine::Event<bool> OnOverlayShown; // one came, or the last has gone

    // `first` puts it behind those that are there.
    void ShowOverlay(const engine::Ref<engine::SceneObject>& overlay, bool first,
                     OverlayClosedDelegate closed = {});
    // Makes it by its name and lets `fill` have it before it is shown. Null if there is no such overlay.
    template <class Overlay>
    engine::Ref<Overlay> ShowOverlay(std::string_view name, bool first, OverlayClosedDelegate closed = {},
                                     const std::function<void(Overlay& overlay)>& fill = {})
    {
        const engine::Ref<engine::SceneObject> object = Make(name);
        const auto overlay = object ? object->Get<Overlay>() : engine::Ref<Overlay>();
        if (!overlay)
            return {};
        if (fill)
            fill(*overlay);
        ShowOverlay(object, first, std::move(closed));
        return overlay;
    }
    void HideOverlay(const engine::Ref<OverlayBase>& overlay, bool unloadAssetsOnClose = false);
    void HideAllOverlays();

    // A tutorial lets the player reach what is beneath.
    void PassRayCasting();
    void BlockRayCasting();

    bool IsOverlayShown() const { return !m_overlays.empty(); }
    const engine::Ref<OverlayBase>& GetShownOverlay() const { return m_overlays.front(); }
    template <class Overlay>
    bool IsOverlayOfTypeShown() const // as the first
    {
        return IsOverlayShown() && GetShownOverlay().template As<Overlay>();
    }
    template <class Overlay>
    engine::Ref<Overlay> GetActiveOverlay() const
    {
        for (const auto& overlay : m_overlays)
            if (const auto found = overlay.template As<Overlay>())
                return found;
        return {};
    }

    // Nothing comes of it while the feature doesn't run, which features tell themselves.
    void Introduce(Introduction feature);
    std::map<Introduction, std::function<bool()>> isRunning;

protected:
    void OnCreated() override;
    void OnFrame() override;

    // The boxes of the lobby's header come up over the darkness while coins fly to them.
    virtual void FixCoinBoxDepth(bool, bool /*isGems*/) {}

private:
    engine::Ref<engine::SceneObject> Make(std::string_view name);
    void LastHasGone();

    std::map<std::string, std::string> m_names; // and templates
    engine::Ref<engine::ui::CanvasGroup> m_canvas_group;
    std::vector<engine::Ref<OverlayBase>> m_overlays; // the oldest first
    bool m_topicalIntroduced = false;                 // once in a run
};

ENUM_NAMES(OverlaysManager::Introduction, DailyMission, Topical, MiniGame, GamePass, Monopoly, Picker, Bingo,
           Race, Album)

}

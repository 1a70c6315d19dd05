#pragma once

#include "cardGames/popups/OverlayBase.h"
#include "common/popups/Takes.h"
#include "engine/core/Border.h"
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

namespace cardGames {

class CometOverlay;

// Shows views that cover the screen, several at once and without a queue. While there is one, nothing
// beneath takes input. Overlays are asked for by name: the manager's template lists them.
class OverlaysManager : public Component, public SingleInstance<OverlaysManager> {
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

    Event<bool> OnOverlayShown; // one came, or the last has gone

    // `first` puts it behind those that are there.
    void ShowOverlay(const Ref<SceneObject>& overlay, bool first, OverlayClosedDelegate closed = {});
    // Makes it by its name and lets `fill` have it before it is shown. Null if there is no such overlay.
    template <class Overlay>
    Ref<Overlay> ShowOverlay(std::string_view name, bool first, OverlayClosedDelegate closed = {},
                             const std::function<void(Overlay& overlay)>& fill = {})
    {
        const Ref<SceneObject> object = Make(name);
        const auto overlay = object ? object->Get<Overlay>() : Ref<Overlay>();
        if (!overlay)
            return {};
        if (fill && !engine::Guarded(&typeid(*this), "filling an overlay", [&] { fill(*overlay); })) {
            object->Destroy();
            return {};
        }
        ShowOverlay(object, first, std::move(closed));
        return overlay;
    }
    // The same for one of any class, which gets what it takes (Takes.h).
    template <class... Data>
    Ref<OverlayBase> Show(std::string_view name, bool first, OverlayClosedDelegate closed = {},
                          const Data&... data)
    {
        return ShowOverlay<OverlayBase>(name, first, std::move(closed),
                                        [&](OverlayBase& overlay) { Give(*overlay.Object(), data...); });
    }
    void HideOverlay(const Ref<OverlayBase>& overlay, bool unloadAssetsOnClose = false);
    void HideAllOverlays();

    // For what flies to a box: `showBox` has the lobby's box of coins come up over the darkness, or with
    // `showgems` a box of gems stand on the overlay itself, moved from its corner.
    Ref<CometOverlay> ShowCometOverlay(OverlayClosedDelegate closed = {}, bool showgems = false,
                                       bool showBox = true, Vector2 gemBoxOffset = {});
    // Five coins, and the lobby's box counts them. Where there is no box they are there at once.
    void FlyStandardCoinsComet(const Ref<SceneObject>& startPoint, int64_t amount,
                               std::function<void()> onCometsFlightDone = {});

    // A tutorial lets the player reach what is beneath.
    void PassRayCasting();
    void BlockRayCasting();

    bool IsOverlayShown() const { return !m_overlays.empty(); }
    const Ref<OverlayBase>& GetShownOverlay() const { return m_overlays.front(); }
    template <class Overlay>
    bool IsOverlayOfTypeShown() const // as the first
    {
        return IsOverlayShown() && GetShownOverlay().template As<Overlay>();
    }
    template <class Overlay>
    Ref<Overlay> GetActiveOverlay() const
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

private:
    void FixCoinBoxDepth(bool show);
    Ref<SceneObject> Make(std::string_view name);
    void LastHasGone();

    std::map<std::string, std::string> m_names; // and templates
    Ref<ui::CanvasGroup> m_canvas_group;
    std::vector<Ref<OverlayBase>> m_overlays; // the oldest first
    bool m_topicalIntroduced = false;         // once in a run
};

ENUM_NAMES(OverlaysManager::Introduction, DailyMission, Topical, MiniGame, GamePass, Monopoly, Picker, Bingo,
           Race, Album)

}

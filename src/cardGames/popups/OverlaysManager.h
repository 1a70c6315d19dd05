#pragma once

#include "cardGames/popups/OverlayBase.h"
#include "common/popups/FindView.h"
#include "engine/core/Enum.h"
#include "engine/core/ErrorBoundary.h"
#include "engine/core/Event.h"
#include "engine/scene/Instance.h"
#include "engine/scene/Template.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine::ui {
class CanvasGroup;
}

namespace cardGames {

// Shows views that cover the screen, several at once and without a queue. While there is one, nothing
// beneath it takes input.
class OverlaysManager : public Component, public SingleInstance<OverlaysManager> {
    COMPONENT(OverlaysManager)

public:
    Event<bool> OnOverlayShown; // one was shown, or the last has closed

    // Opens the view that is named after the class and calls Init(data...) before it is shown. `first` puts
    // it behind the other overlays. If the view can't be made, the result is null and `closed` is called in
    // the next frame.
    template <class Overlay, class... Data>
    Ref<Overlay> Show(bool first, OverlayClosedDelegate closed = {}, const Data&... data)
    {
        return ShowView<Overlay>(ViewNameOf<Overlay>(), first, std::move(closed), data...);
    }
    // The same for a class with several views.
    template <class Overlay, class... Data>
    Ref<Overlay> ShowView(std::string_view view, bool first, OverlayClosedDelegate closed = {},
                          const Data&... data)
    {
        return ShowOverlay<Overlay>(view, first, std::move(closed),
                                    [&](Overlay& overlay) { InitView(overlay, data...); });
    }
    // For an overlay that is set up by several calls: `fill` runs before it is shown.
    template <class Overlay>
    Ref<Overlay> ShowOverlay(std::string_view view, bool first, OverlayClosedDelegate closed,
                             const std::function<void(Overlay& overlay)>& fill)
    {
        const auto object = MakeAndShow(view, first, std::move(closed),
                                        [&](SceneObject& made) { fill(*made.Get<Overlay>()); });
        return object ? object->template Get<Overlay>() : nullptr;
    }
    void ShowOverlay(const Ref<SceneObject>& overlay, bool first, OverlayClosedDelegate closed = {});
    void HideOverlay(const Ref<OverlayBase>& overlay, bool unloadAssetsOnClose = false);
    void HideAllOverlays();

    // Lets input through to what is beneath, for tutorials.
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

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    Ref<SceneObject> MakeAndShow(std::string_view view, bool first, OverlayClosedDelegate closed,
                                 const std::function<void(SceneObject&)>& fill);
    void LastHasGone();

    Ref<ui::CanvasGroup> m_canvasGroup;
    std::vector<Ref<OverlayBase>> m_overlays; // the oldest first
};

}

/*
 * Keeps the list of open overlays and blocks input beneath them while it has entries. Views made
 * by name go through MakeAndShow, which fills them and hands them to ShowOverlay; there they are
 * placed in the scene and listed. Hiding takes an overlay off the list and closes it, and once the
 * list is empty LastHasGone lets input through and tells the listeners.
 */
#include "cardGames/popups/OverlaysManager.h"

#include "common/base/Log.h"
#include "common/base/ViewUtils.h"
#include "engine/core/Jobs.h"
#include "engine/scene/Members.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ReleaseUnused.h"

namespace cardGames {

REGISTER_COMPONENT(OverlaysManager, PassRayCasting, BlockRayCasting)

void OverlaysManager::OnCreated()
{
    m_canvasGroup = Get<ui::CanvasGroup>();
}

void OverlaysManager::OnFrame()
{
    // An overlay that other code has destroyed must not block the screen forever.
    if (std::erase(m_overlays, nullptr) > 0 && m_overlays.empty())
        LastHasGone();
}

Ref<SceneObject> OverlaysManager::MakeAndShow(std::string_view view, bool first, OverlayClosedDelegate closed,
                                              const std::function<void(SceneObject&)>& fill)
{
    const auto found = FindView(view);
    if (!found)
        LogWarning("No overlay is called " + std::string(view));
    const Ref<SceneObject> object = found ? found->Make(Object()) : nullptr;
    // The object is tested again after the filling, because `fill` may have destroyed it. Then, as
    // after a failed filling, nothing is shown.
    if (object && engine::Guarded(&typeid(*this), "filling an overlay", [&] { fill(*object); }) && object) {
        ShowOverlay(object, first, std::move(closed));
        return object;
    }
    engine::Destroy(object);
    // Posted and not called here, so that the caller has its null result before the callback runs.
    engine::Post(std::move(closed));
    return nullptr;
}

void OverlaysManager::ShowOverlay(const Ref<SceneObject>& overlay, bool first, OverlayClosedDelegate closed)
{
    BlockRayCasting();
    overlay->SetParent(Object(), engine::Keep::Nothing);
    RectTransformExtensions::SetBottom(*overlay, 0);
    RectTransformExtensions::SetTop(*overlay, 0);
    if (first)
        overlay->SetFirstSibling();
    else
        overlay->SetLastSibling();
    Log("Showing the overlay " + overlay->Name());
    OnOverlayShown.Raise(true);
    const auto view = overlay->Get<OverlayBase>();
    // The list keeps the order of showing, whatever the order in the scene: an overlay placed
    // behind the others with `first` is still appended.
    m_overlays.push_back(view);
    view->Show(this, std::move(closed));
}

void OverlaysManager::HideOverlay(const Ref<OverlayBase>& overlay, bool unloadAssetsOnClose)
{
    if (!overlay)
        return LogWarning("The overlay to hide is gone already");
    Log("Hiding the overlay " + overlay->Object()->Name());
    // Off the list before Close, whose callback may show another overlay. The test for an empty
    // list comes after it, so that such an overlay keeps the input blocked.
    std::erase(m_overlays, overlay);
    overlay->Close();
    if (m_overlays.empty())
        LastHasGone();
    if (unloadAssetsOnClose)
        engine::ui::ReleaseUnused();
}

void OverlaysManager::HideAllOverlays()
{
    // Goes through a copy, because the callbacks that Close runs may change m_overlays.
    for (const auto& overlay : std::vector(m_overlays)) {
        if (overlay && !overlay->ClosesWithAll())
            continue;
        std::erase(m_overlays, overlay);
        if (overlay)
            overlay->Close();
    }
    // A callback may have shown another overlay.
    if (m_overlays.empty())
        LastHasGone();
}

void OverlaysManager::LastHasGone()
{
    PassRayCasting();
    OnOverlayShown.Raise(false);
}

void OverlaysManager::PassRayCasting()
{
    m_canvasGroup->SetTakesInput(false);
}

void OverlaysManager::BlockRayCasting()
{
    m_canvasGroup->SetTakesInput(true);
}

}

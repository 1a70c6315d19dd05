#include "cardGames/popups/OverlaysManager.h"

#include "cardGames/lobby/Feature.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/rewards/CometOverlay.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "common/base/Log.h"
#include "common/base/ViewUtils.h"
#include "common/startup/BaseAsyncSceneLoader.h"
#include "engine/content/ReleaseUnused.h"
#include "engine/core/Jobs.h"
#include "engine/scene/Members.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"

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
        LogWarning("OVERLAY --- no overlay is called " + std::string(view));
    const Ref<SceneObject> object = found ? found->Make(Object()) : nullptr;
    if (object && engine::Guarded(&typeid(*this), "filling an overlay", [&] { fill(*object); }) && object) {
        ShowOverlay(object, first, std::move(closed));
        return object;
    }
    engine::Destroy(object);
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
    Log("OVERLAY --- Showing Overlay: " + overlay->Name());
    OnOverlayShown.Raise(true);
    const auto view = overlay->Get<OverlayBase>();
    m_overlays.push_back(view);
    view->Show(this, std::move(closed));
}

void OverlaysManager::HideOverlay(const Ref<OverlayBase>& overlay, bool unloadAssetsOnClose)
{
    if (!overlay)
        return LogWarning("OVERLAY --- Hiding Overlay: Tried to hide a null overlay");
    Log("OVERLAY --- Hiding Overlay: " + overlay->Object()->Name());
    std::erase(m_overlays, overlay);
    overlay->Close();
    if (m_overlays.empty())
        LastHasGone();
    FixCoinBoxDepth(false);
    if (unloadAssetsOnClose)
        engine::content::ReleaseUnused();
}

void OverlaysManager::HideAllOverlays()
{
    for (const auto& overlay : std::exchange(m_overlays, {}))
        if (overlay)
            overlay->Close();
    // A callback may have shown another overlay.
    if (m_overlays.empty())
        LastHasGone();
    FixCoinBoxDepth(false);
}

void OverlaysManager::LastHasGone()
{
    PassRayCasting();
    OnOverlayShown.Raise(false);
}

bool OverlaysManager::IsHeaderCovered() const
{
    const auto scenes = BaseAsyncSceneLoader::Instance();
    const bool isInLobby = scenes && scenes->currentScene == BaseAsyncSceneLoader::ActiveScene::Lobby;
    return !isInLobby || CardGamesPopupManager::Instance()->IsPopupShown();
}

void OverlaysManager::FixCoinBoxDepth(bool show, bool isGems)
{
    const auto popups = CardGamesPopupManager::Instance();
    if (!popups)
        return;
    if (show && IsHeaderCovered())
        return isGems ? popups->SetGemOnTop(true) : popups->SetCoinBoxOnTop(true);
    if (GetActiveOverlay<CometOverlay>())
        return;
    popups->SetGemOnTop(false);
    popups->SetCoinBoxOnTop(false);
    for (const auto& place : std::exchange(m_raisedPlaces, {}))
        popups->SetOnTop(place, false);
}

void OverlaysManager::RaisePlace(const Ref<SceneObject>& place)
{
    const auto popups = CardGamesPopupManager::Instance();
    if (!popups || !IsHeaderCovered() || !place->Get<ui::Canvas>())
        return;
    popups->SetOnTop(place, true);
    m_raisedPlaces.push_back(place);
}

void OverlaysManager::PassRayCasting()
{
    m_canvasGroup->SetTakesInput(false);
}

void OverlaysManager::BlockRayCasting()
{
    m_canvasGroup->SetTakesInput(true);
}

void OverlaysManager::Introduce(const Feature& feature)
{
    const Feature::Introduction& introduction = feature.About().introduction;
    const auto view = FindView(introduction.view);
    if (!feature.IsRunning() || !view)
        return;
    ServerPlayerStateController::Instance()->Set(introduction.shownFlag, 1);
    view->Make(Object());
}

}

/*
 * Switches parts of the header above popups and back again. Balance boxes are looked up on each
 * call, while places handed in by callers are remembered in raisedPlaces, so that LowerAll can
 * find them.
 */
#include "cardGames/lobby/HeaderAbovePopups.h"

#include "common/base/Log.h"
#include "common/popups/PopupManager.h"
#include "common/startup/BaseAsyncSceneLoader.h"
#include "engine/ui/Canvas.h"

namespace cardGames {

namespace {

using BalanceType = BalanceCoinTextbox::BalanceType;

std::vector<Ref<SceneObject>> raisedPlaces;

// Outside the lobby scene the header always counts as covered, in the lobby only while a popup is
// shown. Without a popup manager it never does.
bool IsHeaderCovered()
{
    const auto scenes = BaseAsyncSceneLoader::Instance();
    const auto popups = PopupManager::Instance();
    const bool isInLobby = scenes && scenes->currentScene == BaseAsyncSceneLoader::ActiveScene::Lobby;
    return popups && (!isInLobby || popups->IsPopupShown());
}

// Returns null if there is no such box on the screen.
Ref<SceneObject> BoxOf(BalanceType type)
{
    const auto counter = BalanceCoinTextbox::Shown(type);
    const auto canvas = counter ? counter->Object()->GetAbove<ui::Canvas>() : nullptr;
    return canvas ? canvas->Object() : nullptr;
}

// Ignores null, so LowerAll can pass boxes that aren't on the screen. A part must have a canvas;
// the group is optional.
void SetOnTop(const Ref<SceneObject>& part, bool onTop)
{
    if (!part)
        return;
    part->Get<ui::Canvas>()->SetOverrides(onTop);
    if (const auto group = part->Get<ui::CanvasGroup>()) {
        group->SetIgnoresParents(onTop);
        group->SetTakesInput(!onTop);
    }
}

}

void HeaderAbovePopups::Raise(BalanceType balance)
{
    if (!IsHeaderCovered())
        return;
    const auto box = BoxOf(balance);
    if (!box)
        LogWarning("The lobby has no box for this balance");
    SetOnTop(box, true);
}

void HeaderAbovePopups::Raise(const Ref<SceneObject>& place)
{
    if (!IsHeaderCovered() || !place->Get<ui::Canvas>())
        return;
    SetOnTop(place, true);
    raisedPlaces.push_back(place);
}

// Doesn't ask whether the header is covered, since the popup may be gone by now. The exchange
// empties the list, so each place is lowered for its own raise only.
void HeaderAbovePopups::LowerAll()
{
    SetOnTop(BoxOf(BalanceType::Gems), false);
    SetOnTop(BoxOf(BalanceType::Coins), false);
    for (const auto& place : std::exchange(raisedPlaces, {}))
        SetOnTop(place, false);
}

}

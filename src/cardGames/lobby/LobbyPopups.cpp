/*
 * Adds the variant room and the raising of header parts to the popup manager. The setters each
 * find their part and pass it to SetOnTop with a name for the log. No record is kept of what is
 * raised, so whoever raises a part must lower it with a second call.
 */
#include "cardGames/lobby/BalanceCoinTextbox.h"
#include "cardGames/lobby/VariantRoomPopup.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "common/base/Log.h"
#include "common/marketing/IMSController.h"
#include "engine/ui/Canvas.h"

namespace cardGames {

void CardGamesPopupManager::ShowVariantRoom(Mode mode, Closed closed)
{
    // Without the marketing service or a banner at "M1", the player gets the message instead of
    // the room.
    if (const auto marketing = IMSController::Instance(); marketing && marketing->HasBannerByLocation("M1"))
        Show<VariantRoomPopup>(mode, closed);
    else
        ShowAutoMessagePopup("Come back later! New games will be available shortly.", 4,
                             AddMode::ShowAndRemove);
}

// --- the header

namespace {

using BalanceType = BalanceCoinTextbox::BalanceType;

// Returns null if there is no such box on the screen.
Ref<SceneObject> BoxOf(BalanceType type)
{
    // The counter is only a part of the box. The canvas above it is what can be raised, and a
    // counter without one counts as no box.
    const auto counter = BalanceCoinTextbox::Shown(type);
    const auto canvas = counter ? counter->Object()->GetAbove<ui::Canvas>() : nullptr;
    return canvas ? canvas->Object() : nullptr;
}

}

void CardGamesPopupManager::SetOnTop(const Ref<SceneObject>& part, bool onTop, const char* name)
{
    // Only a failed raise is logged. Lowering a part that has gone with its scene is normal.
    if (!part && onTop)
        LogWarning(Format("no lobby {0} canvas found, it might be an error", name));
    if (!part)
        return;
    part->Get<ui::Canvas>()->SetOverrides(onTop);
    // The group is optional, unlike the canvas. With one, the part takes no input while it is
    // raised.
    if (const auto group = part->Get<ui::CanvasGroup>()) {
        group->SetIgnoresParents(onTop);
        group->SetTakesInput(!onTop);
    }
}

void CardGamesPopupManager::SetCoinBoxOnTop(bool onTop)
{
    SetOnTop(BoxOf(BalanceType::Coins), onTop, "coins box");
}

void CardGamesPopupManager::SetGemOnTop(bool onTop)
{
    SetOnTop(BoxOf(BalanceType::Gems), onTop, "Gems box");
}

// The container is read from LobbyAvatarContainer instead of being looked up like the boxes.
// SetOnTop copes with null here too.
void CardGamesPopupManager::SetAvatarContainerOnTop(bool onTop)
{
    SetOnTop(LobbyAvatarContainer, onTop, "AvatarContainer");
}

}

/*
 * Decides which feature each footer button shows. Events from the builders refill the one slot
 * that lists their feature, while showing the lobby or loading remote settings refills the whole
 * footer. Both paths end in Fill, which asks the slot's candidates for data in order of priority
 * and gives the first result to the button. Slots refer to features by type, and GetDataBuilder
 * finds the matching component.
 */
#include "dormant/cardGames/lobby/buttons/DynamicLobbyFooterController.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyLife.h"
#include "common/base/Log.h"
#include "common/services/LocalDataController.h"
#include "dormant/cardGames/lobby/buttons/GenericLobbyButtonView.h"
#include "dormant/cardGames/lobby/buttons/LobbyButtonDataBuilders.h"

namespace cardGames {

REGISTER_COMPONENT(DynamicLobbyFooterController, m_slots)

REGISTER_RECORD(DynamicLobbyFooterController::Slot, button, listOfMetas)

void DynamicLobbyFooterController::OnFirstFrame()
{
    // This runs once, so a builder added to the object later would not have its events heard.
    for (const auto& builder : Object()->GetAll<BasicLobbyButtonDataBuilder>()) {
        builder->DataUpdateCalled.Add(this, &DynamicLobbyFooterController::UpdateButtonByMetaType);
        builder->OnTimerEnded.Add(this, &DynamicLobbyFooterController::UpdateButtonByMetaType);
    }
    LobbyLife::LobbyShown.Add(this, &DynamicLobbyFooterController::SetButtonsByPriorityAndAvailability);
    LocalDataController::Instance()->AddRemoteSettingsLoadedListener(
        this, &DynamicLobbyFooterController::SetButtonsByPriorityAndAvailability);
}

void DynamicLobbyFooterController::SetButtonsByPriorityAndAvailability()
{
    // Does nothing without a signed-in player or while a game scene is active.
    if (!SignedInPlayer() || IsGameSceneActive())
        return;
    for (const Slot& slot : m_slots)
        Fill(slot);
}

void DynamicLobbyFooterController::UpdateButtonByMetaType(MetaType metaType)
{
    // The whole slot is filled again, not just this candidate, because the change may let another
    // candidate win or lose the button.
    if (const int index = GetButtonIndexByMeta(metaType); index >= 0)
        Fill(m_slots[size_t(index)]);
}

void DynamicLobbyFooterController::Fill(const Slot& slot) const
{
    bool isFilled = false;
    // The loop goes on after a candidate has won, so that the rest are cleared. If the first of
    // three has no data and the second has, the first is cleared, the second is shown, and the
    // third is cleared without being asked.
    for (const MetaType& candidate : slot.listOfMetas) {
        const auto builder = GetDataBuilder(candidate);
        if (!builder) {
            // A candidate without a builder is logged and passed over, so the next one still gets
            // its chance.
            Log(Format("{0} has no builder", candidate));
        } else if (const auto data =
                       isFilled ? std::nullopt : builder->FillGenericLobbyButtonData(slot.button)) {
            slot.button->SetButtonFromData(*data);
            isFilled = true;
        } else {
            builder->ClearSelf();
        }
    }
}

int DynamicLobbyFooterController::GetButtonIndexByMeta(MetaType type) const
{
    // If two slots list the same feature, the first one is found, and updates by type reach that
    // slot alone.
    const auto found = std::ranges::find_if(
        m_slots, [&](const Slot& slot) { return std::ranges::count(slot.listOfMetas, type) > 0; });
    return found == m_slots.end() ? -1 : int(found - m_slots.begin());
}

Ref<BasicLobbyButtonDataBuilder> DynamicLobbyFooterController::GetDataBuilder(MetaType type) const
{
    // The components are searched at each call, and the first with a matching type is taken.
    // Callers must expect null.
    for (const auto& builder : Object()->GetAll<BasicLobbyButtonDataBuilder>())
        if (builder->metaType == type)
            return builder;
    return nullptr;
}

}

/*
 * Switches between the tables of the variant room by moving them: SetData must first name their
 * parent, then each FireInvokeForItem puts the tables out of sight and brings back the one named
 * after the zone.
 */
#include "cardGames/marketing/VariantRoomController.h"

#include "cardGames/marketing/offers/IMSPopup.h"
#include "common/base/FindDeepChild.h"
#include "engine/scene/Members.h"

namespace cardGames {

REGISTER_COMPONENT(VariantRoomController, m_openTableContainer)

void VariantRoomController::SetData(Ref<SceneObject> openTableContainer)
{
    m_openTableContainer = std::move(openTableContainer);
}

bool VariantRoomController::FireInvokeForItem(std::string_view iZoneId)
{
    // Raised first, so that the category items drop their marks before the caller sets its own.
    OnSelectedItem.Raise();
    for (const auto& table : m_openTableContainer->Children()) {
        const auto offer = table->Get<IMSPopup>();
        if (offer && offer->HasFailed()) // It is asked for again.
            table->Destroy();
        else
            table->SetAnchoredPosition({0, offsetOut});
    }
    const auto chosen = FindDeepChild(m_openTableContainer, iZoneId);
    if (chosen)
        chosen->SetAnchoredPosition({0, 0});
    return bool(chosen);
}

}

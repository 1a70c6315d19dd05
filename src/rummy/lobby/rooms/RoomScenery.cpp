/*
 * Keeps the backdrop in step with the carousel. Once StepSwipe exists on the first frame, ShowRoom
 * runs at once and again on each OnReachLimit, reading the current room from the panel instead of
 * from the event's arguments. The room's look comes from WorldViewManager, and two stacked images
 * carry the cross-fade.
 */
#include "rummy/lobby/rooms/RoomScenery.h"

#include "rummy/lobby/rooms/LobbyMainPanelView.h"
#include "rummy/lobby/rooms/StepSwipe.h"
#include "rummy/lobby/rooms/WorldView.h"
#include "rummy/lobby/rooms/WorldViewManager.h"

namespace rummy {

REGISTER_COMPONENT(RoomScenery, m_sky, m_view, m_lastView)

void RoomScenery::OnFirstFrame()
{
    if (const auto rooms = StepSwipe::Instance()) {
        rooms->OnReachLimit.Add(this, &RoomScenery::ShowRoom);
        // The first room may have entered before this subscription, so its event could have been
        // missed.
        ShowRoom();
    }
}

void RoomScenery::ShowRoom()
{
    const auto panel = LobbyMainPanelView::Instance();
    const auto& rooms = panel->GetWorldViews();
    const auto current = size_t(panel->GetSwipe()->CurrentWorld());
    // With no rooms the position is still 0, and 0 >= 0 ends here before any access.
    if (current >= rooms.size() || rooms[current]->GetWorld()->worldType == World::WorldTypes::Promo)
        return; // A room of banners keeps the view of its neighbour.

    const auto& look = WorldViewManager::Instance()->LookOf(rooms[current]->GetWorld()->id);
    if (m_view->Sprite() == look.view)
        return;
    // The old sprite must be copied before m_view is overwritten, or both images would show the
    // new one.
    m_lastView->SetSprite(m_view->Sprite());
    m_lastView->SetAlpha(1);
    m_view->SetSprite(look.view);
    m_view->SetAlpha(0);
    motion::Fade(m_view, 1, "scenery").Then(this, [this] { m_lastView->SetAlpha(0); }); // It may be taller.
    motion::Tint(m_sky, look.skyTint, "scenery");
}

}

#include "rummy/lobby/rooms/LobbyMainPanelView.h"

#include "engine/ui/Input.h"
#include "rummy/lobby/rooms/MatchView.h"
#include "rummy/lobby/rooms/RoomOrder.h"
#include "rummy/lobby/rooms/StepSwipe.h"
#include "rummy/lobby/rooms/WorldView.h"
#include "rummy/models/RummyModelManager.h"

namespace rummy {

REGISTER_COMPONENT(LobbyMainPanelView, m_worldView, m_promoWorldView, m_worldsHolder, m_leftArrow,
                   m_rightArrow, m_holidaysContainer)

namespace {

// Players above this value segment are never led back to a room below the one that the server names.
constexpr int highestSegmentThatReturns = 3;

int ConsiderLastMatch(const RummyModelManager& model, int worldIndex)
{
    const int last = model.worldIndexForLastMatch;
    if (model.user && model.user->uvsLevel > highestSegmentThatReturns)
        return std::max(last, worldIndex);
    return last >= 1 ? last : worldIndex;
}

}

void LobbyMainPanelView::OnCreated()
{
    m_swipe = Get<StepSwipe>();
    m_swipe->OnReachLimit.Add(this, &LobbyMainPanelView::SwipeLimitReached);
}

void LobbyMainPanelView::PopulateRooms()
{
    const auto model = RummyModelManager::Instance();
    const auto last = std::ranges::find(m_worldViews, model->worldIndexForLastMatch,
                                        [](const auto& view) { return view->GetWorld()->index; });
    const std::string lastId = last != m_worldViews.end() ? (*last)->GetWorld()->id : "";
    for (const auto& child : m_worldsHolder->Children())
        child->Destroy();
    m_worldViews.clear();

    model->initialWorldIndex = CreatePromoRooms(*model);
    // The promo rooms may have moved, which changes the index of the room that the player last played in.
    if (const auto world = lastId.empty() ? nullptr : model->GetWorldById(lastId))
        model->worldIndexForLastMatch = world->index;
    model->calculatedWorldID = ConsiderLastMatch(*model, model->initialWorldIndex);

    for (const auto& world : model->worlds) {
        if (world->worldType == World::WorldTypes::Virtual)
            continue;
        const auto& view = world->worldType == World::WorldTypes::Promo ? m_promoWorldView : m_worldView;
        m_worldViews.push_back(view->Make<WorldView>(m_worldsHolder));
        m_worldViews.back()->SetWorld(std::static_pointer_cast<RummyWorld>(world));
    }
    m_swipe->InitSwipe(m_worldViews, ScreenOf(model->calculatedWorldID));
    // The server's tab holds for the first build only. Later ones open the tab that the player chose.
    model->initialTabID = -1;
}

void LobbyMainPanelView::SetInitialWorldView(int worldIndex)
{
    m_swipe->ShiftTo(ScreenOf(worldIndex));
}

// Returns the position in the carousel, counted from 0, of that world or of the nearest one with a view.
int LobbyMainPanelView::ScreenOf(int worldIndex) const
{
    const auto before = std::ranges::count_if(
        m_worldViews, [&](const auto& view) { return view->GetWorld()->index < worldIndex; });
    return std::max(0, std::min(int(before), int(m_worldViews.size()) - 1));
}

void LobbyMainPanelView::SwipeLimitReached(bool hasPrevious, bool hasNext)
{
    if (!hasPrevious || !hasNext)
        ui::Input::IgnoreHastyPresses(); // A table lies below the arrow.
    m_leftArrow->SetActive(hasPrevious);
    m_rightArrow->SetActive(hasNext);
}

void LobbyMainPanelView::ForEachTile(void (MatchView::*update)())
{
    for (const auto& tile : m_worldsHolder->GetAllBelow<MatchView>(true))
        std::invoke(update, *tile);
}

void LobbyMainPanelView::UpdateVouchers()
{
    ForEachTile(&MatchView::UpdateVouchers);
}

void LobbyMainPanelView::UpdateContestData()
{
    ForEachTile(&MatchView::UpdateContestIcons);
}

void LobbyMainPanelView::UpdateLobbyCollectibleData()
{
    ForEachTile(&MatchView::UpdateCollectibleData);
}

void LobbyMainPanelView::UpdateMultiMetaData()
{
    ForEachTile(&MatchView::UpdateMultiMetaData);
}

void LobbyMainPanelView::HideCollectibles()
{
    ForEachTile(&MatchView::HideCollectibles);
}

}

/*
 * Announces unlocked tables in two stages. Init sorts the tables, keeps the dearest and writes the
 * title and the room names; ShowItems later turns the kept tables into tiles and empties the list.
 * Init therefore has to run before ShowItems, which would otherwise find nothing to make.
 */
#include "rummy/lobby/OverlayTableUnlocked.h"

#include "cardGames/services/CardGamesSoundsController.h"
#include "engine/data/Collections.h"
#include "rummy/lobby/rooms/MatchView.h"
#include "rummy/lobby/rooms/WorldViewManager.h"

namespace rummy {

REGISTER_COMPONENT(OverlayTableUnlocked, m_container, m_title, m_rooms, ShowItems, OnClick)

void OverlayTableUnlocked::Init(std::vector<std::shared_ptr<RummySitAndGoMatch>> tables)
{
    m_title->SetText(tables.size() == 1 ? "A new table for you" : "New tables for you");
    std::ranges::stable_sort(tables, {}, &Match::buyIn);
    // The sort is ascending, so the dearest are at the end: buy-ins of 20, 1, 5, 10 and 2 leave 5,
    // 10 and 20. With fewer than three tables, the minimum keeps the start from falling before the
    // first.
    m_singleItems.assign(tables.end() - ptrdiff_t(std::min(tables.size(), maxRoomNum)), tables.end());

    std::vector<std::string> rooms;
    // Only the kept tables name their rooms. A table without a world is skipped, and a room shared
    // by two tables appears once.
    for (const auto& table : m_singleItems)
        if (table->world && std::ranges::count(rooms, table->world->name) == 0)
            rooms.push_back(table->world->name);
    m_rooms->SetText(engine::data::Join(rooms, " · "));
}

void OverlayTableUnlocked::Show(PopupManager* manager)
{
    OverlayPopupBase::Show(manager);
    Get<motion::Animator>()->SetTrigger("Start");
    CardGamesSoundsController::Instance()->tableUnlocked();
}

void OverlayTableUnlocked::ShowItems()
{
    // The overlay may be shown a second time, after another popup has come in between.
    for (const auto& offer : std::exchange(m_singleItems, {})) {
        const auto tile = WorldViewManager::Instance()->TileOf(*offer)->Make<MatchView>(m_container);
        tile->Init(offer, 1);
        tile->FadeIn(0.3, 0.15 * tile->Object()->SiblingIndex());
    }
}

}

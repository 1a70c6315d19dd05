/*
 * Finds the room with the most unlocked tables that carry a feature's mark, and returns its index,
 * or nothing if there are none.
 */
#include "rummy/lobby/rooms/MarkedRoom.h"

#include "cardGames/lobby/TableMarks.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummyWorld.h"

namespace rummy {

std::optional<int> RoomWithMarks(MetaType feature)
{
    std::optional<int> best;
    ptrdiff_t most = 0;
    for (const auto& world : RummyModelManager::Instance()->m_worlds) {
        const auto room = std::dynamic_pointer_cast<RummyWorld>(world);
        if (!room)
            continue;
        const auto tables = room->GetSingleMatches();
        const auto count = std::ranges::count_if(
            tables, [&](const auto& table) { return !table->IsLocked() && TableMarks::Of(feature, *table); });
        // Strictly greater, so the earlier room wins a tie: counts of 2, 3 and 3 pick the second.
        if (count > most) {
            most = count;
            best = room->m_index;
        }
    }
    return best;
}

}

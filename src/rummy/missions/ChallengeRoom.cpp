/*
 * Chooses a room for a challenge by counting, in each room, the unlocked tables whose match would
 * advance it.
 */
#include "rummy/missions/ChallengeRoom.h"

#include "rummy/missions/RummyMissionController.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummyWorld.h"

namespace rummy {

std::optional<int> RoomFor(const Challenge& challenge)
{
    std::optional<int> best;
    ptrdiff_t most = 0;
    for (const auto& world : RummyModelManager::Instance()->m_worlds) {
        // A world of another type gives null here and then counts as a room without tables.
        const auto room = std::dynamic_pointer_cast<RummyWorld>(world);
        const auto tables =
            room ? room->GetSingleMatches() : std::vector<std::shared_ptr<RummySitAndGoMatch>>();
        const auto count = std::ranges::count_if(tables, [&](const auto& table) {
            return !table->IsLocked() &&
                   RummyMissionController::IsChallengeActiveInActiveMatch(challenge, *table);
        });
        // The strict comparison keeps the earlier room on a tie, and starting from 0 means that a
        // room with no such table is not chosen.
        if (count > most) {
            most = count;
            best = room->m_index;
        }
    }
    return best;
}

}

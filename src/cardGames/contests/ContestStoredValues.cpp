/*
 * Keeps the ids of contests with a reminder as one comma-separated text for each player, so {7,
 * 12} is stored as "7,12".
 */
#include "cardGames/contests/ContestStoredValues.h"

#include "engine/data/Collections.h"
#include "engine/data/Numbers.h"
#include "engine/data/Text.h"

namespace cardGames {

namespace {

constexpr const char* contestReminders = "_ContestRemindMe";

}

std::set<int> ContestStoredValues::GetRemindMeContestIdSet()
{
    const std::string text = StateController::Instance()->TextOfPlayer(contestReminders);
    std::set<int> ids;
    // A piece that is no number becomes 0 and does not fail.
    for (const std::string& id : engine::data::Split(text, ","))
        ids.insert(engine::data::ParseNumber<int>(id).value_or(0));
    return ids;
}

void ContestStoredValues::RemovedOldContestRemindMe(const std::set<int>& futureContests)
{
    auto ids = GetRemindMeContestIdSet();
    // Only removes: stored 7 and 12 with future contests 12 and 15 leave 12.
    std::erase_if(ids, [&](int id) { return !futureContests.contains(id); });
    StateController::Instance()->SetOfPlayer(contestReminders, engine::data::Join(ids, ","));
}

}

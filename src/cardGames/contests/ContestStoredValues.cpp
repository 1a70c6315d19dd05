#include "cardGames/contests/ContestStoredValues.h"

#include "common/base/StringExtensions.h"

#include "engine/data/Collections.h"

namespace cardGames {

namespace {

constexpr const char* contestReminders = "_ContestRemindMe";
}

std::set<int> ContestStoredValues::GetRemindMeContestIdSet()
{
    const std::string text = StateController::Instance()->TextOfPlayer(contestReminders);
    const auto ids = StringExtensions::ToParsedArray(text.empty() ? "0" : text, ',', StringExtensions::ToInt);
    return {ids.begin(), ids.end()};
}

void ContestStoredValues::RemovedOldContestRemindMe(const std::set<int>& futureContests)
{
    auto ids = GetRemindMeContestIdSet();
    std::erase_if(ids, [&](int id) { return !futureContests.contains(id); });
    StateController::Instance()->SetOfPlayer(contestReminders, engine::data::Join(ids, ","));
}

}

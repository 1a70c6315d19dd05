#include "cardGames/contests/ContestStoredValues.h"

#include "common/base/StringExtensions.h"

#include "engine/data/Collections.h"

namespace cardGames {

namespace {

constexpr const char* contestReminders = "_ContestRemindMe";
constexpr const char* toldResults = "_ContestResultsTold";

std::set<int> ContestsIn(const char* key)
{
    const std::string text = StateController::Instance()->TextOfPlayer(key);
    const auto ids = StringExtensions::ToParsedArray(text.empty() ? "0" : text, ',', StringExtensions::ToInt);
    return {ids.begin(), ids.end()};
}

}

std::set<int> ContestStoredValues::GetRemindMeContestIdSet()
{
    return ContestsIn(contestReminders);
}

std::set<int> ContestStoredValues::ToldResults()
{
    return ContestsIn(toldResults);
}

void ContestStoredValues::SetToldResults(const std::set<int>& contests)
{
    StateController::Instance()->SetOfPlayer(toldResults, engine::data::Join(contests, ","));
}

void ContestStoredValues::RemovedOldContestRemindMe(const std::set<int>& futureContests)
{
    auto ids = GetRemindMeContestIdSet();
    std::erase_if(ids, [&](int id) { return !futureContests.contains(id); });
    StateController::Instance()->SetOfPlayer(contestReminders, engine::data::Join(ids, ","));
}

}

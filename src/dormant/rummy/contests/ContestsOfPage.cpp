/*
 * Finds a contest id for each table of a lobby page. Running contests are first narrowed to the
 * page's range of buy-ins, then matched with each table by buy-in and variant; completed ones
 * serve as a fallback.
 */
#include "dormant/rummy/contests/ContestsOfPage.h"

#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/models/RummyTableFilterData.h"

namespace rummy {

namespace {

// A missing filter or one of another type fails the cast and fits nothing. Both buy-in limits are
// inclusive.
bool Fits(const Contest& contest, const RummySitAndGoMatch& table)
{
    const auto* filter = dynamic_cast<const RummyTableFilterData*>(contest.tableFilterData.get());
    return filter && filter->minBuyIn <= table.buyIn && table.buyIn <= filter->maxBuyIn &&
           !filter->specialOnly && filter->IsVariantContained(table.variant);
}

}

ContestsList::Contests ContestsOfPage::GetOnGoingContestsInRange(const ContestsList& contests,
                                                                 int64_t minBuyIn, int64_t maxBuyIn)
{
    ContestsList::Contests found;
    std::ranges::copy_if(contests.OngoingContests(), std::back_inserter(found), [&](const auto& contest) {
        const auto& filter = contest->tableFilterData;
        // Two ranges overlap if each starts no later than the other ends. Tables from 100 to 500
        // count for a range of 400 to 1000, since 500 >= 400 and 100 <= 1000.
        return filter && filter->maxBuyIn >= minBuyIn && filter->minBuyIn <= maxBuyIn;
    });
    return found;
}

std::vector<int> ContestsOfPage::GetTables(const Page& page, const ContestsList& contests, int playerLevel)
{
    if (page.matches.empty())
        return {};
    // Relies on the page being sorted by rising buy-in, so that its first and last tables give the
    // range.
    const auto running =
        GetOnGoingContestsInRange(contests, page.matches.front()->buyIn, page.matches.back()->buyIn);
    std::vector<int> ids;
    for (const auto& offer : page.matches) {
        // Added before any check, so a skipped table keeps `none` and the ids stay in step with
        // the page's tables.
        ids.push_back(none);
        const auto* table = dynamic_cast<const RummySitAndGoMatch*>(offer.get());
        if (!table || table->isSpecial || table->minLevel > playerLevel)
            continue;
        const auto fits = [&](const auto& contest) { return Fits(*contest, *table); };
        // If several running contests fit, the last one wins; among the completed ones it is the
        // first.
        const auto last = std::ranges::find_if(running.rbegin(), running.rend(), fits);
        const auto over = std::ranges::find_if(contests.CompletedContests(), fits);
        if (last != running.rend())
            ids.back() = (*last)->id;
        else if (over != contests.CompletedContests().end())
            ids.back() = (*over)->id;
    }
    return ids;
}

}

/*
 * Manages the pages of a lobby room and searches the matches on them. LowestUnlockLevel builds on
 * GetSingleMatches, so matches of other types have no influence on it. GetFirstTable accepts a
 * match of any type.
 */
#include "rummy/models/RummyWorld.h"

#include "common/base/Log.h"
#include "common/base/LowerCase.h"

#include "engine/data/Format.h"

namespace rummy {

void RummyWorld::AddPage(std::shared_ptr<Page> page, std::int32_t idx)
{
    // An index beyond the end is cut to the page count, so 7 among three pages also appends.
    // Without the cut, the iterator would point past end().
    const auto place = idx < 0 ? pages.end() : pages.begin() + std::min(std::size_t(idx), pages.size());
    pages.insert(place, std::move(page));
}

std::shared_ptr<Page> RummyWorld::GetPageByName(const std::string& name) const
{
    const std::string wanted = LowerCase(name);
    for (const auto& page : pages) {
        if (LowerCase(page->title) == wanted)
            return page;
    }
    LogError(
        Format("No page named {0} found in world {1}. retrieving first page instead.", wanted, this->name));
    return pages.empty() ? nullptr : pages.front();
}

std::vector<std::shared_ptr<RummySitAndGoMatch>> RummyWorld::GetSingleMatches() const
{
    std::vector<std::shared_ptr<RummySitAndGoMatch>> matches;
    for (const auto& page : pages) {
        for (const auto& match : page->matches) {
            // The cast gives null for other kinds of match, which are skipped.
            if (auto offer = std::dynamic_pointer_cast<RummySitAndGoMatch>(match))
                matches.push_back(std::move(offer));
        }
    }
    return matches;
}

std::int32_t RummyWorld::LowestUnlockLevel() const
{
    // Remains the result if the room has no such offers.
    std::int32_t lowest = INT32_MAX;
    for (const auto& match : GetSingleMatches())
        lowest = std::min(lowest, match->minLevel);
    return lowest;
}

std::shared_ptr<Match> RummyWorld::GetFirstTable() const
{
    // Looks at the first page alone: if that is empty, the result is null even when later pages
    // have matches.
    return pages.empty() || pages.front()->matches.empty() ? nullptr : pages.front()->matches.front();
}

}

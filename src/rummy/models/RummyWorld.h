#pragma once

#include "rummy/models/RummySitAndGoMatch.h"

namespace rummy {

// A room of the lobby. Its tables are grouped into tabs.
class RummyWorld : public World {
public:
    // An index of -1 appends the page.
    void AddPage(std::shared_ptr<Page> page, std::int32_t idx);
    // Ignores case. An unknown name gives the first page; without pages the result is null.
    std::shared_ptr<Page> GetPageByName(const std::string& name) const;
    std::vector<std::shared_ptr<RummySitAndGoMatch>> GetSingleMatches() const; // of all pages
    std::int32_t LowestUnlockLevel() const override;
    std::shared_ptr<Match> GetFirstTable() const;

    std::vector<std::shared_ptr<Page>> pages;
};

}

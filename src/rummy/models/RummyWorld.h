#pragma once

#include "rummy/models/RummySitAndGoMatch.h"

namespace rummy {

// A room of the lobby; its tables stand on tabs.
class RummyWorld : public World {
public:
    // Behind the others when the index is -1.
    void AddPage(std::shared_ptr<Page> page, std::int32_t idx);
    // In any case of letters. An unknown name gives the first page; without pages it is null.
    std::shared_ptr<Page> GetPageByName(const std::string& name) const;
    std::vector<std::shared_ptr<RummySitAndGoMatch>> GetSingleMatches() const; // of all pages
    std::int32_t LowestUnlockLevel() const override;
    std::shared_ptr<Match> GetFirstTable() const;

    std::vector<std::shared_ptr<Page>> Pages;
};

}

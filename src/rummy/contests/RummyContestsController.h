#pragma once

#include "cardGames/contests/ContestsController.h"

namespace rummy {

class RummySitAndGoMatch;

// Tells at which rummy tables the contests are played, and adds their views to the lobby and the table.
class RummyContestsController final : public ContestsController {
    COMPONENT(RummyContestsController)

public:
    // Returns the running contest for which a match at the table counts, or null.
    static ContestPointer GetContestForMatch(const RummySitAndGoMatch& match);

protected:
    void OnCreated() override;
};

}

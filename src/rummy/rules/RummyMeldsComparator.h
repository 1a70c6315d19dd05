#pragma once

#include "rummy/rules/Meld.h"

namespace rummy {

// Longer melds first; among melds of one length, runs before sets or the other way round.
struct RummyMeldsComparator {
    bool runsBeforeSets;

    bool operator()(const Meld& a, const Meld& b) const
    {
        if (a.size() != b.size())
            return a.size() > b.size();
        return a.type != b.type && (a.type == Meld::RUN) == runsBeforeSets;
    }
};

}

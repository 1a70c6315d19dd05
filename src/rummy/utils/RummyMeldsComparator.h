#pragma once

#include "rummy/models/Meld.h"

namespace rummy::utils {

// Longer melds first; among melds of one length, runs before sets or the other way round.
struct RummyMeldsComparator {
    bool RunsBeforeSets;

    bool operator()(const models::Meld& a, const models::Meld& b) const
    {
        if (a.size() != b.size())
            return a.size() > b.size();
        return a.Type != b.Type && (a.Type == models::Meld::RUN) == RunsBeforeSets;
    }
};

}

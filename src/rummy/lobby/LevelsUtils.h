#pragma once

namespace rummy {

class RummySitAndGoMatch;
struct RummyTableFilterData;

class LevelsUtils {
public:
    // Whether a feature's filter counts this table. The buy-in bounds are inclusive.
    static bool IsMatchInFilter(const RummySitAndGoMatch& match, const RummyTableFilterData& filter);
};

}

#pragma once

#include "features/framework/content/TablePlanConfigModel.h"
#include "rummy/models/RummyTableFilterData.h"

namespace rummy {

class RummySitAndGoMatch;

// For LevelsUtils::IsMatchInFilter, which tells whether a table counts for a feature.
RummyTableFilterData GetRummyTableFilterData(const features::TableFilterData& filter);

// Returns what a feature's plan gives at the table, or null if it gives nothing there.
const features::TableConfigData* FindTableConfig(const features::TablePlanConfigModel& plan,
                                                 const RummySitAndGoMatch& match);

}

#pragma once

#include "common/store/StorePackage.h"
#include "features/framework/content/IMSFeaturesController.h"

namespace rummy {

// A gift calendar as marketing has planned it, with the rules for its days. It is empty if there is none.
class GiftCalendar {
public:
    using Day = features::GiftCalendarStageModel;

    // Finds the calendar of that plan, or the running one with the id 0. A plan without days counts as none.
    static GiftCalendar Find(int planId);
    // One may be on sale while the gifts of another one are still handed out.
    static std::vector<GiftCalendar> All();
    explicit operator bool() const { return bool(m_plan); }

    int Id() const { return m_plan->featurePlanId; }
    // It sells the calendar or has the gifts.
    const std::string& Zone() const { return m_plan->featureIZoneId; }
    int64_t Start() const { return m_plan->featureStartDate; }
    int64_t End() const { return m_plan->featureEndDate; } // of the sale, until the calendar is bought
    bool IsPurchased() const
    {
        return m_plan->featurePlanStatus != features::FeatureBaseModel::featurePlanStatusLocked;
    }

    const std::vector<std::shared_ptr<Day>>& Days() const { return m_plan->featureTiers.front().stages; }
    static bool IsLocked(const Day& day);
    int AmountToClaim() const; // the days that wait to be collected
    bool IsFinished() const;   // The player has collected the gifts of all days.
    // The number of the last day that has come. While the calendar is on sale, these are the days of the
    // sale.
    int LastOpenDay() const;
    // Returns the package that the calendar's zone sells, or an empty one.
    StorePackage Package() const;
    // Returns the end of the sale, or of a calendar whose days are all open, or else when the next day opens.
    int64_t NextDate() const;

private:
    std::shared_ptr<features::FeatureBaseModel> m_plan;
};

}

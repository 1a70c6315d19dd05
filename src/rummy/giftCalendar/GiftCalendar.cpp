/*
 * Looks up a gift calendar among the feature plans and tells what its days allow at this moment.
 * Find lets through only a plan that has days and has not ended, so the other methods read its
 * first tier without checks and need a calendar that is not empty. Nothing is cached: the answers
 * follow the plan and the clock.
 */
#include "rummy/giftCalendar/GiftCalendar.h"

#include "cardGames/marketing/offers/IMSGoodsViewPopup.h"
#include "common/marketing/IMSController.h"

namespace rummy {

using features::FeatureBaseModel;

GiftCalendar GiftCalendar::Find(int planId)
{
    const auto features = features::IMSFeaturesController::Instance();
    if (!features)
        return {};
    GiftCalendar found;
    found.m_plan = planId == 0 ? features->GetFirstFeature(FeatureBaseModel::featureTypeGiftCalendar)
                               : features->GetFeatureModel(FeatureBaseModel::featureTypeGiftCalendar, planId);
    // The order matters: Days() reads the first tier, so the plan and its tiers are checked before
    // it.
    const bool hasDays = found && !found.m_plan->featureTiers.empty() && !found.Days().empty();
    return hasDays && found.End() > Clock::UnixSeconds() ? found : GiftCalendar();
}

std::vector<GiftCalendar> GiftCalendar::All()
{
    // The comparison of the plans keeps out a feature of another type that shares its id with a
    // calendar, which would otherwise be listed twice.
    std::vector<GiftCalendar> calendars;
    if (const auto features = features::IMSFeaturesController::Instance())
        for (const auto& plan : features->FeaturesData())
            if (const auto calendar = Find(plan->featurePlanId); calendar && calendar.m_plan == plan)
                calendars.push_back(calendar);
    return calendars;
}

bool GiftCalendar::IsLocked(const Day& day)
{
    // A day whose time has come counts as open, even if the plan still calls it locked.
    return day.stageStatus == Day::featureStageStatusLocked && day.stageUnlockTime > Clock::UnixSeconds();
}

int GiftCalendar::AmountToClaim() const
{
    if (!IsPurchased())
        return 0;
    return int(std::ranges::count_if(Days(), [](const auto& day) {
        return day->stageStatus != Day::featureStageStatusAwarded && !IsLocked(*day);
    }));
}

bool GiftCalendar::IsFinished() const
{
    const auto isCollected = [](const auto& day) {
        return day->stageStatus == Day::featureStageStatusAwarded;
    };
    return IsPurchased() && std::ranges::all_of(Days(), isCollected);
}

int GiftCalendar::LastOpenDay() const
{
    const auto& days = Days();
    const auto last = std::find_if(days.rbegin(), days.rend(), [](const auto& day) {
        return day->stageStatus != Day::featureStageStatusLocked;
    });
    // The distance to the end gives a number from 1: if days 1 to 3 of 5 are open, the result is
    // 3. If all are locked, it is 0.
    return int(days.rend() - last);
}

StorePackage GiftCalendar::Package() const
{
    const auto zone = IMSController::Instance()->FindIZoneById(Zone());
    return zone ? IMSGoodsViewPopup::PackageOf(*zone, 0) : StorePackage();
}

int64_t GiftCalendar::NextDate() const
{
    // Takes the first locked day in the list, so the days have to stand in the order of their
    // unlock times.
    if (IsPurchased())
        for (const auto& day : Days())
            if (IsLocked(*day))
                return day->stageUnlockTime;
    return End();
}

}

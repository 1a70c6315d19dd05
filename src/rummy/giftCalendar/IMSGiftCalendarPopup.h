#pragma once

#include "cardGames/marketing/offers/IMSPopup.h"
#include "common/rewards/Bonus.h"
#include "features/framework/content/IMSFeaturesController.h"

namespace rummy {

class GiftCalendarView;

// Sells the gift calendar, and hands out its daily gifts. Its art is a bundle, in which the calendar itself
// takes the node "GiftCalendar".
class IMSGiftCalendarPopup final : public IMSPopup {
    COMPONENT(IMSGiftCalendarPopup)

public:
    using Plan = std::shared_ptr<features::FeatureBaseModel>;
    using Stage = features::GiftCalendarStageModel;

    // Returns null if marketing has no such plan, or one without days. The id 0 stands for the running plan.
    static Plan LoadDataModel(int planId);
    static bool IsPurchased(const features::FeatureBaseModel& plan)
    {
        return plan.FeaturePlanStatus != features::FeatureBaseModel::FEATURE_PLAN_STATUS_LOCKED;
    }
    static const std::vector<std::shared_ptr<Stage>>& DaysOf(const features::FeatureBaseModel& plan)
    {
        return plan.FeatureTiers.front().Stages;
    }
    static bool IsStageLocked(const Stage& stage);
    static int AmountToClaim(const features::FeatureBaseModel& plan); // the days that wait to be collected
    // Returns the end of the sale, or of a calendar whose days are all open, or else when the next day opens.
    static int64_t NextDateOf(const features::FeatureBaseModel& plan);

    void Init(const Plan& plan);
    void Show(PopupManager* manager) override;

    void PurchaseGiftCalendar();
    void CollectStage(int index);
    std::string GetPurchaseText() const;
    GoodsPointer GetGoodsForStage(int index) const;
    void ShowInfo();

protected:
    void OnFirstFrame() override;
    void InstantiatePrefab() override;

private:
    void Reload(); // the plan as marketing sends it now
    void OnPurchaseCompleted(const std::string& product);
    void OnPurchaseCanceled(const std::string& package);
    void OnClaimed(const std::shared_ptr<BonusAwarded>& awarded);

    Plan m_giftCalendarModel;
    Ref<GiftCalendarView> m_giftView;
    std::optional<std::string> m_purchase; // the package that the player is buying
};

}

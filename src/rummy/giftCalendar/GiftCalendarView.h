#pragma once

#include "features/framework/content/IMSFeaturesController.h"

namespace engine::motion {
class Animator;
}

namespace rummy {

class GiftCalendarDayView;
class IMSGiftCalendarPopup;

// The days of the gift calendar, with its price before it is bought.
class GiftCalendarView final : public Component {
    COMPONENT(GiftCalendarView)

public:
    using Plan = std::shared_ptr<features::FeatureBaseModel>;

    void Init(const Ref<IMSGiftCalendarPopup>& popup, const Plan& plan);
    void UpdateView(const Plan& plan);
    void CollectStage(int index);
    void PurchaseClicked();
    void InfoClicked();

private:
    void ShowDays();
    void ShowHeader();
    Routine ClaimSoon(int index);
    Routine CountDown(int64_t end);

    Ref<motion::Animator> m_animator;
    Ref<SceneObject> m_daysHolder;
    TemplatePointer m_day;
    Ref<ui::LabelBase> m_headerText;
    Ref<SceneObject> m_planTimerHolder;
    Ref<ui::LabelBase> m_planTimerText;
    Ref<ui::Button> m_purchaseButton;
    Ref<ui::LabelBase> m_purchaseText;
    float m_claimDelay = 0.5F;
    std::string m_headerNotPurchased;
    std::string m_headerPurchased;
    std::string m_headerNothingToClaim;

    Ref<IMSGiftCalendarPopup> m_popup;
    Plan m_plan;
    std::vector<Ref<GiftCalendarDayView>> m_dayViews;
    bool m_wasPurchased = false;
    Routine m_claiming;
    Routine m_countdown;
};

}

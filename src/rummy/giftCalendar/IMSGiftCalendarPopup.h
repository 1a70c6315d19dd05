#pragma once

#include "cardGames/marketing/offers/IMSPopup.h"
#include "common/rewards/Bonus.h"
#include "rummy/giftCalendar/GiftCalendar.h"

namespace rummy {

class GiftCalendarView;

// Sells the gift calendar, and hands out its daily gifts. Its art is a bundle, in which the calendar itself
// takes the node "GiftCalendar".
class IMSGiftCalendarPopup final : public IMSPopup {
    COMPONENT(IMSGiftCalendarPopup)

public:
    void Init(const GiftCalendar& calendar);
    void Show(PopupManager* manager) override;

    void PurchaseGiftCalendar();
    void CollectStage(int index);
    std::string GetPurchaseText() const;
    GoodsPointer GetGoodsForStage(int index) const;
    void ShowInfo();
    void OnPlanEnded(); // the sale, or the calendar that was bought

protected:
    void OnFirstFrame() override;
    void InstantiatePrefab() override;

private:
    void Reload(); // the calendar as marketing sends it now
    void OnPurchaseCompleted(const StorePackage& package, const GoodsPointer& goods);
    void OnPurchaseCanceled(const std::string& package);

    GiftCalendar m_giftCalendarModel;
    Ref<GiftCalendarView> m_giftView;
    std::optional<StorePackage> m_purchase; // that the player is making
};

}

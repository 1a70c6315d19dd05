/*
 * Sells a gift calendar and hands out its gifts. The popup holds a calendar together with its
 * zone, and Reload renews both after a parse, a purchase or a claim and when the popup is shown
 * again, or hides the popup if either is gone. The view draws the days and calls back to buy, to
 * collect or to report the end of the plan. While m_purchase is set, a payment is under way: no
 * second one can start, and OnPlanEnded does nothing.
 */
#include "rummy/giftCalendar/IMSGiftCalendarPopup.h"

#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/marketing/offers/IMSGoodsViewPopup.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/rewards/BonusController.h"
#include "cardGames/rewards/GeneralBonusPopup.h"
#include "cardGames/rewards/GoodsReceivedPopup.h"
#include "cardGames/store/CashierController.h"
#include "cardGames/store/PurchaseController.h"
#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "common/goods/GoodsText.h"
#include "common/marketing/IMSController.h"
#include "common/models/ModelParser.h"
#include "common/platform/notifications/OneSignalNotificator.h"
#include "common/popups/PopupManager.h"
#include "foundation/Wording.h"
#include "rummy/featureHost/GoodsConversion.h"
#include "rummy/giftCalendar/GiftCalendarView.h"
#include "rummy/marketing/RummyIMSController.h"

namespace rummy {

REGISTER_COMPONENT(IMSGiftCalendarPopup)

// --- showing it

void IMSGiftCalendarPopup::Init(const GiftCalendar& calendar)
{
    // Stored before the base class gets the zone, because InstantiatePrefab hands it to the view.
    m_giftCalendarModel = calendar;
    IMSPopup::Init(IMSController::Instance()->FindIZoneById(calendar.Zone()));
}

void IMSGiftCalendarPopup::OnFirstFrame()
{
    IMSPopup::OnFirstFrame();
    CashierController::Instance()->PurchaseCompleted.Add(this, &IMSGiftCalendarPopup::OnPurchaseCompleted);
    CashierController::Instance()->PurchaseCanceled.Add(this, &IMSGiftCalendarPopup::OnPurchaseCanceled);
    IMSController::Instance()->OnParseFeaturesData.Add(this, &IMSGiftCalendarPopup::Reload);
}

void IMSGiftCalendarPopup::Show(PopupManager* manager)
{
    IMSPopup::Show(manager);
    // Before the prefab is there, nothing needs a refresh. Later the calendar may have changed or
    // ended behind another popup.
    if (m_giftView)
        Reload();
}

void IMSGiftCalendarPopup::InstantiatePrefab()
{
    IMSPopup::InstantiatePrefab();
    // The prefab may have a node for the view, or else the view goes under its root.
    const auto node = FindDeepChild(m_prefabInstance, "GiftCalendar");
    m_giftView =
        Template::Make<GiftCalendarView>("giftCalendar/GiftCalendarView", node ? node : m_prefabInstance);
    m_giftView->Init(this, m_giftCalendarModel);
}

void IMSGiftCalendarPopup::Reload()
{
    // Asks for its own plan, so that another calendar that is running doesn't take its place. Find
    // also gives an empty one as soon as the end has passed.
    const auto calendar = GiftCalendar::Find(m_giftCalendarModel.Id());
    const ZonePointer zone = calendar ? IMSController::Instance()->FindIZoneById(calendar.Zone()) : nullptr;
    if (!zone) {
        Log("The gift calendar has ended");
        HideWhenInFront();
        return;
    }
    m_giftCalendarModel = calendar;
    // The plan may name a different zone once it is bought, one that has the gifts. Both must be
    // renewed before UpdateView, which asks this popup for the goods and the price.
    m_iZone = zone;
    if (m_giftView)
        m_giftView->UpdateView(calendar);
}

void IMSGiftCalendarPopup::ShowInfo()
{
    PopupManager::Instance()->ShowView<PopupBase>("GiftCalendarInfoPopup",
                                                  PopupManager::AddMode::ShowAndKeep);
}

// The server still accepts a purchase that is under way, and the calendar then opens.
void IMSGiftCalendarPopup::OnPlanEnded()
{
    if (m_purchase)
        return;
    // The amount is 0 for a calendar that wasn't bought, so the message comes only if gifts are
    // left.
    if (m_giftCalendarModel.AmountToClaim() > 0)
        PopupManager::Instance()->ShowMessagePopup(
            wording::WithWaitingPrizes("The Gift Calendar has closed.", "Gifts"),
            PopupManager::AddMode::ShowAndRemove);
    HideWhenInFront();
}

// --- buying it

std::string IMSGiftCalendarPopup::GetPurchaseText() const
{
    const auto& content = m_iZone->dynamicContent.content;
    if (content.empty())
        return "";
    return PurchaseController::Instance()->GetLocalizedPrice(content.front()["cot"].Float(),
                                                             IMSGoodsViewPopup::PackageOf(*m_iZone, 0));
}

void IMSGiftCalendarPopup::PurchaseGiftCalendar()
{
    // A zone without action values has nothing to buy. The view still asks for its price, which
    // comes from the content instead.
    if (m_purchase || m_iZone->action.values.empty())
        return;
    // First, because the cashier may cancel within the call.
    m_purchase = IMSGoodsViewPopup::PackageOf(*m_iZone, 0);
    IMSController::Instance()->ExecuteDirectBuyAction(m_iZone, 0, false);
}

// It may also have been bought from the popup of a failed attempt.
void IMSGiftCalendarPopup::OnPurchaseCompleted(const StorePackage& package, const GoodsPointer& goods)
{
    // A pending purchase is compared with the package it began with, even if Reload has changed
    // the zone since. After a cancel there is none, and the package of the current zone is used.
    if (!package.IsSameAs(m_purchase.value_or(IMSGoodsViewPopup::PackageOf(*m_iZone, 0))))
        return;
    m_purchase.reset();
    Log("The gift calendar is bought: " + package.id);
    OneSignalNotificator::Instance()->SendTags(
        {{Format("purchased_gift_calendar_{0:dd-MM-yy}",
                 DateTime::FromUnixSeconds(m_giftCalendarModel.Start())),
          "true"}});
    // Comes before the checks below, so that they see a calendar that has opened with the payment.
    // If the plan has ended, Reload keeps the old model, whose end is still needed for the
    // message.
    Reload();
    if (!goods) // The cashier tells that it is coming.
        return;
    if (m_giftCalendarModel.IsPurchased()) {
        if (!CashierController::Instance()->HasReceipt()) // The popup doesn't show what has come with it.
            GoodsReceivedPopup::Tell(Balances::HoldBack(*goods));
        return;
    }
    // From here on the payment is made but the calendar isn't open. Goods given in its place are
    // named first, even if the sale has ended. Without them, an end at 1,000 and a clock at 1,005
    // give the text about opening again, and an end still ahead gives "It opens in a moment."
    const std::string instead = GoodsText::Everything(*goods);
    const bool hasClosed = m_giftCalendarModel.End() <= Clock::UnixSeconds(); // while the player was paying
    const std::string message = !instead.empty() ? Format("You get {0} for your payment.", instead)
                                : hasClosed      ? "Your gifts come when it opens again."
                                                 : "It opens in a moment.";
    PopupManager::Instance()->ShowMessagePopup(
        (hasClosed ? "The Gift Calendar has closed.\n" : "Thank you! Your calendar is paid.\n") + message,
        PopupManager::AddMode::ShowAndRemove);
}

void IMSGiftCalendarPopup::OnPurchaseCanceled(const std::string& package)
{
    // The cashier also reports other packages, which must not end the purchase that is under way
    // here.
    if (!m_purchase || m_purchase->id != package)
        return;
    m_purchase.reset();
    Log("The gift calendar was not bought: " + package);
    // OnPlanEnded did nothing while the payment was under way, so an end that came meanwhile is
    // handled now.
    if (m_giftCalendarModel.End() <= Clock::UnixSeconds())
        OnPlanEnded();
}

// --- collecting

GoodsPointer IMSGiftCalendarPopup::GetGoodsForStage(int index) const
{
    // The plan of a calendar that was bought may leave its gifts to the zone that hands them out.
    const auto& days = m_iZone->dynamicContent.content;
    // The zone may list fewer days than the plan, or a day without goods. Such a day shows the
    // goods of the plan, as all days do before the purchase.
    if (m_giftCalendarModel.IsPurchased() && size_t(index) < days.size() &&
        days[size_t(index)]["gLt"].Count() > 0)
        return ModelParser::ParseGoodsList(days[size_t(index)]["gLt"]);
    // The index isn't checked here, so it has to be one of the plan's days, as those from ShowDays
    // are.
    return std::make_shared<IMSGoodsList>(
        GetImsGoodsFromTollgrove(m_giftCalendarModel.Days()[size_t(index)]->stageGoodsList));
}

void IMSGiftCalendarPopup::CollectStage(int index)
{
    const auto& values = m_iZone->action.values;
    // The zone has no claim for this day. Reload draws the days again and so frees the buttons
    // that the view has blocked.
    if (size_t(index) >= values.size())
        return Reload();
    // The calendar comes back after a failure, and when the gift has been shown.
    constexpr auto mode = PopupManager::AddMode::ShowAndKeep;
    const auto claimed = [reload = Callback<>(this, &IMSGiftCalendarPopup::Reload),
                          show = GeneralBonusPopup::ShowWhenPaid(mode, {}, {.autoClose = true})](
                             const std::shared_ptr<BonusAwarded>& awarded) {
        // Draws the days again, which also frees the blocked buttons. Features parsed after the
        // pull below reach the view through Reload once more.
        reload();
        // The gift may have been paid before, and an answer needn't tell which gifts are left.
        RummyIMSController::Instance()->IMSPullEvents(IMSController::Login, {}, true);
        show(awarded);
    };
    // The claim is picked by the index of the day, so the values of the zone must stand in the
    // order of the days.
    BonusController::Instance()->ClaimPrize(
        CardGamesCommands::ClaimIMSBonus(values[size_t(index)].get(), m_iZone->metadata), mode,
        Unowned(claimed), m_giftCalendarModel.End());
    IMSController::Instance()->FireClickTracking(*m_iZone, index);
}

}

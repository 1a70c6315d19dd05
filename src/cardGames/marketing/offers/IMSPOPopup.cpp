/*
 * Turns the zone's JSON entries into offers and fills one of two layouts, chosen by the content's
 * version. A press starts a direct purchase, runs the zone's action or, when the gem balance is
 * below the price, swaps the entries for a gem store. A package picked there is just remembered
 * while the popup closes, and its purchase starts when the exit animation is done. Entry indices
 * stay the same from parsing to purchase, because marketing receives them unchanged.
 */
#include "cardGames/marketing/offers/IMSPOPopup.h"

#include "cardGames/marketing/offers/OfferPopup.h"
#include "cardGames/models/ModelManager.h"
#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "common/marketing/IMSController.h"
#include "common/marketing/OfferParser.h"
#include "common/models/ModelParser.h"
#include "common/services/LocalDataController.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(IMSPOPopup)

static const OfferOpener purchaseOffer("PO", [](const OfferOpener::Request& request) {
    PopupManager::Instance()->Show<IMSPOPopup>(request.mode, {}, request.zone, request.openType);
});

namespace {

int64_t GemPrice(const IMSPODynamicContent& offer)
{
    // Counts the first gem cost alone. An offer without one has price 0, so it sorts as the
    // cheapest.
    const auto& gems = offer.goodsCostList->gems;
    return gems.empty() ? 0 : gems.front().amount;
}

int64_t GemBalance()
{
    return ModelManager::Instance()->user->GetGemBalance();
}

bool HasGemsFor(const IMSPODynamicContent& offer)
{
    return GemBalance() >= GemPrice(offer);
}

}

void IMSPOPopup::InstantiatePrefab()
{
    IMSPopup::InstantiatePrefab();
    // Taken when the content is placed, so loading time doesn't count towards the wait in OnClose.
    m_wake = Clock::RealNow();
    // Keeps the zone's order and skips nothing, since OnClick uses one index for both this list
    // and the zone.
    for (const Json& entry : m_iZone->dynamicContent.content)
        m_dynamicContentPOs.push_back(OfferParser::ParsePODynamicContent(entry));
    ReadVersion();
    if (m_version == 1 || m_version == 2)
        Version1();
    else if (m_version == 3)
        Version3();
    // The update runs at once and again on later changes, so the layout has to be filled first.
    FollowPurchaseMark([this] { BcIndicatorControl(); });
}

// --- the old layout

void IMSPOPopup::Version1()
{
    const auto container = FindDeepChild(Object(), "Container");
    // The shorter side wins: three entries and two children fill Item_1 and Item_2 from entries 0
    // and 1.
    const int count = container ? std::min(container->ChildCount(), int(m_dynamicContentPOs.size())) : 0;
    for (int index = 0; index < count; ++index) {
        m_dynamicContentPO = m_dynamicContentPOs[size_t(index)];
        if (const auto item = FindDeepChild(Object(), Format("Item_{0}", index + 1)))
            FillOldItem(item, index);
    }
}

void IMSPOPopup::FillOldItem(const Ref<SceneObject>& item, int index)
{
    const IMSGoodsList& goods = *m_dynamicContentPO.imsGoodsList;
    HandleIndicators(goods, item);
    HandlePanels(FindDeepChild(item, "Panels"));
    if (goods.CoinsValue() > 0)
        SetDeepText(m_selectedPanel, {"CoinsText"}, CoinsText(goods.CoinsValue()));
    HandlePrices(m_dynamicContentPO, PackageOf(*m_iZone, size_t(index)), item);
    SetDeepText(item, {"BonusText"}, wording::Percent(m_dynamicContentPO.percentageMore));
    // Names count from one and the closure from zero, so Button_1 calls OnClick(0).
    WireButton(FindAnyDeepChild(item, {Format("Button_{0}", index + 1), "Button"}),
               [this, index] { OnClick(index); });
}

// --- the new layout

void IMSPOPopup::Version3()
{
    if (m_iZone->action.id == marketing::Action::ExchangeItem)
        HandleExchange();
    else
        ShowExchangeView(nullptr);
    if (!m_dynamicContentPOs.empty())
        m_dynamicContentPO = m_dynamicContentPOs.back();
}

void IMSPOPopup::HandleExchange()
{
    SetDeepActive(Object(), "ViewGemstore", false);
    // An empty list gives end(), which is tested before it is dereferenced. With prices 50 and 20,
    // a balance of 30 shows the exchange view, while 10 tries the gem store for the offer at 20.
    const auto cheapest = std::ranges::min_element(m_dynamicContentPOs, {}, GemPrice);
    if (cheapest == m_dynamicContentPOs.end() || HasGemsFor(*cheapest) || !OfferGemsFor(*cheapest))
        ShowExchangeView(FindDeepChild(Object(), "ViewExchange"));
}

// Both views and the store are checked before a view is changed, so after false the caller can go
// on with the popup as it was.
bool IMSPOPopup::OfferGemsFor(const IMSPODynamicContent& wanted)
{
    const auto exchangeView = FindDeepChild(Object(), "ViewExchange");
    const auto storeView = FindDeepChild(Object(), "ViewGemstore");
    if (!exchangeView || !storeView)
        return false;
    int index = -1;
    GemStoreIndexWanted.Raise(index);
    // Kept for OnExitAnimDone, which runs long after the event was answered.
    m_isOfFeature = index != -1;
    const ZonePointer store = IMSController::Instance()->GetGemStore(index);
    if (!store)
        return false;
    exchangeView->SetActive(false);
    ShowGemStore(storeView, store, wanted);
    return true;
}

// Without a view of their own, the entries are anywhere in the popup.
void IMSPOPopup::ShowExchangeView(const Ref<SceneObject>& exchangeView)
{
    if (exchangeView)
        exchangeView->SetActive(true);
    if (const auto holder = FindDeepChild(exchangeView ? exchangeView : Object(), "ItemsHolder"))
        HandleGoodsView(holder, *m_iZone, [this](int index) { OnClick(index); });
}

void IMSPOPopup::ShowGemStore(const Ref<SceneObject>& view, const ZonePointer& store,
                              const IMSPODynamicContent& wanted)
{
    view->SetActive(true);
    const auto holder = FindDeepChild(view, "ItemsHolder");
    // The popup closes rather than show an empty store. OfferGemsFor still returns true, so its
    // caller takes no further step.
    if (!holder) {
        HideWhenInFront();
        return;
    }
    SetDeepText(Object(), {"GemBalance"}, wording::Amount(GemBalance()));
    // The index belongs to the store's zone, not to m_iZone, so the closure carries that zone
    // along.
    HandleGoodsView(holder, *store, [this, store](int index) { OnGoodsClick(store, index); });
    SetDeepText(Object(), {"ExchangeGoodsText"}, wording::Amount(wanted.imsGoodsList->GetAmount()));
    SetDeepText(Object(), {"ExchangeCostText"},
                Format("You need <sprite=gem> {0}", wording::Amount(GemPrice(wanted))));
}

// --- buttons

void IMSPOPopup::OnClick(int index)
{
    Log(Format("Offer {0} was clicked", index), Module::IMS);
    const IMSPODynamicContent& offer = m_dynamicContentPOs.at(size_t(index));
    // An empty cost list leads to a direct purchase. With 40 gems and a price of 100, the store is
    // tried first, and the action runs if there is none.
    if (offer.goodsCostList->IsEmpty())
        IMSController::Instance()->ExecuteDirectBuyAction(m_iZone, index, true);
    else if (HasGemsFor(offer) || !OfferGemsFor(offer))
        IMSController::Instance()->ExecuteAction(m_iZone, index);
}

void IMSPOPopup::OnGoodsClick(const ZonePointer& gemStoreIZone, int index)
{
    // A second press during the exit must not replace the package already picked.
    if (IsClosing())
        return;
    m_gemPackage = {gemStoreIZone, index};
    HideThis();
}

void IMSPOPopup::OnExitAnimDone()
{
    // Emptied as it is read, so a repeated call can't buy the package twice.
    const auto package = std::exchange(m_gemPackage, std::nullopt);
    IMSGoodsViewPopup::OnExitAnimDone();
    if (package) // A feature shows the gems itself.
        IMSController::Instance()->ExecuteDirectBuyAction(package->store, package->index, !m_isOfFeature);
}

void IMSPOPopup::OnClose()
{
    // The setting is in milliseconds and capped: 1000 waits 1 second, 25000 waits 10.
    const double wait =
        std::min(LocalDataController::Instance()->GetSettingAsInt("WaitBeforeEnablingCloseButton", 1000),
                 10'000) /
        1000.0;
    // An early press is dropped, not queued. The wait applies just to popups opened by an action
    // whose content is there.
    if (!m_shouldWaitBeforeCloseButton || !HasContent() || Clock::RealNow() - m_wake >= wait)
        HideThis();
}

}

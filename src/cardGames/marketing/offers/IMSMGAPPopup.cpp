/*
 * Offers a wheel to spin after a purchase, in place of that purchase's receipt. The opener takes
 * the purchase, Init keeps it as m_previous, and m_credited holds its goods back until a receipt
 * takes over. A completed spin sets m_won, which selects the animation and the summary and from
 * then on blocks another spin. Leave then opens one receipt for both purchases, and OnDestroyed
 * reports the held goods if the popup ends without it.
 */
#include "cardGames/marketing/offers/IMSMGAPPopup.h"

#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/marketing/offers/OfferPopup.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/rewards/GoodsReceivedPopup.h"
#include "cardGames/store/PurchaseController.h"
#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "common/goods/GoodsListView.h"
#include "common/goods/IMSGoodsListUtils.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(IMSMGAPPopup, m_baseSortingOrder)

namespace {

using AddMode = PopupManager::AddMode;

// The number of goods divided by this gives the cells needed on the info screen: 12 goods need 2
// cells, and so do 13, as the division drops the rest.
constexpr int levelsOfInfoScreen = 6;

// Takes the purchase whose receipt the wheel replaces, or returns null.
GoodsPointer TakePurchase()
{
    const auto purchases = PurchaseController::Instance();
    if (!purchases || purchases->lastGoodsList.empty() || !purchases->lastGoodsList.back()->mgap)
        return nullptr;
    // Empties the list, so a purchase is taken only once. The pointer is copied into the result
    // before the exchanged list is destroyed.
    return std::exchange(purchases->lastGoodsList, {}).back();
}

// Marketing may offer the wheel after every purchase, so also after a spin, whose result it would cover.
const OfferOpener spinAfterPurchase("MG", [](const OfferOpener::Request& request) {
    const GoodsPointer purchase = TakePurchase();
    // After a deposit the wheel needs a purchase that carries the mini game. For other events it
    // opens without one too.
    if (purchase || request.zone->openingEvent != marketing::Event::SuccessDeposit)
        PopupManager::Instance()->Show<IMSMGAPPopup>(AddMode::ShowAndRemove, {}, request.zone, purchase);
});

Ref<SceneObject> PanelFor(const IMSGoodsList& goods, const Ref<SceneObject>& screen, int cells)
{
    const bool isSmall = IMSPopup::GetSmallItemsGridSize(screen) >= cells;
    return IMSGoodsListUtils::GetCorrectTransformPanel(IMSPopup::GetPurchasedItemType(goods, isSmall),
                                                       screen);
}

void ShowGoodsIn(const Ref<SceneObject>& panel, std::string_view name, const IMSGoodsList& goods)
{
    const auto holder = FindDeepChild(panel, name);
    if (const auto placeholder = holder ? holder->Child(0) : nullptr)
        GoodsListView::Make(placeholder)
            ->InitGoodsListView(IMSGoodsListUtils::MinimizeGoods(goods), placeholder);
}

}

void IMSMGAPPopup::Init(ZonePointer iZone, GoodsPointer purchase)
{
    // Never null from here on: without a purchase it is an empty list, so the code below reads it
    // unchecked.
    m_previous = purchase ? std::move(purchase) : std::make_shared<IMSGoodsList>();
    // The hold is dropped before the popup is withdrawn, or OnDestroyed would still tell of it.
    LobbyLife::PlayerChanged.Add(this, [this] {
        m_credited = {}; // The receipt is not for the next player.
        PopupManager::Instance()->Withdraw(this);
    });
    IMSPopup::Init(std::move(iZone));
}

// --- showing

void IMSMGAPPopup::Show(PopupManager* manager)
{
    IMSPopup::Show(manager);
    // Only the first Show brings up the message; otherwise the popup would cover itself again each
    // time it came back. Clearing the flag also lets Appear go on.
    if (std::exchange(m_firstShow, false) && manager) {
        manager->ShowPurchaseAutoMessagePopup("One moment: there is a wheel to spin.", showMessageTime,
                                              AddMode::ShowAndKeep);
    }
}

void IMSMGAPPopup::PlayOpenAnimation()
{
    UpdatePopupAlpha(0);
    m_fade = motion::Fade(m_canvasGroup, 1, 0.3).Delay(0.1);
}

void IMSMGAPPopup::Close()
{
    // A fade still running would go on raising the alpha while the popup closes.
    m_fade.Stop();
    IMSPopup::Close();
}

void IMSMGAPPopup::InstantiatePrefab()
{
    PrizeDrawPopup::InstantiatePrefab();
    m_shown.emplace();
    m_credited = Balances::HoldBack(*m_previous);
    m_version = LayoutVersion().value_or(m_version);
    const auto panel = ShowOfferPanel();
    SetDeepText(panel, {"winUpTo"}, CoinsText(MostCoins()));
    SetDeepText(panel, {"Bought"}, CoinsText(m_previous->CoinsValue()));
    SetDeepActive(panel, "Purchase", m_previous->CoinsValue() > 0);
    SetDeepText(panel, {"Spin_Price_Text"}, Price());
    // Adding the base keeps the canvases' order among themselves: with a base of 100, orders 1 and
    // 3 become 101 and 103.
    for (const auto& canvas : m_prefabInstance->GetAllBelow<ui::Canvas>(true))
        canvas->SetOrder(canvas->Order() + m_baseSortingOrder);
    Appear(FindDeepChild(panel, "buyBtn"));
}

// Returns the part of the content that has the price and the button, or null.
Ref<SceneObject> IMSMGAPPopup::ShowOfferPanel()
{
    // Version 1 has no separate panels, so the whole popup serves as the panel.
    if (m_version == 1)
        return Object();
    const IMSGoodsList& offer = *m_dynamicContentPO.imsGoodsList;
    const auto panel = m_version == 2
                           ? FindDeepChild(FindDeepChild(Object(), "Left_Side"), "Coins_With_Goods")
                           : PanelFor(offer, FindDeepChild(Object(), "Info_Screen"),
                                      offer.CountOfGoods() / levelsOfInfoScreen);
    if (!panel)
        return nullptr;
    panel->SetActive(true);
    IMSGoodsListUtils::PlaceGoodsView(IMSGoodsListUtils::MinimizeGoods(GetGoodsPrize(offer)), panel);
    FollowPurchaseMark([this, panel] { BcIndicatorControl(panel); });
    return panel;
}

// The content appears when the popup has come back from behind its message.
Routine IMSMGAPPopup::Appear(Ref<SceneObject> buyButton)
{
    // The first Show must be over, the message gone and the popup not closing. The buy button is
    // wired only after that, so it can't be used before the content appears.
    const auto isBack = [this] { return !m_firstShow && IsInFront() && !IsClosing(); };
    co_await Until(isBack);
    PlayAppearance();
    WireButton(buyButton, [this] { OnBuy(); });
}

IMSGoodsList IMSMGAPPopup::GetGoodsPrize(const IMSGoodsList& offer)
{
    if (offer.coins.empty())
        return {};
    IMSGoodsList prize = offer.FirstPart(offer.coins.size());
    // A spin doesn't bring these.
    prize.topicalItems.clear();
    prize.lootBoxes.clear();
    prize.crowns.clear();
    prize.collectiblesBoosters.clear();
    prize.pickers.clear();
    // The last coin entry counts as the highest win, so the offer has to list its coins in rising
    // order.
    prize.coins = {offer.coins.back()};
    return prize;
}

int64_t IMSMGAPPopup::MostCoins() const
{
    // A purchase of 100 coins and an offer of 200, 300 and 500 give 600.
    return m_previous->CoinsValue() + GetGoodsPrize(*m_dynamicContentPO.imsGoodsList).CoinsValue();
}

// --- the spin

void IMSMGAPPopup::OnBuy()
{
    if (m_won)
        return;
    if (m_closeButton)
        m_closeButton->SetInteractable(false);
    Buy();
}

void IMSMGAPPopup::PurchaseCanceled(const std::string& packageId)
{
    Log("Purchase Canceled packageId: " + packageId, Module::IMS);
    ChangeCloseAlpha(1);
}

void IMSMGAPPopup::PurchaseCompleted(const GoodsPointer& goodsList)
{
    m_won = goodsList;
    // Replaces the hold on the first purchase with one on both. The new hold is made before the
    // old one is released, so the first goods stay held throughout.
    m_credited = Balances::HoldBack(*m_previous + *m_won);
    const IMSGoodsList& offer = *m_dynamicContentPO.imsGoodsList;
    // Coins and factors are matched by position: with coins 200, 300, 500 and factors 2, 3, 5, a
    // win of 300 has level 1 and factor 3. An amount that is not in the list gets the level after
    // the last coin entry, and a level without a factor gives 0.
    const auto level = size_t(std::ranges::find(offer.coins, m_won->CoinsValue()) - offer.coins.begin());
    const float factor = level < offer.factors.size() ? offer.factors[level] : 0;
    const bool isAnimated = HandleAnimations(factor);

    const auto summary = ShowSummaryPanel();
    for (const auto& panel : {m_prefabInstance, summary})
        SetDeepText(panel, {"Last_Purchase"}, CoinsText(m_previous->CoinsValue()));
    SetDeepText(summary, {"Win"}, CoinsText(m_won->CoinsValue()));
    const auto collect = WireButton(FindDeepChild(summary, "collectBtn"), [this] { Leave(); });
    if (!isAnimated || !collect) // The content would offer no way out.
        Leave();
}

bool IMSMGAPPopup::HandleAnimations(float factor)
{
    const bool isKnown = Fire(Format("Anim_{0}", factor));
    if (!isKnown)
        LogError(Format("The wheel has no animation for the factor {0}", factor), Module::IMS);
    Log(Format("The purchase is multiplied by {0}", factor), Module::IMS);
    return isKnown;
}

// Returns the part of the content that has the win and the collect button, or null.
Ref<SceneObject> IMSMGAPPopup::ShowSummaryPanel()
{
    if (m_version == 1)
        return Object();
    const IMSGoodsList& offer = *m_dynamicContentPO.imsGoodsList;
    const auto screen = FindDeepChild(Object(), "Summary_Screen");
    const auto coins = FindDeepChild(screen, "Coins");
    const auto onlyWonGoods = FindDeepChild(screen, "Coins_MGAP_Goods_Only");
    const auto allGoods = m_version == 2 ? FindDeepChild(screen, "Coins_With_Goods")
                                         : PanelFor(offer, screen, offer.CountOfGoods());
    // All candidates are hidden first, so only the chosen one can show.
    for (const auto& panel : {coins, onlyWonGoods, allGoods})
        if (panel)
            panel->SetActive(false);

    // A win of coins alone uses the plain panel even if the purchase had other goods; the receipt
    // that Leave opens still lists those.
    const auto summary = !m_won->HasNonCoinsItems()       ? coins
                         : m_previous->HasNonCoinsItems() ? allGoods
                                                          : onlyWonGoods;
    if (!summary)
        return nullptr;
    summary->SetActive(true);
    if (m_won->HasNonCoinsItems()) {
        ShowGoodsIn(summary, "GV_Last", *m_previous);
        ShowGoodsIn(summary, "GV_Current", *m_won);
        ShowGoodsIn(summary, "GV_Sum", *m_previous + *m_won);
        BcIndicatorControl(summary);
    }
    return summary;
}

// --- leaving

void IMSMGAPPopup::OnClose()
{
    // A purchase in progress has to end first, since its result is shown in this popup.
    if (IsBuying())
        return;
    if (!HasContent()) // The cashier controller shows the goods in this case.
        return HideThis();
    // After the spin there is nothing left to lose, so no question is asked.
    if (m_won)
        return Leave();
    auto prize = std::make_shared<IMSGoodsList>(
        IMSGoodsListUtils::MinimizeGoods(GetGoodsPrize(*m_dynamicContentPO.imsGoodsList)));
    // The coins of the purchase are included, so the question names the same maximum as the
    // "winUpTo" label.
    prize->SetCoinsValue(MostCoins());
    const int64_t bought = m_previous->CoinsValue();
    const std::string kept =
        bought > 0 ? Format("{0} are yours in any case.\n", wording::Count(bought, "coin")) : "";
    AskBeforeLeaving(kept + "In all, you can get up to", prize, {this, &IMSMGAPPopup::Leave});
}

// Minimised goods have no flags, so these do not open the mini game again.
void IMSMGAPPopup::Leave()
{
    // The collect button, the close button and a missing animation can all lead here; a second
    // pass would open a second receipt.
    if (IsClosing())
        return;
    HideThis();
    // Moved out of the member, so OnDestroyed finds nothing left to tell once the receipt has
    // taken over.
    const BalanceHold credited = std::exchange(m_credited, {});
    const auto goods = std::make_shared<IMSGoodsList>(
        IMSGoodsListUtils::MinimizeGoods(m_won ? *m_previous + *m_won : IMSGoodsList(*m_previous)));
    // Without a purchase and without a spin there is nothing to list, and no receipt opens.
    if (!goods->IsEmpty())
        GoodsReceivedPopup::Open(AddMode::ShowAndRemove, credited, goods);
}

// The session has ended, for example, or another popup has taken the wheel's place.
void IMSMGAPPopup::OnDestroyed()
{
    PrizeDrawPopup::OnDestroyed();
    if (!engine::World::Current().IsQuitting())
        GoodsReceivedPopup::Tell(std::exchange(m_credited, {}));
}

}

/*
 * Builds the store popup, switches it between a page of coins and a page of gems, and starts
 * purchases from either. Init takes the cashier data and starts loading the content;
 * InstantiatePrefab then finds the nodes, wires the buttons and starts with the coin page, and
 * SwitchTo later refills the same item nodes for the chosen page. When the store or its prices
 * change, Refresh replaces the whole popup instead of updating it. m_isLeft tells OnDestroyed
 * whether the player has really left the store, so code that closes it for another reason clears
 * the flag first.
 */
#include "cardGames/marketing/store/IMSCashierPopup.h"
#include "cardGames/marketing/MarketingContent.h"

#include "cardGames/marketing/banners/IMSBannerViewV2.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/services/MiniGameHost.h"
#include "cardGames/store/CashierController.h"
#include "cardGames/store/PurchaseController.h"
#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "common/base/ViewUtils.h"
#include "common/marketing/IMSController.h"
#include "common/marketing/OfferParser.h"
#include "common/models/ModelParser.h"
#include "common/popups/PopupManager.h"
#include "common/services/BackgroundController.h"
#include "common/services/LocalDataController.h"
#include "common/widgets/AnimationCallback.h"
#include "engine/core/Jobs.h"
#include "foundation/DateUtils.h"
#include "foundation/RequestSignature.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(IMSCashierPopup)

namespace {

// In seconds. LockCloseButton gives the button back after this time even if the purchase has not
// closed the store.
constexpr double longestCloseLock = 15;
constexpr auto pageTrigger = "GemStoreExit";

// Returns null if the server sells no gems.
MarketingData::ZonePointer GemZone()
{
    // A zone without content is treated like a missing one, so callers need to test only the
    // pointer.
    const auto zone = IMSController::Instance()->GetMiniGamePoZone();
    return zone && !zone->dynamicContent.content.empty() ? zone : nullptr;
}

// Returns "20-59" for a player of level 31.
std::string LevelGroupOf(int level)
{
    if (level < 20)
        return "1-19";
    if (level >= 220)
        return "220+";
    // The integer division rounds down to a whole group of 40 levels: level 60 gives 40 / 40 * 40
    // = 40 and so "60-99", and level 219 gives 199 / 40 * 40 = 160 and so "180-219", the last
    // group before "220+".
    const int first = 20 + (level - 20) / 40 * 40;
    return Format("{0}-{1}", first, first + 39);
}

std::string PriceOf(const CashierItem& package)
{
    return PurchaseController::Instance()->GetLocalizedPrice(package.price, package.Package());
}

// Shows how many coins the package would have without its bonus, in percent.
void FillWasAmount(const IMSGoodsList& goods, int32_t bonus, const Ref<SceneObject>& panel)
{
    // The amount already includes the bonus, so it is divided by the share it stands for: 1500
    // coins with a bonus of 25 give 1500 * 100 / 125 = 1200. A bonus of 0 gives the amount itself,
    // and the text is then hidden below.
    const double was = double(goods.CoinsValue()) * 100 / (double(bonus) + 100);
    SetDeepText(panel, {"WasText"}, "was " + wording::Amount(std::llround(was)));
    for (const char* node : {"WasText", "WasLine"})
        SetDeepActive(panel, node, bonus > 0 && goods.CoinsValue() > 0);
}

// Returns all nodes of the name under `first`, or if there are none, those of the other name under `second`.
std::vector<Ref<SceneObject>> AllOrElse(const Ref<SceneObject>& first, std::string_view name,
                                        const Ref<SceneObject>& second, std::string_view otherName)
{
    auto found = FindDeepChildren(first, name);
    return found.empty() ? FindDeepChildren(second, otherName) : found;
}

void SetAll(const std::vector<Ref<SceneObject>>& labels, const std::string& text)
{
    for (const auto& label : labels)
        AssetBundleUtils::SetTextForTransform(label, text);
}

// For content whose panels lie directly in the item.
Ref<SceneObject> HandleOldPanels(const IMSGoodsList& goods, const Ref<SceneObject>& item)
{
    // Every panel is hidden first, so that at most one is left visible. Goods without coins and
    // vouchers show none, and the caller then works on the whole item.
    for (const auto& child : item->Children())
        if (child->Name().find("Panel") != std::string::npos)
            child->SetActive(false);
    if (goods.vouchers.empty() && goods.coins.empty())
        return nullptr;
    // Vouchers take precedence: goods with both coins and vouchers use the voucher panel.
    const auto panel = FindDeepChild(item, goods.vouchers.empty() ? "CoinsPanel" : "VoucherPanel");
    if (panel)
        panel->SetActive(true);
    return panel;
}

}

void IMSCashierPopup::Open(std::optional<PopupManager::AddMode> mode, bool openGemsStore,
                           bool openGemsStoreFromMiniGame, OpenType openType)
{
    // The cashier is read from the model at this moment, which is why opening the store anew is
    // enough to show changed packages.
    PopupManager::Instance()->Show<IMSCashierPopup>(mode, {}, ModelManager::Instance()->cashier,
                                                    openGemsStore, openGemsStoreFromMiniGame, openType);
}

bool IMSCashierPopup::SellsGems()
{
    return GemZone() != nullptr;
}

void IMSCashierPopup::OpenGems()
{
    const auto miniGame = MiniGameHost::Instance();
    const bool isInMiniGame = miniGame && miniGame->IsOpen();
    if (isInMiniGame)
        miniGame->ReopenAfterPopups();
    // Passing on that a mini game is open keeps OnDestroyed from raising the event that follows
    // the store.
    Open(PopupManager::AddMode::ShowAndRemove, true, isInMiniGame);
}

Task<> IMSCashierPopup::Refresh()
{
    // The flag is never reset, because this popup is about to be replaced and its successor starts
    // with a fresh one.
    if (std::exchange(m_isOutdated, true)) // One reply may bring several changes.
        co_return;
    co_await NextFrame();
    const auto popups = PopupManager::Instance();
    const auto isFree = [&] { // Until then the player still buys what he has seen.
        return popups->GetOpenPopup() == this && !CashierController::Instance()->IsPurchaseLocked();
    };
    co_await Until(isFree);
    // The player may have closed the store during the wait, and then it must not come back.
    if (IsClosing())
        co_return;
    // The store is only being replaced, so OnDestroyed must not announce that the player has left
    // it. The page and the origin are copied before HidePopup, since they belong to the popup that
    // goes away.
    m_isLeft = false;
    const bool showsGems = m_currentStore == CurrentStore::Gems;
    const bool isOfMiniGame = m_wasOpenedFromMiniGame;
    popups->HidePopup();
    Open(PopupManager::AddMode::ShowAndRemove, showsGems, isOfMiniGame);
}

void IMSCashierPopup::Init(std::shared_ptr<Cashier> cashier, bool openGemsStore,
                           bool openGemsStoreFromMiniGame, OpenType openType)
{
    if (const auto purchases = PurchaseController::Instance())
        purchases->OnStoreRefreshed.Add(this, [this] { Refresh(); });
    PurchaseController::PricesArrived.Add(this, [this] { Refresh(); });
    m_cashier = std::move(cashier);
    m_openGemsStore = openGemsStore;
    m_wasOpenedFromMiniGame = openGemsStoreFromMiniGame;
    // The offer that follows the store would open over the new login, which makes it invalid, or keep that
    // waiting.
    const auto expectLogin = [this] { m_isLeft = false; };
    if (const auto background = BackgroundController::Instance())
        background->OnSessionTimeout.Add(this, expectLogin);
    foundation::RequestSignature::OutcomeUnknown.Add(this, expectLogin);
    // Remembers where the player is while the store opens; OnDestroyed compares this place with
    // the one at closing time.
    m_place.emplace(PopupManager::Instance()->PlaceOfPlayer());
    m_shouldWaitBeforeCloseButton = openType == OpenType::Action;
    // Without a cashier or a bundle path nothing is loaded, and the result is reported directly
    // with a null bundle.
    if (m_cashier && !m_cashier->customBundlePath.empty())
        LoadContent(m_cashier->customBundlePath);
    else
        OnAssetBundleLoaded(nullptr, "no cashier loaded");
}

// The packages are known, so the store sells them also if the look of the season is missing.
TemplatePointer IMSCashierPopup::BuiltInContent() const
{
    return m_cashier ? CashierController::Instance()->DefaultCashierPrefab() : nullptr;
}

void IMSCashierPopup::InstantiatePrefab()
{
    // The base call comes first because the lookups below search the nodes of the content.
    IMSPopup::InstantiatePrefab();
    SetUpPageButtons();
    SetUpCloseButton();
    if (const auto timer = FindDeepChild(Object(), "BP_Timer"))
        ShowTimeUntilUpdate(timer);
    m_container = FindDeepChild(Object(), "ItemsHolder");
    if (!m_container)
        return;

    SetDeepText(Object(), {"LevelGroupText"},
                "Levels " + LevelGroupOf(ModelManager::Instance()->user->GetLevel()));
    // BuildCoinPage and LinkBanners choose by m_version, so it must be read before them.
    ReadVersion();
    BuildCoinPage();
    LinkBanners();
    IMSController::Instance()->FireImpressionTracking(*m_cashier);
    // Raising the click takes the same way as a tap, through the handler that SetUpPageButtons has
    // added, so this must come after it. Without gems to sell the store stays on the coin page.
    if (const auto gemButton = FindDeep<ui::Button>(Object(), "GemStore");
        gemButton && m_openGemsStore && GemZone())
        gemButton->OnClick.Raise();
}

void IMSCashierPopup::LinkBanners()
{
    // Each child of the placeholder node names the banner that it shows. The separate place for
    // "SB" is used only by layout 2.
    if (const auto places = FindDeepChild(Object(), "PO_Placeholder"))
        for (const auto& place : places->Children())
            IMSBannerViewV2::Make(place, place->Name());
    if (const auto place = FindDeepChild(Object(), "IMSBannerPlaceHolder"); place && m_version == 2)
        IMSBannerViewV2::Make(place, "SB");
}

void IMSCashierPopup::SetUpPageButtons()
{
    const auto buttons = FindDeepChild(Object(), "GemStoreButtons");
    if (!buttons)
        return;
    if (const auto coins = FindDeep<ui::Button>(buttons, "CoinStore"))
        coins->OnClick.Add(this, &IMSCashierPopup::LoadCoinStore);
    if (const auto gems = FindDeep<ui::Button>(buttons, "GemStore"))
        gems->OnClick.Add(this, &IMSCashierPopup::LoadGemStore);
    // The buttons for changing the page are hidden together if there is no gem page to change to.
    buttons->SetActive(GemZone() != nullptr);
}

Routine IMSCashierPopup::ShowTimeUntilUpdate(Ref<SceneObject> timer)
{
    // The loop goes on after the time has run out, so the timer appears again as soon as a new
    // period begins.
    for (;;) {
        const double seconds = PurchaseController::Instance()->TimeUntilUpdate();
        timer->SetActive(seconds > 0);
        SetDeepText(timer, {"TimerText"}, wording::TimeLeft(seconds));
        co_await NextFrame();
    }
}

// --- closing

Routine IMSCashierPopup::SetUpCloseButton()
{
    if (m_shouldWaitBeforeCloseButton) {
        // The button is not wired until the wait is over, and the flag makes OnClose refuse
        // requests that come another way in the meantime.
        m_mayClose = false;
        const int milliseconds =
            LocalDataController::Instance()->GetSettingAsInt("WaitBeforeEnablingCloseButton", 1000);
        // The setting is in milliseconds and capped at 10 seconds: 1000 waits 1 second, and 30000
        // waits 10.
        co_await RealSeconds(std::min(milliseconds, 10'000) / 1000.0);
        m_mayClose = true;
    }
    if (const auto button = WireButton(FindDeepChild(Object(), "CloseButton"), [this] { OnClose(); }))
        m_closeButton = button;
}

void IMSCashierPopup::OnClose()
{
    if (m_mayClose)
        HideThis();
}

Routine IMSCashierPopup::LockCloseButton()
{
    m_closeButton->SetEnabled(false);
    co_await RealSeconds(longestCloseLock);
    m_closeButton->SetEnabled(true);
}

void IMSCashierPopup::Close()
{
    // Stopping the lock also skips its last step, which would enable the button, so that is done
    // here.
    IMSPopup::Close();
    m_closeLock.Stop();
    if (m_closeButton)
        m_closeButton->SetEnabled(true);
}

// The event waits for the next frame, because the popup manager is in the middle of closing this popup.
// A match that begins closes the store, too.
void IMSCashierPopup::OnDestroyed()
{
    IMSGoodsViewPopup::OnDestroyed();
    const auto marketing = IMSController::Instance();
    // A cashier implies that m_place is set, because Init sets both. The posted function gets its
    // own copy of the place and does not use this popup, which is gone when it runs.
    if (marketing && m_cashier && !m_wasOpenedFromMiniGame && m_isLeft)
        engine::Post(WhileAlive(marketing.Get(), [marketing, place = *m_place] {
            // If the player has moved on since the store was opened, the event waits until it can
            // be shown; otherwise it is raised at once.
            if (place.IsLeft())
                marketing->TriggerWhenFree(IMSController::CloseCashier, false);
            else
                marketing->TriggerEvent(IMSController::CloseCashier, false);
        }));
}

void IMSCashierPopup::ReopenPopup()
{
    m_isLeft = false;
    // The old delegate is captured by copy and called first, so whoever waits for this popup to
    // close is still told before the new store opens. The new one starts on the coin page.
    closeDelegate = Unowned([closed = closeDelegate] {
        closed();
        IMSCashierPopup::Open(PopupManager::AddMode::ShowAndRemove);
    });
    HideThis();
}

// --- pages

void IMSCashierPopup::SwitchTo(CurrentStore page)
{
    // The page is recorded even if the function returns early. Nothing is built if the page is
    // already current or the content has no item holder.
    if (std::exchange(m_currentStore, page) == page || !m_container)
        return;
    for (const auto& relay : Object()->GetAllBelow<AnimationCallback>()) {
        const auto animator = relay->Get<motion::Animator>();
        if (motion::Has(animator, pageTrigger, motion::ParameterKind::Trigger)) {
            // The page is built when the animation calls back, not when it starts. BuildPage reads
            // m_currentStore at that time, so the latest choice counts if the player switches
            // again meanwhile. Content without such an animator changes at once.
            relay->Init(WhileAlive(this, [this] { BuildPage(); }));
            return animator->SetTrigger(pageTrigger);
        }
    }
    BuildPage();
}

void IMSCashierPopup::BuildPage()
{
    MarketingContent::PurchaseMarkChanged.RemoveAllOf(
        this); // The marks of the other page had the same places.
    if (m_currentStore == CurrentStore::Coins)
        BuildCoinPage();
    else
        BuildGemPage();
}

std::vector<Ref<SceneObject>> IMSCashierPopup::ShowItems(size_t count) const
{
    std::vector<Ref<SceneObject>> items;
    // Runs over the longer of the two: with 4 offers and 6 children, items 5 and 6 are hidden, and
    // the result has 4 entries. Missing nodes are kept as null so that each index still matches
    // its offer.
    for (size_t index = 0; index < std::max(count, size_t(m_container->ChildCount())); ++index) {
        const auto item = FindDeepChild(m_container, "CashierItem" + std::to_string(index + 1));
        if (item)
            item->SetActive(index < count);
        if (index < count)
            items.push_back(item);
    }
    return items;
}

void IMSCashierPopup::BuildCoinPage()
{
    // Only these two layouts are known to this function; for others the items stay as the content
    // has them.
    if (m_version != 1 && m_version != 2)
        return;
    const auto items = ShowItems(m_cashier->cashierPackages.size());
    for (size_t index = 0; index < items.size(); ++index) {
        const Package& package = m_cashier->cashierPackages[index];
        if (items[index] && m_version == 1) {
            FillOldPackage(package, items[index]);
        } else if (const auto panel = ShowPanelFor(*package->goodsList, items[index])) {
            // The capture copies the shared pointer behind the reference, so the handler keeps the
            // package alive by itself.
            FollowPurchaseMark([=] { HandleIndicators(*package->goodsList, panel); });
            HandleGoods(*package->goodsList, panel);
            SetDeepText(panel, {"CostText", "PriceText"}, PriceOf(*package));
            ShowBonus(float(package->bonus), panel);
            FillWasAmount(*package->goodsList, package->bonus, panel);
            for (const auto& button : FindDeepChildren(items[index], "Button"))
                WireButton(button, [this, package] { Buy(package); });
        }
    }
}

void IMSCashierPopup::BuildGemPage()
{
    const auto zone = GemZone();
    // Without a zone the count is 0, so the loop below never touches the null pointer and the
    // items are only hidden.
    const auto items = ShowItems(zone ? zone->dynamicContent.content.size() : 0);
    for (size_t index = 0; index < items.size(); ++index) {
        const auto offer = OfferParser::ParsePODynamicContent(zone->dynamicContent.content[index]);
        const auto panel = ShowPanelFor(*offer.imsGoodsList, items[index]);
        if (!panel) {
            // It would still show a coin package.
            if (items[index])
                items[index]->SetActive(false);
            continue;
        }
        FollowPurchaseMark([=] { HandleIndicators(*offer.imsGoodsList, panel); });
        HandleGoods(*offer.imsGoodsList, panel);
        SetDeepText(panel, {"CostText", "PriceText"},
                    PurchaseController::Instance()->GetLocalizedPrice(offer.cost, PackageOf(*zone, index)));
        ShowBonus(offer.percentageMore, panel);
        // A bonus of 0 hides the "was" text and its line, which may still be there from the coin
        // page.
        FillWasAmount(*offer.imsGoodsList, 0, panel);
        // The handler holds the zone that the page was built from, because the index counts within
        // the content of that zone.
        for (const auto& button : FindDeepChildren(items[index], "Button"))
            WireButton(button, [zone, index] {
                Log(Format("Offer {0} for gems was clicked", index), Module::IMS);
                IMSController::Instance()->ExecuteDirectBuyAction(zone, int(index), true);
            });
    }
}

// --- layout version 1

void IMSCashierPopup::FillOldPackage(const Package& package, const Ref<SceneObject>& item)
{
    const IMSGoodsList& goods = *package->goodsList;
    FollowPurchaseMark([=] { HandleIndicators(*package->goodsList, item); });
    SetAll(AllOrElse(item, "PriceText", item, "CostText"), PriceOf(*package));

    // Content with a "Panels" node chooses the panel by the mix of goods. If neither way finds
    // one, the labels are searched in the whole item.
    const auto panels = FindDeepChild(item, "Panels");
    auto panel = panels ? ShowPanelByMix(goods, panels) : HandleOldPanels(goods, item);
    if (!panel)
        panel = item;
    for (const auto& button : AllOrElse(item, "Button", item, "BG"))
        WireButton(button, [this, package] { Buy(package); });

    // Without a bonus only the background is switched off. Otherwise the text goes to the labels
    // of the item, or if it has none, to those of the panel.
    if (package->bonus == 0)
        SetDeepActive(item, "BonusBG", false);
    else
        SetAll(AllOrElse(item, "BonusText", panel, "PercentageText"), wording::Percent(package->bonus));
    if (goods.CoinsValue() != 0)
        SetAll(AllOrElse(panel, "CoinsAmount", panel, "CoinsText"), wording::Amount(goods.CoinsValue()));
    FillOldVouchers(goods, panel);
    FillWasAmount(goods, package->bonus, panel);
}

void IMSCashierPopup::FillOldVouchers(const IMSGoodsList& goods, const Ref<SceneObject>& panel)
{
    if (goods.vouchers.empty())
        return;
    // Only the first group of vouchers is shown, however many the package has.
    const VouchersGroup& first = goods.vouchers.front();
    // A node of this name anywhere in the popup selects the other way of showing vouchers, and the
    // two text labels are then left alone.
    if (FindDeepChild(Object(), "MethodB"))
        return PlaceVoucher(first, panel);
    SetDeepText(panel, {"VoucherValueText"}, wording::ShortAmount(first.vouchersValue));
    SetDeepText(panel, {"VoucherQuantityText"}, wording::ShortAmount(first.Count()));
}

// --- buying

void IMSCashierPopup::Buy(const Package& package)
{
    // A lock from an earlier purchase must be stopped first. After clicks at 0 and 10 seconds, the
    // old one would enable the button at 15 seconds, though the new one lasts until 25.
    m_closeLock.Stop();
    if (m_closeButton)
        m_closeLock = LockCloseButton();
    IMSController::Instance()->FireClickTracking(*m_cashier, *package);
    CashierController::Instance()->BuyPackage(
        package->Package(),
        {.imsMetaData = m_cashier->imsMetadata, .imsActionValue = package->imsActionValue}, true,
        PopupManager::AddMode::ShowAndRemove);
}

}

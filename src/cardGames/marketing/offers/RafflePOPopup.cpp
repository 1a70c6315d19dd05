/*
 * Sets up a raffle offer for its layout, buys a ticket and shows the prize that the purchase
 * returned. InstantiatePrefab reads the layout version and the number format before it wires the
 * buttons and fills the slots, because both steps depend on them. OnBuy remembers the button,
 * PurchaseCompleted turns the won goods into a slot and then into the name of an animation
 * trigger, and ShowWin fills the texts. m_unseen holds the prize from then on until CometTrigger,
 * the collect button or OnClose clears it, so it decides whether a closing popup must still
 * present the prize.
 */
#include "cardGames/marketing/offers/RafflePOPopup.h"

#include "cardGames/marketing/offers/OfferPopup.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/rewards/GoodsReceivedPopup.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "common/goods/GoodsListView.h"
#include "common/goods/IMSGoodsListUtils.h"
#include "common/models/ModelParser.h"
#include "engine/data/Random.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(RafflePOPopup)
REGISTER_COMPONENT(CometTrigger)

static const OfferPopup<RafflePOPopup> raffle("RF");

namespace {

void SetText(const Ref<SceneObject>& node, std::string text)
{
    if (const auto label = node->Get<ui::LabelBase>())
        label->SetText(std::move(text));
}

// An unknown or empty format gives no value, and SetFormat then leaves the text of the label as
// the content has it.
std::optional<std::string> Formatted(std::string_view format, int64_t value)
{
    if (format == "BuyIn")
        return wording::ShortAmount(value);
    if (format == "Balance")
        return wording::Amount(value);
    if (format == "BalanceWithCoinSprite")
        return wording::Coins(value);
    if (format == "BuyInWithCoinSprite")
        return wording::ShortCoins(value);
    if (format == "Price")
        return wording::ShortAmount(value);
    return std::nullopt;
}

// Takes the first active child in child order. A null parent, or one without active children,
// gives an empty name, which Formatted does not know.
std::string ActiveChildName(const Ref<SceneObject>& parent)
{
    for (int i = 0; parent && i < parent->ChildCount(); ++i)
        if (parent->Child(i)->IsActive())
            return parent->Child(i)->Name();
    return {};
}

// Returns the panel that it has shown, or null.
Ref<SceneObject> ShowGoodsPanel(PanelType type, const Ref<SceneObject>& root, const IMSGoodsList& goods)
{
    const auto panel = IMSGoodsListUtils::GetCorrectTransformPanel(type, root);
    if (!panel)
        return nullptr;
    panel->SetActive(true);
    // A coin panel is merely switched on; only the other layouts get a view of the goods.
    if (IMSGoodsListUtils::LayoutOf(*panel) != PanelType::Coins)
        IMSGoodsListUtils::PlaceGoodsView(goods, panel);
    return panel;
}

}

// --- the offer

void RafflePOPopup::InstantiatePrefab()
{
    // The handler reads m_cometTrigger only when the event is raised, so it can be added here
    // although the node is looked up further down.
    OnPrizeAwarded.Add(this,
                       [this](const BalanceHold& won) { PrizeFlight::purchase.Fly(m_cometTrigger, won); });
    PrizeDrawPopup::InstantiatePrefab();
    PlayAppearance();
    // HasOneButton and HasGoodsPanels test this value, so it must be set before either is asked.
    // Content without a version counts as 0 and gets the single buy button.
    m_version = LayoutVersion().value_or(0);
    m_format = HasGoodsPanels() ? ActiveChildName(FindDeepChild(Object(), "Format")) : "Balance";
    if (const auto& entries = m_iZone->dynamicContent.content; !entries.empty())
        m_goods = ModelParser::ParseMultipleGoodsLists(entries.front());

    const auto infoPanel = HasGoodsPanels() ? ShowInfoPanel() : nullptr;
    SetDeepText(m_version == 3 ? infoPanel : Object(), {HasOneButton() ? "Spin_Price_Text" : "Price_Text"},
                Price());
    FollowPurchaseMark([this] { BcIndicatorControl(); });
    WireBuyButtons(infoPanel);
    // With m_unseen cleared, OnClose skips the extra prize popup, and as m_buyWasHit is true after
    // a purchase, it skips the question as well and just hides.
    WireButton(FindDeepChild(Object(), "collectBtn"), [this] {
        m_unseen = nullptr; // The button lies below the prize.
        OnClose();
    });
    m_cometTrigger = FindDeepChild(Object(), "cometTrigger");
    if (m_cometTrigger)
        m_cometTrigger->Add<CometTrigger>()->Init(this);

    const auto coins = SlotCoins();
    for (size_t slot = 0; slot < coins.size(); ++slot)
        FillSlot(slot, coins[slot]);
}

Ref<SceneObject> RafflePOPopup::ShowInfoPanel()
{
    const auto root = FindDeepChild(Object(), "Info_Popup");
    const IMSGoodsList& offer = *m_dynamicContentPO.imsGoodsList;
    const IMSGoodsList& topPrize = m_goods.empty() ? offer : *m_goods.back();
    constexpr int largestSmallPanel = 3;
    // In layout 4 the top prize itself picks the panel, and up to 3 goods count as small. In
    // layout 3 the offer picks it, by comparing its count of goods with the grid size under the
    // root.
    const PanelType type =
        m_version == 4 ? GetPurchasedItemType(topPrize, topPrize.CountOfGoods() <= largestSmallPanel)
                       : GetPurchasedItemType(offer, GetSmallItemsGridSize(root) >= offer.CountOfGoods());
    return ShowGoodsPanel(type, root, topPrize);
}

void RafflePOPopup::WireBuyButtons(const Ref<SceneObject>& infoPanel)
{
    if (HasOneButton()) {
        WireButton(FindDeepChild(Object(), "buyBtn"), [this] { OnBuy(1); });
        return;
    }
    const auto holder = m_version == 3 ? infoPanel : Object();
    // The loop ends at the first number that is not found: with buyBtn_1, buyBtn_2 and buyBtn_4,
    // the last would stay unwired. Each handler copies its number, which later picks the
    // animation.
    for (int number = 1; const auto button = FindDeepChild(holder, Format("buyBtn_{0}", number)); ++number) {
        WireButton(button, [this, number] { OnBuy(number); });
        SetDeepText(button, {"Price_Text"}, Price());
    }
}

std::vector<int64_t> RafflePOPopup::SlotCoins() const
{
    if (m_version != 4)
        return m_dynamicContentPO.imsGoodsList->coins;
    std::vector<int64_t> coins;
    for (const auto& goods : m_goods)
        coins.push_back(goods->CoinsValue());
    return coins;
}

// Equal goods win over an equal coin value, and the first match counts if slots repeat. With coins
// of 100, 500 and 1000 and a win of 500 that no list matches, the search stops at index 1 and
// gives slot 2. A win without coins is not matched by amount, because it would land on the first
// slot worth 0 coins, whatever goods that slot holds.
std::optional<int> RafflePOPopup::SlotOf(const IMSGoodsList& won) const
{
    const auto same =
        std::ranges::find_if(m_goods, [&](const auto& prize) { return prize->GivesSameAs(won); });
    if (same != m_goods.end())
        return int(same - m_goods.begin()) + 1;
    const auto coins = SlotCoins();
    const auto amount = std::ranges::find(coins, won.CoinsValue());
    return won.CoinsValue() > 0 && amount != coins.end() ? std::optional(int(amount - coins.begin()) + 1)
                                                         : std::nullopt;
}

void RafflePOPopup::FillSlot(size_t slot, int64_t coins)
{
    const std::string number = std::to_string(slot + 1);
    if (m_version != 4) {
        for (const auto& node :
             FindDeepChildren(Object(), (HasOneButton() ? "stopBox_" : "index_") + number)) {
            // The old text must be read before SetFormat replaces it, because its sprite tag tells
            // whether the new number gets one, too.
            const auto label = node->Get<ui::LabelBase>();
            SetFormat(node, coins,
                      m_version == 3 && label && label->Text().find("<sprite=0>") != std::string::npos);
        }
        return;
    }
    for (const auto& panels : FindDeepChildren(Object(), "Panels_" + number)) {
        // The index is valid because in this layout SlotCoins returns one amount for each entry of
        // m_goods.
        HandleGoodsViewItem(*m_goods[slot], panels);
        for (const auto& node : FindDeepChildren(panels, "index_" + number))
            SetFormat(node, coins, false);
    }
    if (slot + 1 == m_goods.size())
        for (const auto& node : FindDeepChildren(Object(), "Max_Win_Coins"))
            SetText(node, CoinsText(coins));
}

void RafflePOPopup::SetFormat(const Ref<SceneObject>& node, int64_t value, bool withCoinsSprite) const
{
    if (const auto text = Formatted(m_format, value))
        SetText(node, withCoinsSprite ? "<sprite=coin>" + *text : *text);
}

void RafflePOPopup::HandleGoodsViewItem(const IMSGoodsList& goodsList, const Ref<SceneObject>& item)
{
    // Hiding all children first leaves only the matching panel visible. If none matches, the item
    // stays empty.
    for (const auto& child : item->Children())
        child->SetActive(false);
    const auto panel = FindDeepChild(item, engine::NameOf(GetPurchasedItemType(goodsList, true)));
    if (!panel)
        return;
    panel->SetActive(true);
    if (const auto placeholder = FindDeepChild(panel, "GV_Placeholder");
        placeholder && goodsList.HasNonCoinsItems())
        GoodsListView::Make(placeholder)->InitGoodsListView(goodsList, placeholder, false);
}

// --- the draw

void RafflePOPopup::OnBuy(int number)
{
    // A second click must not change m_btnIndex during a purchase, because ChooseAnimation reads
    // it when the prize arrives.
    if (IsBuying())
        return;
    m_buyWasHit = true;
    m_btnIndex = number;
    // Layouts with several buttons hide the close button until the purchase is completed or
    // cancelled.
    ShowCloseButton(HasOneButton());
    Buy();
}

void RafflePOPopup::ShowCloseButton(bool show)
{
    if (m_closeButton)
        m_closeButton->Object()->SetActive(show);
}

void RafflePOPopup::PurchaseCanceled(const std::string&)
{
    ShowCloseButton(true);
}

void RafflePOPopup::PurchaseCompleted(const GoodsPointer& goodsList)
{
    ShowCloseButton(true);
    m_rewardAmount = goodsList->CoinsValue();
    // The hold is taken before anything is shown, since both the flying coins and the received
    // popup are given m_credited.
    m_credited = Balances::HoldBack(*goodsList);
    const auto slot = SlotOf(*goodsList);
    const std::string animation = slot ? ChooseAnimation(*slot) : "";
    // m_unseen is set only if the animation has started. Otherwise the popup below presents the
    // prize at once, and OnClose must not open it a second time.
    if (Fire(animation)) {
        Log("The raffle plays " + animation, Module::IMS);
        m_unseen = goodsList;
        return ShowWin(*goodsList);
    }
    // The prize has been paid for and credited, so the player must see it even if the content cannot show it.
    LogError(Format("The raffle has no animation for a prize of {0} coins", m_rewardAmount), Module::IMS);
    GoodsReceivedPopup::Open(PopupManager::AddMode::ShowAndRemove, m_credited, goodsList);
}

// The random choice is among the ways to show the same prize.
std::string RafflePOPopup::ChooseAnimation(int slotNumber) const
{
    if (HasOneButton())
        return Format("animTrigger_{0}", slotNumber);
    const auto nameOf = [&](int variant) {
        return Format("btn{0}_index{1}_anim{2}", m_btnIndex, slotNumber, variant);
    };
    // Counts up to the first name without a trigger: if anim2 and anim3 exist but anim4 does not,
    // there are 3 variants. The first one is not checked here.
    int variants = 1;
    while (HasTrigger(nameOf(variants + 1)))
        ++variants;
    return nameOf(1 + engine::data::Random::Shared().Next(variants));
}

void RafflePOPopup::ShowWin(const IMSGoodsList& goodsList)
{
    const std::string amount = HasOneButton() ? wording::Amount(m_rewardAmount) : CoinsText(m_rewardAmount);
    SetDeepText(Object(), {"Reward_Amount_Text"}, amount);
    if (!HasGoodsPanels())
        return;
    if (m_rewardAmount <= 0)
        SetDeepActive(Object(), "Reward_Amount_Text", false);
    const auto root = FindDeepChild(Object(), "Win_Popup");
    const bool isSmall = GetSmallItemsGridSize(root) >= m_dynamicContentPO.imsGoodsList->CountOfGoods();
    SetDeepText(ShowGoodsPanel(GetPurchasedItemType(goodsList, isSmall), root, goodsList),
                {"Reward_Amount_Text"}, amount);
}

void RafflePOPopup::OnClose()
{
    // The exchange empties m_unseen as it reads it, so a second close cannot present the same
    // prize again.
    if (const auto won = std::exchange(m_unseen, nullptr)) { // The player does not wait for the animation.
        HideThis();
        return GoodsReceivedPopup::Open(PopupManager::AddMode::ShowAndRemove, m_credited, won);
    }
    // Only a player who has opened the raffle from another zone is asked.
    if (m_buyWasHit || m_goods.empty() || m_iZone->originMetadata.empty())
        return HideThis();
    // The raffle stays open until the callback runs. The check above guarantees that m_goods has a
    // last entry.
    AskBeforeLeaving("You can still win up to", m_goods.back(), {this, [this] { HideThis(); }});
}

void CometTrigger::OnEnabled()
{
    // The raffle adds this component before it calls Init, so the node can be enabled while there
    // is no parent yet.
    if (!m_parent)
        return;
    // From here on the animation has shown the prize, so closing needs no further popup. A prize
    // without coins raises no event, as nothing can fly.
    m_parent->m_unseen = nullptr;
    if (m_parent->m_rewardAmount > 0)
        m_parent->OnPrizeAwarded.Raise(m_parent->m_credited);
}

}

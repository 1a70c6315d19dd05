/*
 * Fills one cell of a goods grid with the picture and texts of a single entry. Init stores a
 * shared pointer to the list, the kind and the index, hides the children of the cell and calls
 * VisualizeGoods, which picks a handler by kind. The handlers write into the holder of that kind
 * through ShowIcon, and some add smaller texts with SetDetail; the holder is switched on last.
 * VisualizeGoods needs the list that Init stores, and InitMore belongs after Init, which would
 * hide its holder again.
 */
#include "common/goods/GoodsListItemView.h"

#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "common/content/DynamicFilesLoader.h"
#include "common/widgets/ItemView.h"
#include "engine/data/Numbers.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace common {

REGISTER_COMPONENT(GoodsListItemView, m_iconOnly, m_classicVoucher, m_pwfVoucher, m_packsDictionary,
                   m_gemPiles, m_bingoBoostersTypes, m_collectiblesBoosterTypes, m_topicalItem,
                   m_topicalItemAmountText, m_topicalItemImage)

namespace {

// A smaller icon has space for only one text. The tooltip shows the rest.
constexpr float smallestDetailedIcon = 90;

// The text grows with a large icon, so that an amount stays easy to see, and leaves a small one in sight.
void SetIconText(const ui::Image& icon, std::string_view name, std::string text)
{
    const auto label = icon.Need<ui::LabelBase>(name);
    const float height = icon.Object()->Height();
    // Up to a height of about 108 the size lies between 20 and 28, and above that it is 26 percent
    // of the height, at most 44. A height of 50 gives 20, 80 gives 27.2, 150 gives 39 and 200
    // gives 44.
    label->SetFontSize(std::max(std::clamp(height * 0.34F, 20.0F, 28.0F), std::min(height * 0.26F, 44.0F)));
    label->SetText(std::move(text));
}

std::string Times(int64_t amount)
{
    return wording::Times(double(amount));
}

std::string Quantity(int64_t count)
{
    return count < 2 ? "" : Times(count);
}

std::string PackKey(const PackModel& pack)
{
    // For a joker the rarities 4 to 6 become the keys 13 to 15. With another rarity it gets the
    // key "1", which is also the fallback in HandlePacks.
    if (pack.isJoker)
        return pack.maxRarity >= 4 && pack.maxRarity <= 6 ? std::to_string(pack.maxRarity + 9) : "1";
    // Bonus cards move the key up by 5, so rarity 3 gives "3" without them and "8" with them.
    return std::to_string(int64_t(pack.maxRarity) + (pack.numberOfBonusCards > 0 ? 5 : 0));
}

}

Ref<SceneObject> GoodsListItemView::HolderOf(GoodsListType type) const
{
    return Object()->Need(engine::NameOf(type));
}

void GoodsListItemView::Init(GoodsPointer imsGoodsList, GoodsListType goodsListType, int itemIndex,
                             bool shopDisplay, bool showCoinSprite)
{
    m_imsGoodsList = std::move(imsGoodsList);
    m_goodsListType = goodsListType;
    m_itemIndex = itemIndex;
    m_shopDisplay = shopDisplay;
    m_showCoinSprite = showCoinSprite;
    m_rect = Object();
    for (const auto& holder : Object()->Children())
        holder->SetActive(false);
    VisualizeGoods();
}

void GoodsListItemView::VisualizeGoods()
{
    using enum GoodsListType;
    const IMSGoodsList& goods = *m_imsGoodsList;
    // clang-format off
    switch (m_goodsListType) {
    case Vouchers:        HandleVouchers(); break;
    case Items:           HandleItems(); break;
    case FakeGoods:       HandleDynamicFakeGoods(); break;
    case Packs:           HandlePacks(); break;
    case Decks:           HandleDecks(); break;
    case AdditionalCoins: HandleAdditionalCoins(); break;
    case RemoveAds:       HandleRemoveAds(); break;
    case TopicalPoints:   HandleTopicalItems(); break;
    case LootBoxes:       HandleLootBoxes(); break;
    case CoinsGood:       VisualizeCoinsGood(); break;
    case MiniGameGems:    HandleMiniGameGems(); break;
    case MiniGameTickets: HandleMiniGameTickets(); break;
    // clang-format on
    case BingoBoosters: {
        const auto& booster = EntryOf(goods.bingoBoosters);
        HandleBooster(Times(booster.amount), booster.id, m_bingoBoostersTypes);
        break;
    }
    case CollectiblesBooster: {
        const auto& booster = EntryOf(goods.collectiblesBoosters);
        HandleBooster(wording::ShortDuration(booster.duration), booster.id, m_collectiblesBoosterTypes);
        break;
    }
    case Invalid:
        return;
    default: // The other kinds are an icon with an amount.
        ShowIcon(Times(goods.Entry(m_goodsListType, m_itemIndex).GetAmount()));
    }
    // This also runs after the virtual handlers, whose base versions do nothing, so a subclass has
    // only to fill the holder.
    HolderOf(m_goodsListType)->SetActive(true);
}

float GoodsListItemView::IconSide() const
{
    // The shorter side decides, so the icon stays square and inside the cell: 120 by 100 gives 80.
    return std::min(Object()->Width(), Object()->Height()) * paddingFactor;
}

Ref<ui::Image> GoodsListItemView::ShowIcon(std::string amount, std::string_view name)
{
    const auto icon = HolderOf(m_goodsListType)->Need<ui::Image>(name);
    // The size comes first because SetIconText derives the font size from the icon's height.
    icon->Object()->SetSize({IconSide(), IconSide()});
    SetIconText(*icon, "Amount", m_iconOnly ? "" : std::move(amount));
    return icon;
}

void GoodsListItemView::SetDetail(const Ref<ui::Image>& icon, std::string_view name, std::string text) const
{
    const auto label = icon->Need<ui::LabelBase>(name);
    // With the padding, a cell needs a shorter side of at least 112.5 before a detail is shown.
    // The text is set even when it is hidden.
    label->Object()->SetActive(!m_iconOnly && !text.empty() && IconSide() >= smallestDetailedIcon);
    label->SetText(std::move(text));
}

void GoodsListItemView::HandleVouchers()
{
    const VouchersGroup& group = EntryOf(m_imsGoodsList->vouchers);
    const bool isForFriends = group.voucherType == "P";
    const auto icon = ShowIcon(Quantity(group.Count()));
    icon->SetSprite(isForFriends ? m_pwfVoucher : m_classicVoucher);
    SetIconText(*icon, "Value", isForFriends ? "" : wording::ShortAmount(group.vouchersValue));
}

void GoodsListItemView::HandleDynamicFakeGoods()
{
    const FakeGoods& goods = EntryOf(m_imsGoodsList->fakeGoods);
    const auto icon = ShowIcon(Quantity(goods.quantity), "ItemBG");
    const auto id = engine::data::ParseNumber<int>(goods.id);
    // The quantity is already written here, and VisualizeGoods still switches the holder on, with
    // the sprite that the template has.
    if (!id)
        return LogError("Goods that exist only as an image have the unusable id \"" + goods.id + "\"");
    if (const auto loader = DynamicFilesLoader::Instance())
        icon->SetSprite(loader->GetFakeGoodSprite(*id));
}

void GoodsListItemView::HandlePacks()
{
    const PackModel& pack = EntryOf(m_imsGoodsList->packs);
    const auto icon = ShowIcon(Quantity(pack.quantity), "ItemBG");
    const auto sprite = m_packsDictionary.find(PackKey(pack));
    // The key "1" must be in the dictionary: at() throws if both the pack's own key and this one
    // are missing.
    icon->SetSprite(sprite == m_packsDictionary.end() ? m_packsDictionary.at("1") : sprite->second);
    const bool isKnown = !pack.isJoker && pack.numCardInPack > 0; // The features' servers don't send it.
    SetDetail(icon, "Cards", isKnown ? wording::Count(pack.numCardInPack, "card") : "");
    SetDetail(icon, "Minimum",
              isKnown && pack.maxRarityNumCards > 0 ? "min " + std::to_string(pack.maxRarityNumCards) : "");
}

void GoodsListItemView::HandleAdditionalCoins()
{
    // The features' servers send the amount itself.
    const AdditionalCoins& coins = EntryOf(m_imsGoodsList->additionalCoins);
    const std::string percentage = wording::Percent(coins.percentage);
    // Without a set value the percentage takes the main place, and the detail below stays empty so
    // that it isn't shown twice.
    const auto icon = ShowIcon(coins.isValueSet ? wording::ShortCoins(coins.value) : percentage);
    SetDetail(icon, "Percentage", coins.percentage != 0 && coins.isValueSet ? percentage : "");
}

void GoodsListItemView::HandleMiniGameTickets()
{
    const auto icon = ShowIcon(Times(EntryOf(m_imsGoodsList->tickets).amount));
    SetDetail(icon, "Full", AreTicketsFull() ? "Full" : "");
}

void GoodsListItemView::HandleRemoveAds()
{
    ShowIcon(EntryOf(m_imsGoodsList->removeAds).DurationText());
}

void GoodsListItemView::HandleMiniGameGems()
{
    const int64_t gems = EntryOf(m_imsGoodsList->gems).amount;
    // Each limit belongs to the larger pile: 99 takes sprite 0, 100 sprite 1, 500 sprite 2 and
    // 2000 sprite 3. at() throws if the template lists too few sprites.
    ShowIcon(Times(gems))->SetSprite(m_gemPiles.at(gems < 100 ? 0 : gems < 500 ? 1 : gems < 2000 ? 2 : 3));
}

void GoodsListItemView::HandleBooster(std::string text, int id, const std::vector<SpritePointer>& sprites)
{
    const auto icon = ShowIcon(std::move(text));
    // Ids count from 1 and the vector from 0. An id of 0 would wrap around in the subtraction, so
    // it keeps the template's sprite, as does one past the end.
    if (id >= 1 && size_t(id) <= sprites.size())
        icon->SetSprite(sprites[size_t(id) - 1]);
}

void GoodsListItemView::VisualizeCoinsGood()
{
    const int64_t coins = m_imsGoodsList->CoinsValue();
    ShowIcon(m_showCoinSprite ? wording::ShortCoins(coins) : wording::ShortAmount(coins));
}

void GoodsListItemView::InitMore()
{
    const auto more = Object()->Need("More");
    more->SetActive(true);
    more->Child(0)->SetSize({IconSide(), IconSide()});
}

void GoodsListItemView::InitSmallMore()
{
    for (const auto& mark : FindDeepChildren(Object(), "MoreSmall"))
        mark->SetActive(true);
}

// The order of the list is the precedence: the shop image wins over the main ones, and an image
// that is null or inactive is passed over.
Ref<SceneObject> GoodsListItemView::FindActiveChildSize(const ItemView& itemView)
{
    for (const auto& image :
         {itemView.shopImage, itemView.mainImageMale, itemView.mainImageFemale, itemView.mainImage})
        if (image && image->IsActive())
            return image;
    return itemView.Object();
}

}

/*
 * Fills the views of the different kinds of goods with a good's amount, name and picture. Most
 * kinds first let TollgroveGoodPiecesView write the quantity and then add their own details. Some
 * pictures are asked of the game adapter, which may be null; the view then shows the rest without
 * them. Others come from sprites bound to the view.
 */
#include "features/framework/views/GoodViews.h"

#include "engine/data/Collections.h"
#include "engine/scene/Members.h"
#include "features/framework/goods/GoodKinds.h"
#include "features/framework/util/TollgroveLogger.h"
#include "foundation/Wording.h"

namespace features::framework {

using engine::data::GetOrDefault;

REGISTER_COMPONENT(TollgroveGoodAmountView, m_balanceText, m_isShort, m_isCounted)
REGISTER_COMPONENT(TollgroveGoodPiecesView, m_quantityText)
REGISTER_COMPONENT(TollgroveGoodAvatarItemView, m_avatarItem)
REGISTER_COMPONENT(TollgroveGoodCardDeckSkinView, m_skinNameText, m_skinImage, m_darkened)
REGISTER_COMPONENT(TollgroveGoodFakeView, m_goodImage)
REGISTER_COMPONENT(TollgroveGoodCollectiblePackView, m_packImage, m_packSprites, m_notificationHolder,
                   m_notificationText)
REGISTER_COMPONENT(TollgroveGoodVoucherView, m_voucherValue, m_defaultVoucherImage, m_partyVoucherImage)
REGISTER_COMPONENT(TollgroveGoodBagView, m_image, m_bagsSpritesView)
REGISTER_COMPONENT(TollgroveGoodBoosterView, m_image, m_boosterSprites)

namespace {

// Pairs the image with a callback for a sprite that may come later. A null sprite leaves the
// current picture in place.
IGoodsViewGameAdapter::SpriteArrived ShowIn(const Ref<ui::Image>& image)
{
    return {image.Get(), [image](const SpritePointer& sprite) {
                if (sprite)
                    image->SetSprite(sprite);
            }};
}

}

void TollgroveGoodAmountView::Init(const TollgroveGood& good, const Ref<IGoodsViewGameAdapter>&)
{
    // m_isCounted wins over m_isShort if both are set.
    m_balanceText->SetText(m_isCounted ? wording::Times(double(good.quantity))
                           : m_isShort ? wording::ShortAmount(good.quantity)
                                       : wording::Amount(good.quantity));
}

void TollgroveGoodPiecesView::Init(const TollgroveGood& good, const Ref<IGoodsViewGameAdapter>&)
{
    m_quantityText->SetText(wording::Times(double(good.quantity)));
    // A single piece shows no number; the text appears from 2 upwards.
    m_quantityText->Object()->SetActive(good.quantity > 1);
}

void TollgroveGoodAvatarItemView::Init(const TollgroveGood& good,
                                       const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter)
{
    // Clears the item of an earlier Init, which would otherwise stay beside the new one. This
    // happens even without an adapter.
    for (const auto& former : m_avatarItem->Children())
        former->Destroy();
    if (goodsViewGameAdapter)
        goodsViewGameAdapter->ShowAvatarItem(good.id, m_avatarItem);
}

void TollgroveGoodCardDeckSkinView::Init(const TollgroveGood& good,
                                         const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter)
{
    // The cast to a reference throws std::bad_cast if the good is of another kind, so this view
    // must only get card deck skins. The pack, voucher and bag views have the same rule for their
    // kinds.
    const auto& deck = dynamic_cast<const GoodCardDeckSkin&>(good);
    m_skinNameText->SetText(deck.name);
    // The selected deck is tinted with m_darkened, and white puts back the normal look when the
    // view is used for another deck.
    m_skinImage->SetColour(deck.isSelected ? m_darkened : Colour{1, 1, 1, 1});
    if (goodsViewGameAdapter)
        goodsViewGameAdapter->GetCardDeckSkinSprite(deck.goodsViewAddr, ShowIn(m_skinImage));
}

void TollgroveGoodFakeView::Init(const TollgroveGood& good,
                                 const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter)
{
    TollgroveGoodPiecesView::Init(good, goodsViewGameAdapter);
    if (goodsViewGameAdapter)
        goodsViewGameAdapter->GetFakeGoodSprite(good.id, ShowIn(m_goodImage));
}

void TollgroveGoodCollectiblePackView::Init(const TollgroveGood& good,
                                            const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter)
{
    TollgroveGoodPiecesView::Init(good, goodsViewGameAdapter);
    const auto& pack = dynamic_cast<const GoodCollectiblePack&>(good);
    // A pack without a known number of cards, 0 or less, hides the notification; its text is set
    // regardless.
    m_notificationHolder->SetActive(pack.numCardInPack >= 1);
    m_notificationText->SetText(wording::Count(pack.numCardInPack, "card"));
    // Sprites are looked up by the good's name. If none is found, the former picture stays and the
    // error gives the rarity.
    if (const SpritePointer sprite = GetOrDefault(m_packSprites, pack.GoodName()))
        m_packImage->SetSprite(sprite);
    else
        TollgroveLogger::ErrorFormat("There is no image for a pack of rarity {0}", pack.maxRarity);
}

void TollgroveGoodVoucherView::Init(const TollgroveGood& good,
                                    const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter)
{
    TollgroveGoodPiecesView::Init(good, goodsViewGameAdapter);
    const auto& voucher = dynamic_cast<const GoodVoucher&>(good);
    // A party voucher swaps the default image for its own and hides the entry cost. Both cases set
    // all three elements, so a view can change from one kind to the other.
    const bool isForParty = voucher.voucherType == "P";
    m_voucherValue->SetText(wording::ShortAmount(voucher.entryCost));
    m_voucherValue->Object()->SetActive(!isForParty);
    m_defaultVoucherImage->SetEnabled(!isForParty);
    m_partyVoucherImage->Object()->SetActive(isForParty);
}

void TollgroveGoodBagView::Init(const TollgroveGood& good,
                                const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter)
{
    TollgroveGoodPiecesView::Init(good, goodsViewGameAdapter);
    const int rarity = dynamic_cast<const GoodBag&>(good).rarity;
    // Rarities start at 1 and the list at 0, so rarity 3 takes the sprite at index 2. A rarity of
    // 0, or one beyond the list, leaves the image as it is.
    if (rarity >= 1 && size_t(rarity) <= m_bagsSpritesView.size())
        m_image->SetSprite(m_bagsSpritesView[size_t(rarity) - 1]);
}

void TollgroveGoodBoosterView::Init(const TollgroveGood& good,
                                    const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter)
{
    TollgroveGoodPiecesView::Init(good, goodsViewGameAdapter);
    // A pointer cast gives null instead of throwing, so other boosters keep the plain quantity.
    // This must follow the base Init, which hides the text for a quantity of 1, although one
    // minute has to be shown.
    if (dynamic_cast<const GoodCollectiblesBooster*>(&good)) { // Its quantity is a time in minutes.
        m_quantityText->SetText(wording::ShortDuration(good.quantity));
        m_quantityText->Object()->SetActive(true);
    }
    // The sprites are keyed by the id as text, so id 12 looks for "12". An unknown id keeps the
    // present image and is not logged.
    if (const SpritePointer sprite = GetOrDefault(m_boosterSprites, std::to_string(good.id)))
        m_image->SetSprite(sprite);
}

}

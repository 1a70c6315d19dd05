#include "features/framework/views/GoodViews.h"

#include "engine/data/Collections.h"
#include "engine/scene/Members.h"
#include "features/framework/goods/GoodKinds.h"
#include "features/framework/util/TollgroveLogger.h"
#include "foundation/Wording.h"

namespace features::framework {

using engine::data::GetOrDefault;

REGISTER_COMPONENT(TollgroveGoodAmountView, balanceText, m_isShort, m_isCounted)
REGISTER_COMPONENT(TollgroveGoodPiecesView, quantityText)
REGISTER_COMPONENT(TollgroveGoodAvatarItemView, avatarItem)
REGISTER_COMPONENT(TollgroveGoodCardDeckSkinView, skinNameText, skinImage, darkened)
REGISTER_COMPONENT(TollgroveGoodFakeView, goodImage)
REGISTER_COMPONENT(TollgroveGoodCollectiblePackView, packImage, packSprites, notificationHolder,
                   notificationText)
REGISTER_COMPONENT(TollgroveGoodVoucherView, voucherValue, defaultVoucherImage, partyVoucherImage)
REGISTER_COMPONENT(TollgroveGoodBagView, image, bagsSpritesView)
REGISTER_COMPONENT(TollgroveGoodBoosterView, image, boosterSprites)

namespace {

IGoodsViewGameAdapter::SpriteArrived ShowIn(const Ref<ui::Image>& image)
{
    return {image.Get(), [image](const SpritePointer& sprite) { image->SetSprite(sprite); }};
}

}

void TollgroveGoodAmountView::Init(const TollgroveGood& good, const Ref<IGoodsViewGameAdapter>&)
{
    balanceText->SetText(m_isCounted ? wording::Times(double(good.Quantity))
                         : m_isShort ? wording::ShortAmount(good.Quantity)
                                     : wording::Amount(good.Quantity));
}

void TollgroveGoodPiecesView::Init(const TollgroveGood& good, const Ref<IGoodsViewGameAdapter>&)
{
    quantityText->SetText(wording::Times(double(good.Quantity)));
    quantityText->Object()->SetActive(good.Quantity > 1);
}

void TollgroveGoodAvatarItemView::Init(const TollgroveGood& good,
                                       const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter)
{
    for (const auto& former : avatarItem->Children())
        former->Destroy();
    if (goodsViewGameAdapter)
        goodsViewGameAdapter->ShowAvatarItem(good.ID, avatarItem);
}

void TollgroveGoodCardDeckSkinView::Init(const TollgroveGood& good,
                                         const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter)
{
    const auto& deck = dynamic_cast<const GoodCardDeckSkin&>(good);
    skinNameText->SetText(deck.Name);
    skinImage->SetColour(deck.IsSelected ? darkened : Colour{1, 1, 1, 1});
    if (goodsViewGameAdapter)
        goodsViewGameAdapter->GetCardDeckSkinSprite(deck.GoodsViewAddr, ShowIn(skinImage));
}

void TollgroveGoodFakeView::Init(const TollgroveGood& good,
                                 const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter)
{
    TollgroveGoodPiecesView::Init(good, goodsViewGameAdapter);
    if (goodsViewGameAdapter)
        goodsViewGameAdapter->GetFakeGoodSprite(good.ID, ShowIn(goodImage));
}

void TollgroveGoodCollectiblePackView::Init(const TollgroveGood& good,
                                            const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter)
{
    TollgroveGoodPiecesView::Init(good, goodsViewGameAdapter);
    const auto& pack = dynamic_cast<const GoodCollectiblePack&>(good);
    notificationHolder->SetActive(pack.NumCardInPack >= 1);
    notificationText->SetText(std::to_string(pack.NumCardInPack));
    const SpritePointer sprite = GetOrDefault(packSprites, pack.GoodName());
    if (!sprite)
        TollgroveLogger::ErrorFormat("Trying to show pack with rarity {0} but no correlating pack graphic "
                                     "was supplied to the TollgroveGoodView. Implement it in your variant.",
                                     pack.MaxRarity);
    packImage->SetSprite(sprite);
}

void TollgroveGoodVoucherView::Init(const TollgroveGood& good,
                                    const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter)
{
    TollgroveGoodPiecesView::Init(good, goodsViewGameAdapter);
    const auto& voucher = dynamic_cast<const GoodVoucher&>(good);
    const bool isForParty = voucher.VoucherType == "P";
    voucherValue->SetText(wording::ShortAmount(voucher.EntryCost));
    voucherValue->Object()->SetActive(!isForParty);
    defaultVoucherImage->SetEnabled(!isForParty);
    partyVoucherImage->Object()->SetActive(isForParty);
}

void TollgroveGoodBagView::Init(const TollgroveGood& good,
                                const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter)
{
    TollgroveGoodPiecesView::Init(good, goodsViewGameAdapter);
    const int rarity = dynamic_cast<const GoodBag&>(good).Rarity;
    if (rarity >= 1 && size_t(rarity) <= bagsSpritesView.size())
        image->SetSprite(bagsSpritesView[size_t(rarity) - 1]);
}

void TollgroveGoodBoosterView::Init(const TollgroveGood& good,
                                    const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter)
{
    TollgroveGoodPiecesView::Init(good, goodsViewGameAdapter);
    if (const SpritePointer sprite = GetOrDefault(boosterSprites, std::to_string(good.ID)))
        image->SetSprite(sprite);
}

}

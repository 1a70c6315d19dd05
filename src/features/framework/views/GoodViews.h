// The views of the single kinds of goods, below a TollgroveGoodView.
#pragma once

#include "features/framework/views/TollgroveGoodView.h"

namespace features::framework {

// An amount below an image that the template gives.
class TollgroveGoodAmountView : public Component, public ITollgroveGoodView {
    COMPONENT(TollgroveGoodAmountView)

public:
    void Init(const TollgroveGood& good, const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter) override;

private:
    Ref<ui::LabelBase> m_balanceText;
    bool m_isShort = false;   // 12K in place of 12,345
    bool m_isCounted = false; // The amount is written as ×2.
};

// Shows "3x" for three pieces and no text for one.
class TollgroveGoodPiecesView : public Component, public ITollgroveGoodView {
    COMPONENT(TollgroveGoodPiecesView)

public:
    void Init(const TollgroveGood& good, const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter) override;

protected:
    Ref<ui::LabelBase> m_quantityText;
};

class TollgroveGoodAvatarItemView final : public Component, public ITollgroveGoodView {
    COMPONENT(TollgroveGoodAvatarItemView)

public:
    void Init(const TollgroveGood& good, const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter) override;

private:
    Ref<SceneObject> m_avatarItem;
};

class TollgroveGoodCardDeckSkinView final : public Component, public ITollgroveGoodView {
    COMPONENT(TollgroveGoodCardDeckSkinView)

public:
    void Init(const TollgroveGood& good, const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter) override;

private:
    Ref<ui::LabelBase> m_skinNameText;
    Ref<ui::Image> m_skinImage;
    Colour m_darkened{0.75F, 0.75F, 0.75F, 1}; // of the selected deck
};

class TollgroveGoodFakeView final : public TollgroveGoodPiecesView {
    COMPONENT(TollgroveGoodFakeView)

public:
    void Init(const TollgroveGood& good, const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter) override;

private:
    Ref<ui::Image> m_goodImage;
};

class TollgroveGoodCollectiblePackView final : public TollgroveGoodPiecesView {
    COMPONENT(TollgroveGoodCollectiblePackView)

public:
    void Init(const TollgroveGood& good, const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter) override;

private:
    Ref<ui::Image> m_packImage;
    std::map<std::string, SpritePointer> m_packSprites; // by the names of the packs, such as "pack1"
    Ref<SceneObject> m_notificationHolder;
    Ref<ui::LabelBase> m_notificationText;
};

class TollgroveGoodVoucherView final : public TollgroveGoodPiecesView {
    COMPONENT(TollgroveGoodVoucherView)

public:
    void Init(const TollgroveGood& good, const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter) override;

private:
    Ref<ui::LabelBase> m_voucherValue;
    Ref<ui::Image> m_defaultVoucherImage;
    Ref<ui::Image> m_partyVoucherImage; // for games with friends
};

class TollgroveGoodBagView final : public TollgroveGoodPiecesView {
    COMPONENT(TollgroveGoodBagView)

public:
    void Init(const TollgroveGood& good, const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter) override;

private:
    Ref<ui::Image> m_image;
    std::vector<SpritePointer> m_bagsSpritesView; // by rarity, from 1
};

class TollgroveGoodBoosterView final : public TollgroveGoodPiecesView {
    COMPONENT(TollgroveGoodBoosterView)

public:
    void Init(const TollgroveGood& good, const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter) override;

private:
    Ref<ui::Image> m_image;
    std::map<std::string, SpritePointer> m_boosterSprites; // by the ids of the boosters
};

}

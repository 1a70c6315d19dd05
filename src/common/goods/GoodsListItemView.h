#pragma once

#include "common/goods/IMSGoodsList.h"

namespace common {

class ItemView;

// A cell that shows one entry of a goods list. Its template has a holder for each kind of goods, which is
// called like the GoodsListType. Most of them have an "Icon" and an "Icon/Amount".
class GoodsListItemView : public Component {
    COMPONENT(GoodsListItemView)

public:
    void Init(GoodsPointer imsGoodsList, GoodsListType goodsListType, int itemIndex, bool shopDisplay,
              bool showCoinSprite);
    void VisualizeGoods();
    void InitMore();      // shows the holder "More", which stands for further goods
    void InitSmallMore(); // adds a small mark that says the same
    // Returns the item's visible image, or the view's own object.
    static Ref<SceneObject> FindActiveChildSize(const ItemView& itemView);

protected:
    static constexpr float paddingFactor = 0.8F; // the part of the cell that an icon takes

    virtual void HandleItems() {}
    virtual void HandleDecks() {}
    virtual void HandleTopicalItems() {}
    virtual void HandleLootBoxes() {}
    virtual bool AreTicketsFull() const { return false; }

    Ref<SceneObject> HolderOf(GoodsListType type) const;

    GoodsPointer m_imsGoodsList;
    GoodsListType m_goodsListType = GoodsListType::Invalid;
    int m_itemIndex = 0; // among the entries of its kind
    Ref<SceneObject> m_rect;
    bool m_shopDisplay = false;
    bool m_showCoinSprite = false;
    Ref<SceneObject> m_topicalItem;
    Ref<ui::LabelBase> m_topicalItemAmountText;
    Ref<ui::Image> m_topicalItemImage;

private:
    template <class Entry>
    const Entry& EntryOf(const std::vector<Entry>& entries) const
    {
        return entries.at(size_t(m_itemIndex));
    }
    float IconSide() const;
    Ref<ui::Image> ShowIcon(std::string amount, std::string_view name = "Icon");
    void SetDetail(const Ref<ui::Image>& icon, std::string_view name, std::string text) const;

    void HandleVouchers();
    void HandleDynamicFakeGoods();
    void HandlePacks();
    void HandleAdditionalCoins();
    void HandleRemoveAds();
    void HandleMiniGameGems();
    void HandleMiniGameTickets();
    void HandleBooster(std::string text, int id, const std::vector<SpritePointer>& sprites);
    void VisualizeCoinsGood();

    bool m_iconOnly = false;
    SpritePointer m_classicVoucher;
    SpritePointer m_pwfVoucher;
    std::map<std::string, SpritePointer> m_packsDictionary;
    std::vector<SpritePointer> m_gemPiles;           // from a few gems to very many
    std::vector<SpritePointer> m_bingoBoostersTypes; // by id, from 1
    std::vector<SpritePointer> m_collectiblesBoosterTypes;
};

}

#pragma once

#include "features/framework/goods/TollgroveGoodsList.h"
#include "foundation/Callback.h"

namespace features::framework {

// Images of goods that only the host knows.
class IGoodsViewGameAdapter {
public:
    virtual ~IGoodsViewGameAdapter() = default;

    using SpriteArrived = Callback<SpritePointer>; // runs at once or later; the sprite may be null

    // Shows the item below the parent and in its size, because it may consist of several images.
    virtual void ShowAvatarItem(int itemID, const Ref<SceneObject>& parent) = 0;
    virtual void GetFakeGoodSprite(int goodID, SpriteArrived callback) = 0;
    virtual void GetCardDeckSkinSprite(const std::string& cardDeckSkinPath, SpriteArrived callback) = 0;
};

// The part of a TollgroveGoodView that shows one kind of good. Each has a node of its own.
class ITollgroveGoodView {
public:
    virtual ~ITollgroveGoodView() = default;
    virtual void Init(const TollgroveGood& good, const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter) = 0;
};

// Shows one good of any kind. The template "featureHost/GoodView" has it.
class TollgroveGoodView : public Component {
    COMPONENT(TollgroveGoodView)

public:
    virtual void Init(const TollgroveGoodsList& goodsList,
                      const Ref<IGoodsViewGameAdapter>& goodsViewGameAdapter, int index);
    const std::string& GoodTypeCode() const { return m_goodTypeCode; }
    bool HasViewOf(std::string_view goodTypeCode) const
    {
        return m_views.contains(std::string(goodTypeCode));
    }
    // Returns null and logs an error for a kind that has no view.
    Ref<ITollgroveGoodView> GetActiveView(std::string_view goodTypeCode) const;
    void EnableView(std::string_view goodTypeCode); // hides those of all other kinds
    void PlayFinalState();

protected:
    void OnEnabled() override;

private:
    Routine PlayEntryAnimation();

    std::string m_goodTypeCode;
    std::map<std::string, Ref<SceneObject>> m_views; // by the type codes of their goods
};

}

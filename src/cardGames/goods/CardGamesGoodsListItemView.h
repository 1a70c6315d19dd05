#pragma once

#include "common/avatars/MAvatarModel.h"
#include "common/goods/GoodsListItemView.h"
#include "engine/render/Sprite.h"

#include <functional>
#include <string>

namespace cardGames {

// The running event sets this when it starts.
struct GoodsArt {
    static std::function<SpritePointer()> GetTopicalIcon;
};

// A cell for goods that only card games have: avatar items, decks, and the points and boxes of events.
class CardGamesGoodsListItemView final : public GoodsListItemView {
    COMPONENT(CardGamesGoodsListItemView)

protected:
    void HandleItems() override;
    void HandleDecks() override;
    void HandleTopicalItems() override;
    void HandleLootBoxes() override;

private:
    void ContinueHandleItems(const Ref<SceneObject>& itemsObject);
    void Fit(SceneObject& picture) const;
    void FitTopicalItem() const;

    std::string id;
    Ref<SceneObject> downloading;
    int m_loads = 0; // a picture that comes after the next one was asked for is not wanted any more
};

}

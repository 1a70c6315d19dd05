#pragma once

#include "common/avatars/MAvatarModel.h"
#include "common/goods/GoodsListItemView.h"
#include "engine/render/Sprite.h"

#include <functional>
#include <string>

namespace cardGames {

// Where the cells get their pictures. The services that have them set these when they start.
struct GoodsArt {
    using Loaded = std::function<void(Ref<SceneObject>)>; // or null

    // Puts something to wear below the parent, by its id in the catalogue.
    static std::function<void(const std::string& id, SceneObject& parent, MAvatarTypes::GenderType gender,
                              Loaded onFinishLoad, bool shopDisplay)>
        GetAvatarItem;
    static std::function<Ref<SceneObject>(const CardDeckModel& deck, SceneObject& parent)> CreateDeck;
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

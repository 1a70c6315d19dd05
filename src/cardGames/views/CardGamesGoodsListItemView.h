#pragma once

#include "common/models/MAvatarModel.h"
#include "common/views/GoodsListItemView.h"
#include "engine/render/Sprite.h"

#include <functional>
#include <string>

namespace cardGames::views {

// Where the cells get their pictures. The services that have them set these when they start.
struct GoodsArt {
    using Loaded = std::function<void(engine::Ref<engine::SceneObject>)>; // or null

    // Puts something to wear below the parent, by its id in the catalogue.
    static std::function<void(const std::string& id, engine::SceneObject& parent,
                              common::models::MAvatarTypes::GenderType gender, Loaded onFinishLoad,
                              bool shopDisplay)>
        GetAvatarItem;
    static std::function<engine::Ref<engine::SceneObject>(const common::models::CardDeckModel& deck,
                                                          engine::SceneObject& parent)>
        CreateDeck;
    static std::function<engine::render::SpritePointer()> GetTopicalIcon;
};

// A cell for goods that only card games have: avatar items, decks, and the points and boxes of events.
class CardGamesGoodsListItemView final : public common::views::GoodsListItemView {
    COMPONENT(CardGamesGoodsListItemView)

protected:
    void HandleItems() override;
    void HandleDecks() override;
    void HandleTopicalItems() override;
    void HandleLootBoxes() override;

private:
    void ContinueHandleItems(const engine::Ref<engine::SceneObject>& itemsObject);
    void Fit(engine::SceneObject& picture) const;
    void FitTopicalItem() const;

    std::string id;
    engine::Ref<engine::SceneObject> downloading;
    int m_loads = 0; // a picture that comes after the next one was asked for is not wanted any more
};

}

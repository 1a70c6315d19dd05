#pragma once

#include "common/avatars/MAvatarModel.h"
#include "common/goods/GoodsListItemView.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Instance.h"

#include <string>

namespace cardGames {

// The art of the topical event. An instance exists while one runs.
class TopicalArt : public Owner, public SingleInstance<TopicalArt> {
public:
    virtual SpritePointer GetTopicalIcon() const = 0;

protected:
    TopicalArt() { ClaimInstance(); }
};

// A cell for goods that only card games have: avatar items, decks, and the points and boxes of events.
class CardGamesGoodsListItemView final : public GoodsListItemView {
    COMPONENT(CardGamesGoodsListItemView)

protected:
    void HandleItems() override;
    void HandleDecks() override;
    void HandleTopicalItems() override;
    void HandleLootBoxes() override;
    bool AreTicketsFull() const override;

private:
    void OnCatalogueChanged();
    void ContinueHandleItems(const Ref<SceneObject>& itemsObject);
    void Fit(SceneObject& icon) const;
    void FitTopicalItem() const;

    std::string m_id;
    Ref<SceneObject> m_downloading;
    int m_loads = 0; // counts requests, so that the image of an outdated one is ignored
};

}

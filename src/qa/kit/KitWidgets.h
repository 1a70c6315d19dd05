#pragma once

#include "cardGames/goods/CardGamesGoodsListItemView.h"
#include "cardGames/marketing/VariantRoomController.h"
#include "engine/scene/Routine.h"

namespace qa {

// Animates the kit's small widgets.
class KitWidgets final : public Component {
    COMPONENT(KitWidgets)

public:
    void ShowGoods(int points);
    void Hint(bool isLong);
    void HintWithClip();
    void Transition(bool isFromGame);
    void ShowTable(const std::string& zone);
    void ShowMenu() { m_menu->SetActive(true); }

protected:
    void OnFirstFrame() override;

private:
    struct SampleArt final : TopicalArt {
        SpritePointer GetTopicalIcon() const override;
    };

    Routine Change(bool isFromGame);

    SampleArt m_art;
    std::vector<Ref<CardGamesGoodsListItemView>> m_goods;
    Ref<VariantRoomController> m_tables;
    Ref<SceneObject> m_menu;
};

}

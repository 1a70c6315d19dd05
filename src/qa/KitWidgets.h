/*
 * Declares the component behind the kit's small widgets: goods items, hints, transitions, tables
 * and a menu. Public operations act on the referenced views, and a transition's course belongs in
 * a private routine, as it takes time.
 */
#pragma once

#include "cardGames/controllers/VariantRoomController.h"
#include "cardGames/views/CardGamesGoodsListItemView.h"
#include "engine/core/Routine.h"

namespace qa {

// Moves the kit's small widgets.
class KitWidgets final : public engine::Component {
    COMPONENT(KitWidgets)

public:
    void ShowGoods(int points);
    void Hint(bool isLong);
    void HintWithClip();
    void Transition(bool isFromGame);
    void ShowTable(const std::string& zone);
    void ShowMenu() { m_menu->SetActive(true); }

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    engine::Routine Change(bool isFromGame);

    std::vector<engine::Ref<cardGames::views::CardGamesGoodsListItemView>> m_goods;
    engine::Ref<cardGames::controllers::VariantRoomController> m_tables;
    engine::Ref<engine::SceneObject> m_menu;
};

}

#pragma once

#include "common/albums/CollectiblesAlbumModel.h"
#include "foundation/BalanceHold.h"

namespace engine::motion {
class Animator;
}
namespace engine::ui {
class Button;
}

namespace cardGames {

// The prize of a completed set, or of the whole album. It stays until the player has collected it, and comes
// back with the next opening of the album otherwise.
class CollectiblesCompletedView final : public Component {
    COMPONENT(CollectiblesCompletedView)

public:
    void OpenForSet(const CollectiblesSetModel& set);
    void OpenForAlbum();
    void OnCollect();
    void Leave(); // after a failure

private:
    void Open(const char* title, const std::string& name, const SpritePointer& icon,
              const IMSGoodsList& prize);
    Routine CollectBeforeEnd(); // of the album, which takes the view away
    void OnPrizeClaimed(std::shared_ptr<BalanceHold> credited);
    Routine CollectPrize(BalanceHold credited);
    void Close();

    std::optional<int> m_setId; // none for the album
    Routine m_end;
    Ref<ui::Button> m_collectBtn;
    Ref<SceneObject> m_closeButton;
    Ref<motion::Animator> m_animator;
    Ref<ui::LabelBase> m_prize;
};

}

#pragma once

#include "cardGames/cards/Card.h"
#include "engine/motion/Pace.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/ui/Receivers.h"

namespace engine::motion {
class Animator;
}
namespace engine::ui {
class Image;
}

namespace app::proving {

// How a card lies: where, turned by how many degrees, and how large.
struct Lie {
    engine::Vector2 place;
    float turn = 0;
    float scale = 1;
};

// A card on the proving table. How it rises, is held and turns over stands in its clip.
class ProvingCard final : public engine::Component, public engine::ui::HoverReceiver {
    COMPONENT(ProvingCard)

public:
    cardGames::Card Card() const { return m_card; }
    void SetCard(cardGames::Card card) { m_card = card; }
    void SetBack(engine::render::SpritePointer back);
    bool IsOpen() const { return m_open; }
    void TurnOver();
    void SetHeld(bool held);
    void SetMeld(int meld); // 1 to 3 have a mark, 0 has none

    // Changes its parent, and glides from where it lies now.
    void GoTo(engine::SceneObject& parent, const Lie& lie, const engine::motion::Pace& pace);

    void OnPointerEnter(const engine::ui::PointerEventPointer& event) override;
    void OnPointerExit(const engine::ui::PointerEventPointer& event) override;

private:
    void ShowOtherSide(); // called by the clip when the card stands on its edge
    void ShowSide();

    engine::Ref<engine::ui::Image> m_side;
    engine::Ref<engine::ui::Image> m_mark;
    engine::Ref<engine::motion::Animator> m_animator;
    engine::render::SpritePointer m_back;
    cardGames::Card m_card;
    bool m_open = false;
};

}

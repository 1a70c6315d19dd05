#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace engine::motion {
class Animator;
}
namespace engine::ui {
class Button;
}

namespace app::proving {

// A panel over the dimmed table. It is closed with a word, which tells what the player has chosen.
class ProvingPopup final : public engine::Component {
    COMPONENT(ProvingPopup)

public:
    engine::Event<std::string> OnClosed; // once it is gone

    engine::Ref<engine::SceneObject> Panel() const { return m_panel; }
    void Close(const std::string& answer);
    void Choose(engine::Ref<engine::ui::Button> button); // its caption is the answer

protected:
    void OnCreated() override;

private:
    void Leave();
    void End(); // called by the clip when it is out of sight

    engine::Ref<engine::SceneObject> m_panel;
    engine::Ref<engine::motion::Animator> m_animator;
    std::optional<std::string> m_answer;
};

}

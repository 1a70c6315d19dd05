#pragma once

namespace features::bingo {

// Lets the button of a guide appear when the player has had time to read it.
class BingoFtueNextButton final : public Component {
    COMPONENT(BingoFtueNextButton)

protected:
    void OnEnabled() override { m_appearance = ShowLater(); }

private:
    Routine ShowLater();

    Ref<SceneObject> m_nextButton;
    Routine m_appearance;
};

}

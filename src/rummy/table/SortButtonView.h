#pragma once

namespace engine::ui {
class Shine;
}

namespace rummy {

// The button that puts the hand into its best order. For new players it shines while there is a better one.
class SortButtonView final : public Component {
    COMPONENT(SortButtonView)

public:
    void OnOptimalClick();
    void SetInteractability(bool interactable) { m_button->SetInteractable(interactable); }
    void CheckForShowShiny();

protected:
    void OnCreated() override;

private:
    Routine SortWhenLanded();

    Ref<ui::Button> m_button;
    Ref<ui::Shine> m_shine;
    int m_sortOnShinyTillLevel = 0; // negative: at every level
    Routine m_sorting;
};

}

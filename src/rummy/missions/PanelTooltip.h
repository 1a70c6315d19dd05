#pragma once

namespace engine::motion {
class Animator;
}

namespace rummy {

// The tooltip of a panel beside the game. It closes after a while, and when another panel opens its own. Its
// clip has the triggers "Anim_In" and "Anim_Out".
class PanelTooltip final : public Component {
    COMPONENT(PanelTooltip)

public:
    enum class Place { BesideThePanel, BelowTheStrip };
    void ShowTooltip(double seconds, Place place = Place::BesideThePanel);
    // For the player's click. While it is open, a press elsewhere only closes it.
    void Toggle(double seconds);
    void HideTooltip();

    Event<> OnShown;

protected:
    void OnCreated() override;
    void OnLateFrame() override;

private:
    Routine HideLater(double seconds);

    Ref<motion::Animator> m_animator;
    Ref<SceneObject> m_tooltip;
    Place m_place = Place::BesideThePanel;
    Vector2 m_besidePanel;
    float m_height = 0;
    Routine m_hiding;
    bool m_isOpen = false;
};

}

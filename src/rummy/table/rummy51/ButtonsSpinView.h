#pragma once

namespace rummy {

class SortButtonView;

// The sort button of the Rummy 51 table. It spins round to the hunt button while the whole hand can be laid.
class ButtonsSpinView final : public Component {
    COMPONENT(ButtonsSpinView)

public:
    void SetHuntButton(bool state); // ignored during a spin, whose end asks again
    void ResetHuntSortButton();
    void ResetsBtnSpinAnimatorState();
    void SetAnimatorEnabled(bool enabled) { Get<motion::Animator>()->SetEnabled(enabled); }
    const Ref<ui::Button>& GetHuntButton() const { return m_btnHunt; }
    const Ref<SortButtonView>& GetSortButton() const { return m_sortButtonView; }

    Event<> OnHunt; // the hunt button was pressed; the buttons then stand still until they are reset

private:
    void OnHuntClick();
    void OnAnimationDone();
    void SetSpinning(bool spinning);

    Ref<ui::Button> m_btnHunt;
    Ref<SortButtonView> m_sortButtonView;
    bool m_isHuntButtonOn = false;
    bool m_isAnimationPlaying = false;
};

}

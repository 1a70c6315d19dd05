#pragma once

#include "rummy/table/TableFollower.h"

namespace rummy {

// The brass button between the piles. It offers to pass on the open card, and to knock or go gin when the
// best arrangement of the hand is within the round's limit. A knock makes that arrangement.
class PassKnockButtonView final : public TableFollower {
    COMPONENT(PassKnockButtonView)

public:
    enum class ButtonState { Pass, Knock, Gin };

    static constexpr int ginValue = 0;

    void Show(bool show, bool pass, int deadwood);
    void Hide(bool immediately);
    bool IsShown() const { return m_isShown; }
    bool OffersGin() const { return m_isShown && m_buttonState == ButtonState::Gin; }
    void Refresh(); // after a reconnect, and when the table is set up
    void RematchRefresh();
    // Keeps the button hidden in the discard phase that a draw and discard in one move passes through.
    void OverrideHideButton() { m_drawDiscardOverride = true; }
    void OnAutoPassPlayed() { hasPlayerPassed = true; }

    // A click calls both, in this order.
    void OnClick();
    void OnPassOrKnock();

    bool hasPlayerPassed = false;

protected:
    void OnCreated() override;
    void TableStateEnter(RummyGameState state) override;
    void TableStateExit(RummyGameState state) override;

private:
    void OnHandSorted(int deadwood);
    void PassTurn();
    void Knock();

    Ref<ui::Button> m_button;
    Ref<SceneObject> m_passFace;
    Ref<SceneObject> m_knockFace;
    Ref<SceneObject> m_ginFace;
    Ref<ui::LabelBase> m_text;
    Ref<Component> m_shine;
    float m_fadeDuration = 0.35F;
    ButtonState m_buttonState = ButtonState::Pass;
    bool m_isClicked = false;
    bool m_isShown = false;
    bool m_drawDiscardOverride = false;
};

}

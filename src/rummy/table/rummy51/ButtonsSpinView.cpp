/*
 * Swaps the sort button for the hunt button and back by playing a spin in the animator. A spin
 * blocks both buttons until OnAnimationDone frees them and has the hand look for melds again.
 * Pressing hunt switches the animator off, which keeps further requests out until a reset.
 */
#include "rummy/table/rummy51/ButtonsSpinView.h"

#include "common/base/Log.h"
#include "rummy/table/RummyGTFactory.h"
#include "rummy/table/SortButtonView.h"
#include "rummy/table/hand/BaseHandView.h"

namespace rummy {

namespace {

void DetectMelds()
{
    if (const auto factory = RummyGTFactory::Instance())
        factory->GetHandView()->DetectMelds();
}

}

REGISTER_COMPONENT(ButtonsSpinView, m_btnHunt, m_sortButtonView, OnHuntClick, OnAnimationDone)

void ButtonsSpinView::OnHuntClick()
{
    SetAnimatorEnabled(false);
    m_btnHunt->Object()->SetActive(false);
    OnHunt.Raise();
}

void ButtonsSpinView::SetHuntButton(bool state)
{
    const auto animator = Get<motion::Animator>();
    if (state == m_isHuntButtonOn || m_isAnimationPlaying || !animator->IsEnabled())
        return;
    m_isHuntButtonOn = state;
    SetSpinning(true);
    const std::string spin = state ? "Best Sort To Hunt" : "Hunt To Best Sort";
    Log("Hunt: PlayAnimation " + spin);
    animator->Play(spin, 0);
}

void ButtonsSpinView::OnAnimationDone()
{
    Log("Hunt: OnAnimationDone");
    SetSpinning(false);
    DetectMelds();
}

void ButtonsSpinView::SetSpinning(bool spinning)
{
    m_isAnimationPlaying = spinning;
    m_btnHunt->SetEnabled(!spinning);
    m_sortButtonView->SetInteractability(!spinning);
}

void ButtonsSpinView::ResetHuntSortButton()
{
    ResetsBtnSpinAnimatorState();
    DetectMelds();
}

void ButtonsSpinView::ResetsBtnSpinAnimatorState()
{
    m_isHuntButtonOn = false;
    // A reset may cut a spin short. If the flag stayed set without the spin's end being reported,
    // SetHuntButton would drop every later request.
    SetSpinning(false);
    SetAnimatorEnabled(true);
    Get<motion::Animator>()->Play("Sort", 0);
}

}

/*
 * Runs the lounge from its setup through the entrance of each tier, and passes a broken box to the
 * group that is on. OnLoungeFinished connects the events, then EnterViews opens the curtain and
 * raises OnLoungeReady, on which the guide waits.
 */
#include "features/picker/views/PickerLounge.h"

namespace features::picker {

REGISTER_COMPONENT(PickerIntermissionScreenView, m_anim)
REGISTER_COMPONENT(PickerLounge, m_scene, m_boards, m_closeButton, m_curtain, m_miniJackpots, m_pickerFtue,
                   m_ftuParent, OnClose, OnInfoClick)

Task<> PickerIntermissionScreenView::TurnOn()
{
    // Set before the clip plays, so the flag already tells the new state while the clip runs.
    m_isOn = true;
    co_await PickerPart::Play(m_anim, "turnOn");
}

Task<> PickerIntermissionScreenView::TurnOff()
{
    m_isOn = false;
    co_await PickerPart::Play(m_anim, "turnOff");
}

// The guide is a part like the others.
void PickerLounge::InjectController(const Ref<SceneObject>& target)
{
    if (m_controller->NeedToShowFtue()) {
        // Marked as shown when the guide is made, not when the player has finished it.
        m_controller->SetFtueValue(true);
        m_ftue = m_pickerFtue->Make(m_ftuParent);
    }
    BaseLounge::InjectController(target);
}

void PickerLounge::OnLoungeFinished()
{
    BaseLounge::OnLoungeFinished();
    m_controller->OnDisqualify.Add(this, [this] {
        m_isDisqualified = true;
        UpdateCloseButton();
    });
    m_controller->OnInteractableChanged.Add(this, &PickerLounge::UpdateCloseButton);
    m_controller->OnJackpotItemFound.Add(this, &PickerLounge::UpdateCloseButton);
    m_controller->OnPlanCompleted.Add(this, &PickerLounge::UpdateCloseButton);
    m_controller->Model()->OnPlanChanged.Add(this, &PickerLounge::OnPlanChanged);
    // The events only tell of changes, so the present state is applied once here.
    UpdateCloseButton();
    EnterViews();
}

void PickerLounge::UpdateCloseButton()
{
    // After a disqualification the button stays hidden even if CanLeave() is true.
    m_closeButton->SetActive(m_controller->CanLeave() && !m_isDisqualified);
}

Ref<PickerBoxGroupView> PickerLounge::Board() const
{
    // Groups that do not fit the number of boxes hold none, so the first one with boxes is the
    // board.
    const auto board =
        std::ranges::find_if(m_boards, &PickerBoxGroupView::IsOn, &Ref<PickerBoxGroupView>::Get);
    return board == m_boards.end() ? nullptr : *board;
}

Task<> PickerLounge::OnBoxBreakAsync(int index, PickerPrize content)
{
    if (const auto board = Board())
        co_await board->OnBoxBreakAsync(index, content);
}

// After a failure the same board comes again, which needs no entrance.
void PickerLounge::OnPlanChanged()
{
    UpdateCloseButton();
    // With the curtain open, a new plan for tier 2 only updates the button, while a step from tier
    // 2 to 3 makes an entrance.
    if (m_curtain->IsOn() || m_controller->Model()->currentTier != m_enteredTier)
        EnterViews();
}

Task<> PickerLounge::EnterViews()
{
    // Noted before the wait, so a plan change while the curtain opens is compared with this tier.
    m_enteredTier = m_controller->Model()->currentTier;
    m_miniJackpots->ResetMiniJackpotOutOfScreen();
    co_await m_curtain->TurnOff();
    m_controller->OnLoungeReady.Raise();
}

}

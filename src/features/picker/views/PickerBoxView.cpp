/*
 * Shows one box and the blow that breaks it. A click goes to the controller, and if a blow starts,
 * the box aims until Break() plays it or the controller is interactable again. The clip reports
 * the hit through OnImpact.
 */
#include "features/picker/views/PickerBoxView.h"

#include "features/picker/views/PickerLounge.h"

namespace features::picker {

REGISTER_COMPONENT(PickerBoxItemViewAnimated)
REGISTER_COMPONENT(PickerBoxView, m_btn, m_brokenBoxImage, m_goodsContainer, m_hammer, m_anim,
                   m_boxBreakWaitDuration, OnImpact)

namespace {

constexpr int shippedFaces = 5; // for a screen without its skin

}

Task<> PickerBoxItemViewAnimated::OnReveal()
{
    co_await PickerPart::Play(Get<motion::Animator>(), "turnOn");
}

void PickerBoxView::Init(const Ref<TollgrovePickerController>& controller, int index)
{
    m_controller = controller;
    m_index = index;
    m_btn->Object()->SetName(Format("Box{0}", index));
    const int state = controller->Model()->boxesState.at(size_t(index));
    if (const auto broken = controller->GetBoxSprite(0))
        m_brokenBoxImage->SetSprite(broken);
    // Without a skin, state 7 shows picker/box_5 and state 0 shows picker/box_1. With one, state 0
    // keeps the template's face, since sprite 0 belongs to the broken image.
    if (const auto face = controller->GetBoxSprite(state); !face)
        m_btn->TargetImage()->SetSprite(Format("picker/box_{0}", std::clamp(state, 1, shippedFaces)));
    else if (state > 0)
        m_btn->TargetImage()->SetSprite(face);
    m_btn->OnClick.Add(this, &PickerBoxView::OnClick);
    controller->OnInteractableChanged.Add(this, &PickerBoxView::OnInteractableChanged);
    m_anim->Play(state > 0 ? "idleOn" : "broken");
}

void PickerBoxView::OnClick()
{
    if (!m_controller->IsInteractable())
        return;
    m_controller->OnBoxClick(m_index);
    // Still interactable means that no blow has started, for instance because pickers were offered
    // instead.
    if (m_controller->IsInteractable())
        return;
    const int hammers = m_controller->Model()->CurrentFactor(); // in one blow
    // The scale is 1 at factor 1 and 1.28 at factor 5.
    m_hammer->SetLocalScale(1 + 0.07F * float(hammers - 1));
    m_anim->Play("aim"); // until the server has answered
}

void PickerBoxView::OnInteractableChanged()
{
    const std::string state = m_anim->CurrentState();
    // Other boxes hear this event too; the check on the state keeps a broken one from turning
    // whole.
    if (m_controller->IsInteractable() && (state == "aim" || state == "wait"))
        m_anim->Play("idleOn"); // The request has failed.
}

Task<> PickerBoxView::Break()
{
    m_anim->Play("break");
    // A set time and not the end of the clip, which may still be running when the content appears.
    co_await Seconds(m_boxBreakWaitDuration);
}

void PickerBoxView::OnImpact()
{
    m_controller->BaseFeature()->PlaySound("break vase");
    if (const auto lounge = Object()->GetAbove<PickerLounge>())
        lounge->Shake();
}

}

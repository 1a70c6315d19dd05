/*
 * Walks a new player through the steps of Run(), one after the other. It starts when the lounge is
 * ready, waits for a click after each explanation, and repeats the blow until the first box is
 * broken. Then it explains the gems and destroys itself; a cup or a disqualification ends it
 * earlier.
 */
#include "features/picker/views/PickerFtueView.h"

#include "features/framework/util/FeatureUtils.h"
#include "features/picker/views/PickerLounge.h"

namespace features::picker {

REGISTER_COMPONENT(PickerFtueView, m_anim, m_dark, m_btnContinue, m_pressToBreak, m_initialDelay)

namespace {

constexpr double longestRead = 3600; // for one step
constexpr float paddingOfBox = 16;
constexpr float paddingOfGems = 90;

}

void PickerFtueView::OnModelSet()
{
    m_controller->OnLoungeReady.Add(this, &PickerFtueView::Run);
    // Whatever the first box holds, its own screen explains it.
    m_controller->OnJackpotItemFound.Add(this, &PickerFtueView::End);
    m_controller->OnDisqualify.Add(this, &PickerFtueView::End);
}

Task<> PickerFtueView::Run()
{
    // The lounge raises this event again at a later tier's entrance, and the guide must not start
    // twice.
    m_controller->OnLoungeReady.RemoveAllOf(this);
    co_await Seconds(m_initialDelay);
    co_await Explain("step0");
    co_await Explain("step1");
    while (m_model->IsBoxWhole(0)) // also after a lost answer
        co_await LetBreakBox();
    const auto& tubs = m_model->miniJackpots;
    // Among equally full tubs the first one wins; without any tubs the step is left out.
    const auto fullest = std::ranges::max_element(tubs, {}, &PickerMiniJackpot::currentItems);
    if (fullest != tubs.end())
        co_await ExplainGems(fullest->type);
    co_await Play(m_anim, "step4");
    End();
}

Task<> PickerFtueView::Explain(std::string step)
{
    co_await Play(m_anim, step);
    co_await FeatureUtils::WaitForClick(m_btnContinue->OnClick, longestRead);
}

Task<> PickerFtueView::ExplainGems(int type)
{
    const auto tub = Object()->GetAbove<PickerLounge>()->MiniJackpots()->ViewOf(type);
    m_dark->SetHole(tub->Need("container/itemsContainer"));
    m_dark->SetPadding(paddingOfGems);
    co_await Explain("step3");
}

Task<> PickerFtueView::LetBreakBox()
{
    const auto slot = Object()->GetAbove<PickerLounge>()->Board()->Slot(0);
    const Ref<SceneObject> box = slot->GetBelow<ui::Button>()->Object();
    m_dark->SetHole(box);
    m_dark->SetPadding(paddingOfBox);
    m_pressToBreak->SetPosition(slot->Position());
    co_await Play(m_anim, "step2");
    // Kept in a variable so that it lives through both waits; a temporary would be gone before the
    // first.
    const auto lifted = FeatureUtils::PullUIForFtue(slot);
    // The progress after a failed blow makes the boxes anew.
    const auto isPressed = [&] { return !m_controller->IsInteractable() || !box; };
    co_await Until(isPressed);
    m_anim->Play("watch");
    const auto isOver = [this] { return m_controller->IsInteractable(); };
    // If the box has been remade while the controller is interactable, this wait ends at once too,
    // and the loop in Run() comes back for the new box.
    co_await Until(isOver);
}

}

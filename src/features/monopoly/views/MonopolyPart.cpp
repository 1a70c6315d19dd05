/*
 * Gives the parts of the screen their shared start and helpers. SetModel stores the controller and
 * model, then lets the part subscribe and draw itself in OnModelSet, which can therefore rely on
 * both.
 */
#include "features/monopoly/views/MonopolyPart.h"

#include "engine/ui/CanvasGroup.h"
#include "features/framework/util/FeatureUtils.h"
#include "features/framework/views/AnimatorExtensions.h"

namespace features::monopoly {

REGISTER_COMPONENT(MonopolyLock)

void MonopolyPart::SetModel(const Ref<TollgroveMonopolyController>& controller)
{
    m_controller = controller;
    m_model = controller->Model();
    // The end of a season empties the model while the screen fades out.
    controller->OnClosePrompt.Add(this, [this] { m_model->OnPlanChanged.RemoveAllOf(this); });
    OnModelSet();
}

void MonopolyPart::PopulateGoods(const Ref<SceneObject>& container, const TollgroveGoodsList& goods,
                                 GoodsPrize location) const
{
    FeatureUtils::DestroyChildren(container);
    m_controller->BaseFeature()->PopulateGoods(container, goods, location);
}

Task<> MonopolyPart::Play(Ref<motion::Animator> animator, std::string state)
{
    // An animator that isn't running ends the task at once. The arguments are taken by value
    // because the task can outlive the call.
    if (animator->IsRunning())
        co_await AnimatorExtensions::PlaySingleState(animator, state);
}

void MonopolyLock::OnModelSet()
{
    // Also run once by hand, since the event tells only of later changes.
    const auto update = [this] { Get<ui::CanvasGroup>()->SetInteractable(m_controller->IsInteractable()); };
    m_controller->OnInteractableChanged.Add(this, update);
    update();
}

}

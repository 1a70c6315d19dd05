/*
 * Registers the components of the race screen, loops its ambient sound and connects the exit and
 * info buttons to the controller. Both buttons are visible only as the controller's interactable
 * state allows, through one shared helper. The exit button is also hidden once there is a prize.
 */
#include "features/race/RaceLounge.h"

#include "engine/scene/Members.h"
#include "features/race/RaceContentContainer.h"

namespace features::race {

REGISTER_COMPONENT(RaceContentContainer, m_racePopupBase, m_raceInfoBasePopup)
REGISTER_COMPONENT(RaceEvolutionLounge)
REGISTER_COMPONENT(RaceEvolutionExitButtonView)
REGISTER_COMPONENT(RaceEvolutionInfoButtonView)

namespace {

constexpr const char* soundAmbient = "race_ambient";

void ShowWhileInteractable(const Component& button, const Ref<TollgroveRaceEvolutionController>& controller)
{
    // Holds the object and the controller by value, because the handler outlives this call.
    const auto show = [object = button.Object(), controller] {
        object->SetActive(controller->IsInteractable());
    };
    controller->OnInteractableChanged.Add(&button, show);
    show();
}

}

void RaceEvolutionLounge::OnLoungeFinished()
{
    BaseLounge::OnLoungeFinished();
    m_controller->BaseFeature()->PlaySound(soundAmbient, true);
}

void RaceEvolutionLounge::OnDisabled()
{
    if (m_controller)
        m_controller->BaseFeature()->StopSound(soundAmbient);
}

void RaceEvolutionExitButtonView::SetModel(const Ref<TollgroveRaceEvolutionController>& controller)
{
    Get<ui::Button>()->OnClick.Add(this, [controller] { controller->ExitFeature(); });
    ShowWhileInteractable(*this, controller);
    const auto hideWhenWon = [this, controller] {
        if (controller->HasPrize()) // The prize has a button.
            Object()->SetActive(false);
    };
    controller->OnPlanProgressChanged.Add(this, hideWhenWon);
    // Has to come after ShowWhileInteractable, whose first call may just have made the button
    // visible.
    hideWhenWon();
}

void RaceEvolutionInfoButtonView::SetModel(const Ref<TollgroveRaceEvolutionController>& controller)
{
    Get<ui::Button>()->OnClick.Add(this, [controller] { controller->OpenInfo(); });
    ShowWhileInteractable(*this, controller);
}

}

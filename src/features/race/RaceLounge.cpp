#include "features/race/RaceLounge.h"

#include "engine/scene/Members.h"
#include "features/race/RaceContentContainer.h"

namespace features::race {

REGISTER_COMPONENT(RaceContentContainer, racePopupBase, raceInfoBasePopup)
REGISTER_COMPONENT(RaceEvolutionLounge)
REGISTER_COMPONENT(RaceEvolutionExitButtonView)
REGISTER_COMPONENT(RaceEvolutionInfoButtonView)

namespace {

constexpr const char* SOUND_AMBIENT = "race_ambient";

void ShowWhileInteractable(const Component& button, const Ref<TollgroveRaceEvolutionController>& controller)
{
    const auto show = [object = button.Object(), controller] {
        object->SetActive(controller->isInteractable());
    };
    controller->onInteractableChanged.Add(&button, show);
    show();
}

}

void RaceEvolutionLounge::OnLoungeFinished()
{
    BaseLounge::OnLoungeFinished();
    m_controller->baseFeature()->PlaySound(SOUND_AMBIENT, true);
}

void RaceEvolutionLounge::OnDisabled()
{
    if (m_controller)
        m_controller->baseFeature()->StopSound(SOUND_AMBIENT);
}

void RaceEvolutionExitButtonView::SetModel(const Ref<TollgroveRaceEvolutionController>& controller)
{
    Get<ui::Button>()->OnClick.Add(this, [controller] { controller->ExitFeature(); });
    ShowWhileInteractable(*this, controller);
}

void RaceEvolutionInfoButtonView::SetModel(const Ref<TollgroveRaceEvolutionController>& controller)
{
    Get<ui::Button>()->OnClick.Add(this, [controller] { controller->OpenInfo(); });
    ShowWhileInteractable(*this, controller);
}

}

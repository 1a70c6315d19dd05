#include "qa/table/CheatButton.h"

#include "qa/table/CheatMenuPopup.h"
#include "qa/table/Rummy51CheatMenuPopup.h"
#include "rummy/match/MatchServices.h"

namespace qa {

REGISTER_COMPONENT(CheatButton, ShowCheats)

void CheatButton::OnEnabled()
{
    Get<ui::Button>()->SetInteractable(IsAtTable());
}

void CheatButton::ShowCheats()
{
    if (Models().CurrentGameType() == GameType::Contract)
        Popups().Show<Rummy51CheatMenuPopup>({});
    else
        Popups().Show<CheatMenuPopup>({});
}

}

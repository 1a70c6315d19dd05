/*
 * Offers rummy's own cheats within a CheatViewCreator panel: the choice of card faces, which is
 * stored and applied to the table's graphics, and the resets of the first games. The resets need
 * that panel above this object, as they use it without a check.
 */
#include "qa/features/RummyQA.h"

#include "engine/ui/Toggle.h"
#include "qa/admin/QAAdminPanelController.h"
#include "qa/features/CheatViewCreator.h"
#include "rummy/services/RummyStateController.h"
#include "rummy/table/TableGraphicsLoader.h"

namespace qa {

REGISTER_COMPONENT(RummyQA, OnUseArtChanged, ResetGamesGin, ResetGamesContract)

void RummyQA::OnCreated()
{
    // Sets the toggle to the stored choice without reporting a change, so that opening the panel
    // does not load the graphics again.
    Object()->GetBelow<ui::Toggle>(true)->SetSilently(
        RummyStateController::Instance()->GetUseAlternativeCardFaces());
}

void RummyQA::OnUseArtChanged(bool use)
{
    RummyStateController::Instance()->SetUseAlternativeCardFaces(use);
    const auto graphics = TableGraphicsLoader::Instance();
    // Has to come before the loading, which would otherwise start with the former choice of faces.
    graphics->SetUseAltCards(use);
    graphics->LoadCardsGraphicsToMemory();
}

// The panel closes, because the player signs in again.
void RummyQA::ResetGamesGin()
{
    Object()->GetAbove<CheatViewCreator>()->Close();
    QAAdminPanelController::Instance()->ResetGamesGin();
}

void RummyQA::ResetGamesContract()
{
    Object()->GetAbove<CheatViewCreator>()->Close();
    QAAdminPanelController::Instance()->ResetGamesContract();
}

}

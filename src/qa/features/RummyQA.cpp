#include "qa/features/RummyQA.h"

#include "cardGames/comm/AdminCommands.h"
#include "cardGames/comm/CommManagerJava.h"
#include "common/popups/PopupManager.h"
#include "engine/ui/Toggle.h"
#include "foundation/TestTools.h"
#include "rummy/services/RummyStateController.h"
#include "rummy/table/TableGraphicsLoader.h"

namespace qa {

REGISTER_COMPONENT(RummyQA, OnUseArtChanged, ResetGamesGin, ResetGamesContract)

void RummyQA::OnCreated()
{
    Object()->GetBelow<ui::Toggle>(true)->SetSilently(RummyStateController::Instance()->GetUseAlternativeCardFaces());
}

void RummyQA::OnUseArtChanged(bool use)
{
    TableGraphicsLoader::Instance()->SetUseAltCards(use);
    RummyStateController::Instance()->SetUseAlternativeCardFaces(use);
}

void RummyQA::OnDisabled()
{
    TableGraphicsLoader::Instance()->LoadCardsGraphics();
}

void RummyQA::Reset(RequestSignature request)
{
    if (!TestTools::AreAvailable())
        return;
    PopupManager::Instance()->HidePopup();
    CommManagerJava::Instance()->SendAdminRequest(std::move(request));
}

void RummyQA::ResetGamesGin()
{
    Reset(AdminCommands::ResetGinGames());
}

void RummyQA::ResetGamesContract()
{
    Reset(AdminCommands::ResetContractGames());
}

}

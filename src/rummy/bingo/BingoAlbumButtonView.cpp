#include "rummy/bingo/BingoAlbumButtonView.h"

#include "common/popups/PopupManager.h"
#include "engine/scene/Members.h"
#include "rummy/bingo/BingoService.h"
#include "rummy/lobby/footer/FooterWidgets.h"

namespace rummy {

REGISTER_COMPONENT(BingoAlbumButtonView, OnButtonClicked)

namespace {

constexpr int hoursThreshold = 48; // in days above it
constexpr int daysThreshold = 360;

}

void BingoAlbumButtonView::OnEnabled()
{
    if (const auto bingo = BingoService::Instance()->Controller())
        Need<LobbyFooterTimer>("Timer")->Initialize(bingo->remainingSeconds(), daysThreshold, hoursThreshold,
                                                    WhileAlive(this, [this] { Object()->SetActive(false); }));
}

void BingoAlbumButtonView::OnButtonClicked()
{
    PopupManager::Instance()->HidePopup();
    BingoService::Instance()->OpenPopup();
}

}

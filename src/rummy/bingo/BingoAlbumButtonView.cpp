/*
 * Starts a countdown to the end of bingo whenever the button is enabled and hides the button when
 * it runs out; a click closes the popup first and then opens bingo's screen.
 */
#include "rummy/bingo/BingoAlbumButtonView.h"

#include "common/popups/PopupManager.h"
#include "engine/scene/Members.h"
#include "foundation/DateUtils.h"
#include "rummy/bingo/BingoService.h"

namespace rummy {

REGISTER_COMPONENT(BingoAlbumButtonView, OnClick)

void BingoAlbumButtonView::OnEnabled()
{
    if (const auto bingo = BingoService::Instance()->Controller())
        DateUtils::RunTimer(*this, TimeSpan::FromSeconds(double(bingo->RemainingSeconds())),
                            Need<ui::LabelBase>("Timer"), "", [this] { Object()->SetActive(false); });
}

void BingoAlbumButtonView::OnClick()
{
    PopupManager::Instance()->HidePopup();
    BingoService::Instance()->OpenScreen();
}

}

#include "rummy/bingo/BingoAlbumButtonView.h"

#include "common/popups/PopupManager.h"
#include "engine/scene/Members.h"
#include "foundation/DateUtils.h"
#include "rummy/bingo/BingoService.h"

namespace rummy {

REGISTER_COMPONENT(BingoAlbumButtonView, OnButtonClicked)

void BingoAlbumButtonView::OnEnabled()
{
    if (const auto bingo = BingoService::Instance()->Controller())
        DateUtils::RunTimer(*this, TimeSpan::FromSeconds(double(bingo->remainingSeconds())),
                            Need<ui::LabelBase>("Timer"), "", [this] { Object()->SetActive(false); });
}

void BingoAlbumButtonView::OnButtonClicked()
{
    PopupManager::Instance()->HidePopup();
    BingoService::Instance()->OpenScreen();
}

}

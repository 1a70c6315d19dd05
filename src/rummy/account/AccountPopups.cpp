#include "cardGames/account/DeleteAccountPopup.h"
#include "rummy/popups/RummyPopupManager.h"

namespace rummy {

void RummyPopupManager::ShowDeleteAccountPopup(Mode mode)
{
    Show<DeleteAccountPopup>(mode);
}

}

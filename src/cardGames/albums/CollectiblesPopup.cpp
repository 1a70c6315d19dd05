/*
 * Opens and closes the popup around the album's screen and tells the controller about both, while
 * the back button is handed on to the screen itself.
 */
#include "cardGames/albums/CollectiblesPopup.h"

#include "cardGames/albums/CollectiblesView.h"

namespace cardGames {

REGISTER_COMPONENT(CollectiblesPopup, m_collectiblesView, ClosePopup)

void CollectiblesPopup::Show(PopupManager* manager)
{
    // Only later calls ask the controller for the album; the first merely sets the flag.
    if (std::exchange(m_wasShown, true) && m_collectiblesView->Album())
        CardGamesCollectiblesController::Instance()->GetAlbumForVisualUpdates(m_collectiblesView->Album());
    PopupBase::Show(manager);
}

void CollectiblesPopup::PlayOpenAnimation()
{
    motion::Fade(Object(), 1, 0.3).From(0.F).Then(this, &CollectiblesPopup::OnEnterAnimDone);
}

void CollectiblesPopup::OnBack()
{
    m_collectiblesView->OnBack();
}

void CollectiblesPopup::Close()
{
    if (!IsClosing() && m_collectiblesView->Album())
        CardGamesCollectiblesController::Instance()->OnViewClosed(m_collectiblesView->Album());
    PopupBase::Close();
}

}

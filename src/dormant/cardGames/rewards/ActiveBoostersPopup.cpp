/*
 * Shows a popup whose holder is filled with fifteen copies of one template, and opens a further
 * popup with information on request.
 */
#include "dormant/cardGames/rewards/ActiveBoostersPopup.h"

#include "common/popups/PopupManager.h"
#include "common/popups/SimplePopups.h"
#include "engine/scene/Members.h"

namespace cardGames {

REGISTER_COMPONENT(ActiveBoostersPopup, m_contentHolder, m_boosterView, OnInfoClick)

void ActiveBoostersPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    // Views from an earlier showing are kept, so showing the popup again does not add another
    // fifteen.
    if (m_contentHolder->ChildCount() == 0)
        GenerateRandomBoosters();
}

void ActiveBoostersPopup::GenerateRandomBoosters()
{
    for (int i = 0; i < 15; ++i)
        m_boosterView->Make(m_contentHolder.Get());
}

void ActiveBoostersPopup::OnInfoClick()
{
    PopupManager::Instance()->ShowView<SimplePopup>("ActiveBoostersInfoPopup",
                                                    PopupManager::AddMode::ShowAndKeep);
}

}

/*
 * Steps through the guide's pages, which are the children of m_pages. Open chooses between this
 * popup and the rules of the running game. Init sets the page count, and each later turn goes
 * through ShowPage, which brings the dots, arrows and button in line with the page.
 */
#include "rummy/guide/HowToPlayPopup.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/services/WebExternalController.h"
#include "common/base/Deployment.h"
#include "common/popups/PopupManager.h"
#include "engine/ui/PageDots.h"
#include "rummy/guide/GameRulesPopup.h"
#include "rummy/models/RummyModelManager.h"

namespace rummy {

REGISTER_COMPONENT(HowToPlayPopup, m_pages, m_dots, m_previousArrow, m_nextArrow, m_readMoreButton,
                   SwitchPage, ShowPage, OnReadMore)

void HowToPlayPopup::Open()
{
    constexpr auto mode = PopupManager::AddMode::ShowAndRemove;
    if (IsGameSceneActive() && RummyModelManager::Instance()->CurrentGameType() == GameType::Contract)
        PopupManager::Instance()->Show<GameRulesPopup>(mode);
    else
        PopupManager::Instance()->Show<HowToPlayPopup>(mode);
}

void HowToPlayPopup::Init()
{
    // Leaving out a page only shortens the count, so the page on stars must stay the last child:
    // four children without star matches give the indices 0 to 2.
    m_pageCount = m_pages->ChildCount() - (RummyModelManager::Instance()->hasStarMatches ? 0 : 1);
    m_dots->SetCount(m_pageCount);
    ShowPage(0);
}

void HowToPlayPopup::ShowPage(int page)
{
    m_currentPage = std::clamp(page, 0, m_pageCount - 1);
    // Runs over all children, not just the counted ones, so that a page left out is turned off
    // too.
    for (const auto& each : m_pages->Children())
        each->SetActive(each->SiblingIndex() == m_currentPage);
    const bool isLast = m_currentPage == m_pageCount - 1;
    m_dots->SetSilently(m_currentPage);
    m_previousArrow->SetActive(m_currentPage > 0);
    m_nextArrow->SetActive(!isLast);
    m_readMoreButton->SetActive(isLast && !IsGameSceneActive()); // the browser would hide a running match
}

void HowToPlayPopup::OnReadMore()
{
    WebExternalController::OpenUrl(Deployment::Current().helpUrl + "/rules");
}

}

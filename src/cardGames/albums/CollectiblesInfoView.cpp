/*
 * Shows one page of the explanation at a time. Opening the view and stepping both go through
 * ShowPage, which keeps the page, the dots and the two buttons in agreement.
 */
#include "cardGames/albums/CollectiblesInfoView.h"

#include "engine/ui/PageDots.h"

namespace cardGames {

REGISTER_COMPONENT(CollectiblesInfoView, m_pages, m_indicators, m_backBtn, m_nextBtn, ChangePage, ShowPage,
                   OnClose)

void CollectiblesInfoView::OnEnabled()
{
    ShowPage(0);
}

void CollectiblesInfoView::ChangePage(int change)
{
    ShowPage(m_currentPage + change);
}

void CollectiblesInfoView::ShowPage(int page)
{
    const int last = int(m_pages.size()) - 1;
    // With four pages, a step of 1 from index 3 asks for 4 and stays at 3.
    m_currentPage = std::clamp(page, 0, last);
    for (size_t i = 0; i < m_pages.size(); ++i)
        m_pages[i]->SetActive(int(i) == m_currentPage);
    m_indicators->SetSilently(m_currentPage);
    m_backBtn->Object()->SetActive(m_currentPage > 0);
    m_nextBtn->Object()->SetActive(m_currentPage < last);
}

}

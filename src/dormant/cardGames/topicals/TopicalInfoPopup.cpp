/*
 * Shows one page at a time and keeps the dots and the two arrows in step with it. Creation, both
 * arrows and direct jumps go through ShowPage, which alone changes the current page.
 */
#include "dormant/cardGames/topicals/TopicalInfoPopup.h"

#include "engine/ui/PageDots.h"

namespace cardGames {

REGISTER_COMPONENT(TopicalInfoPopup, m_pages, m_pageIndications, m_btnLeft, m_btnRight, OnNextPage,
                   OnPreviousPage, ShowPage)

void TopicalInfoPopup::OnCreated()
{
    PopupBase::OnCreated();
    m_pageIndications->SetCount(int(m_pages.size()));
    ShowPage(0);
}

void TopicalInfoPopup::Init(const SpritePointer& firstPage, const SpritePointer& secondPage)
{
    if (!firstPage || !secondPage)
        return;
    // The images replace the texts of the first two pages. With fewer than two pages, at() throws.
    for (const auto& [page, sprite] : {std::pair(m_pages.at(0), firstPage), {m_pages.at(1), secondPage}}) {
        page->Find("Text")->SetActive(false);
        const auto image = page->Find("Image")->Get<ui::Image>();
        image->SetSprite(sprite);
        image->Object()->SetActive(true);
    }
}

void TopicalInfoPopup::ShowPage(int page)
{
    const int last = int(m_pages.size()) - 1;
    // Requests beyond either end stay on the nearest page: with three pages, 3 becomes 2 and -1
    // becomes 0. There must be at least one page, or the bounds of the clamp are in the wrong
    // order.
    m_currentPage = std::clamp(page, 0, last);
    for (int i = 0; i <= last; ++i)
        m_pages[size_t(i)]->SetActive(i == m_currentPage);
    m_pageIndications->SetSilently(m_currentPage);
    m_btnLeft->Object()->SetActive(m_currentPage > 0);
    m_btnRight->Object()->SetActive(m_currentPage < last);
}

}

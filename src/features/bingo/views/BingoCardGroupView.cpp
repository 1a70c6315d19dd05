/*
 * Creates the cards of a plan, lays them out two to a page and turns between the pages. The pages
 * lie on top of each other, and a turn flips the cards of the old and the new page. Arrows and
 * swipes ask the controller for a turn, while CenterTier goes straight to the page of a given
 * card.
 */
#include "features/bingo/views/BingoCardGroupView.h"

#include "features/framework/content/FeatureImages.h"

namespace features::bingo {

REGISTER_COMPONENT(BingoCardGroupView, m_cardsContainer, m_cardTemplate, m_arrows, OnNextPage, OnPreviousPage)
REGISTER_COMPONENT(BingoCardPageSwiper, m_cards)

namespace {

constexpr int columns = 2; // cards on a page
constexpr float columnWidth = 520;
constexpr double flipDuration = 0.5;

}

void BingoCardGroupView::OnPlanChanged()
{
    for (const auto& card : m_cards)
        card->Object()->Destroy();
    m_cards.clear();
    m_currentPage = 0;
    const int count = int(m_bingo->Progress().tiers.size());
    for (int i = 0; i < count; ++i) {
        const auto card = m_cardTemplate->Make(m_cardsContainer)->Need<BingoCardView>("");
        m_cards.push_back(card);
        // The number of cards on this card's page. With three cards in all, the last gets min(2, 3
        // - 2) = 1 and stands at 0; on a full page the two stand at -260 and 260.
        const int onPage = std::min(columns, count - i / columns * columns);
        const float column = float(i % columns) - float(onPage - 1) / 2;
        card->Object()->SetAnchoredPosition({column * columnWidth, 0});
        card->Initialize(m_bingo, i);
        if (const auto& skin = m_bingo->BaseFeature()->skin)
            PopulateDynamicImages(card->Object(), skin);
        card->SetFront(i < columns, false);
    }
    m_arrows->SetActive(PageCount() > 1);
}

int BingoCardGroupView::PageCount() const
{
    return (int(m_cards.size()) + columns - 1) / columns;
}

void BingoCardGroupView::SetBoosterSelectionState(bool isSelecting)
{
    for (const auto& card : m_cards)
        card->SetBoosterSelectionState(isSelecting);
}

// --- pages

void BingoCardGroupView::ChangePage(int change)
{
    // The player's turns are dropped while something else happens; CenterTier has no such check,
    // so running sequences can use it.
    if (m_bingo->IsInteractable())
        m_bingo->TurnPages(change);
}

Task<> BingoCardGroupView::CenterTier(int tierIndex)
{
    return SetPageAsync(tierIndex / columns);
}

Task<> BingoCardGroupView::TurnPages(int change)
{
    const int pages = PageCount();
    // Adding the page count keeps the remainder from being negative: back from page 0 of 3 gives
    // (0 - 1 + 3) % 3 = 2. Without cards it would divide by zero, hence the check.
    return SetPageAsync(pages ? (m_currentPage + change + pages) % pages : 0);
}

Task<> BingoCardGroupView::SetPageAsync(int page)
{
    // The new page is stored before the animation, so a call during the flip already counts from
    // it.
    const int before = std::exchange(m_currentPage, page);
    if (page == before)
        co_return;
    for (int i = 0; i < int(m_cards.size()); ++i)
        if (i / columns == before || i / columns == page)
            Card(i)->SetFront(i / columns == page, true);
    m_bingo->BaseFeature()->PlaySound("bingo_swipe_card");
    co_await engine::Seconds(flipDuration);
}

void BingoCardPageSwiper::ChangePage(int change, bool, bool)
{
    // However far the swipe goes, it turns one page.
    if (change != 0)
        m_cards->ChangePage(change > 0 ? 1 : -1);
}

}

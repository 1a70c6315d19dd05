#include "features/bingo/views/BingoCardGroupView.h"

#include "features/framework/content/FeatureImages.h"

namespace features::bingo {

REGISTER_COMPONENT(BingoCardGroupView, m_cardsContainer, m_cardTemplate, m_arrows, OnNextPageClick,
                   OnPreviousPageClick)
REGISTER_COMPONENT(BingoCardPageSwiper, m_cards)

namespace {

constexpr int _columns = 2; // cards on a page
constexpr float _columnWidth = 520;
constexpr double _flipDuration = 0.5;

}

void BingoCardGroupView::OnPlanChanged()
{
    for (const auto& card : m_cards)
        card->Object()->Destroy();
    m_cards.clear();
    m_currentPage = 0;
    const int count = int(m_bingo->progress().tiers.size());
    for (int i = 0; i < count; ++i) {
        const auto card = m_cardTemplate->Make(m_cardsContainer)->Need<BingoCardView>("");
        m_cards.push_back(card);
        const int onPage = std::min(_columns, count - i / _columns * _columns);
        const float column = float(i % _columns) - float(onPage - 1) / 2;
        card->Object()->SetAnchoredPosition({column * _columnWidth, 0});
        card->Initialize(m_bingo, i);
        if (const auto& skin = m_bingo->baseFeature()->skin)
            PopulateDynamicImages(card->Object(), skin);
        card->SetFront(i < _columns, false);
    }
    m_arrows->SetActive(PageCount() > 1);
}

int BingoCardGroupView::PageCount() const
{
    return (int(m_cards.size()) + _columns - 1) / _columns;
}

void BingoCardGroupView::SetBoosterSelectionState(bool isSelecting)
{
    for (const auto& card : m_cards)
        card->SetBoosterSelectionState(isSelecting);
}

// --- pages

void BingoCardGroupView::ChangePage(int change)
{
    if (m_bingo->isInteractable())
        m_bingo->TurnPages(change);
}

Task<> BingoCardGroupView::CenterTier(int tierIndex)
{
    return SetPageAsync(tierIndex / _columns);
}

Task<> BingoCardGroupView::TurnPages(int change)
{
    const int pages = PageCount();
    return SetPageAsync(pages ? (m_currentPage + change + pages) % pages : 0);
}

Task<> BingoCardGroupView::SetPageAsync(int page)
{
    const int before = std::exchange(m_currentPage, page);
    if (page == before)
        co_return;
    for (int i = 0; i < int(m_cards.size()); ++i)
        if (i / _columns == before || i / _columns == page)
            Card(i)->SetFront(i / _columns == page, true);
    m_bingo->baseFeature()->PlaySound("bingo_swipe_card");
    co_await engine::Seconds(_flipDuration);
}

void BingoCardPageSwiper::ChangePage(int change, bool, bool)
{
    if (change != 0)
        m_cards->ChangePage(change > 0 ? 1 : -1);
}

}

/*
 * Lays out the cards of one set over two pages of the book and turns from set to set. The page
 * keeps just the id of its set and looks the set up in the album of the CollectiblesView above it
 * at each update. A turn changes that id first, then the clip has each half drawn anew, and at its
 * end all views are updated. Each card keeps a copy of its model, and while a wild card is being
 * used, a click on a fitting card takes that copy to the confirm panel.
 */
#include "cardGames/albums/CollectiblesSetView.h"

#include "cardGames/albums/AlbumSounds.h"
#include "cardGames/albums/CollectiblesView.h"
#include "cardGames/albums/WildCardViews.h"

namespace cardGames {

REGISTER_COMPONENT(CollectiblesCardItemView, OnSwapWithWild, OnWildTooltipPress)
REGISTER_COMPONENT(CollectiblesSetView, m_setTitle, m_setIcon, m_completed, m_leftBtn, m_rightBtn, m_animator,
                   OpenNextPage, OpenPreviousPage, ShowLeftPage, ShowRightPage)

namespace {

constexpr int aceRarity = 6;
constexpr float shortestSwipe = 20;
constexpr double turnTime = 0.55;
// The places of a set's cards, row by row. The title takes the first ones of the left page.
struct Grid {
    explicit Grid(size_t cards)
    {
        // Adds columns until both pages together hold all the cards. The smallest grid has 3
        // columns and 2 rows, its title takes 1 cell, and so it holds 5 + 6 = 11 cards. With 12
        // cards it becomes 4 by 2, the title takes 2 cells, and there is room for 6 + 8 = 14.
        while (onLeftPage + size_t(columns * rows) < cards) {
            ++columns;
            rows = 2 * columns / 3;
            onLeftPage = size_t(columns * rows - TitleColumns() * TitleRows());
        }
    }

    int TitleColumns() const { return (columns + 2) / 3; }
    int TitleRows() const { return (rows + 1) / 2; }
    float Scale() const { return 3.F / float(columns); }
    Vector2 PlaceOf(size_t card) const
    {
        constexpr Vector2 size(726, 680), centre(390, 6); // of a page
        const bool isLeft = card < onLeftPage;
        int cell = int(isLeft ? card : card - onLeftPage);
        // Moves the cell past the title in each row that the title reaches. In a grid of 5 by 3
        // the title covers 2 by 2 cells: card 3 first becomes cell 5, which starts the second row,
        // and so moves on to cell 7.
        for (int row = 0; isLeft && row < TitleRows(); ++row)
            if (cell >= row * columns)
                cell += TitleColumns();
        // Both are fractions of the page from its middle, with the first row on top. Card 0 of a
        // set of ten is in cell 1, which gives x = 0 and y = 0.25, so its place is (-390, 176).
        const float x = (float(cell % columns) + 0.5F) / float(columns) - 0.5F;
        const float y = 0.5F - (float(cell / columns) + 0.5F) / float(rows);
        return {x * size.x + (isLeft ? -centre.x : centre.x), y * size.y + centre.y};
    }

    int columns = 3;
    int rows = 2;
    size_t onLeftPage = 5;
};

}

// --- a card

void CollectiblesCardItemView::Init(const CollectiblesView& view, const CollectiblesSetModel& set,
                                    const CollectiblesCardModel& card, bool showCardBoom)
{
    // OnSwapWithWild judges a later click by this copy, and SetupSwapWithWild below reads it too,
    // so it has to be set first.
    m_model = card;
    const bool isOwned = card.counter > 0;
    const bool isAce = card.rarity >= aceRarity;
    // Keeps the number in the sprite names between 1 and 6: a rarity of 0 gives 1, and one of 8
    // gives 6.
    const std::string rarity = std::to_string(std::clamp(card.rarity, 1, aceRarity));

    Need<ui::Image>("Face")->SetSprite(!isOwned ? "albums/card-missing"
                                       : isAce  ? "albums/card-ace"
                                                : "albums/card-plain");
    const auto art = view.CardArt(set, card);
    Need<ui::Image>("Art")->SetSprite(art);
    Need("Art")->SetActive(bool(art));
    Need("Veil")->SetActive(!isOwned);
    Need("Frame")->SetActive(isOwned && isAce);
    Need<ui::Image>("Ribbon")->SetSprite("albums/ribbon-" + (isOwned ? rarity : "missing"));
    Need<ui::Label>("Ribbon/Name")->SetText(card.cardName);
    const auto stars = Need<ui::Image>("Stars");
    stars->SetSprite("albums/stars-" + rarity + (isOwned ? "" : "-missing"));
    stars->SetNativeSize();
    Need("New")->SetActive(card.isNew);
    Need("CardBoom")->SetActive(showCardBoom);
    SetupSwapWithWild(view.WildCard());
}

void CollectiblesCardItemView::SetupSwapWithWild(const CollectiblesPackModel* wildCard)
{
    // This is active for cards that don't fit as well, because the tooltip that tells the player
    // why lies below it. Only the offer depends on the fit.
    Need("Swap")->SetActive(wildCard != nullptr);
    Need("Swap/Tooltip")->SetActive(false);
    if (!wildCard)
        return;
    const bool fits = m_model.counter == 0 && m_model.rarity <= wildCard->maxRarity;
    Need("Swap/Offer")->SetActive(fits);
    Need<ui::Image>("Swap/Offer/Card")->SetSprite(Format("goods/wild-{0}", wildCard->maxRarity));
}

void CollectiblesCardItemView::OnSwapWithWild()
{
    const auto view = Object()->GetAbove<CollectiblesView>();
    const CollectiblesPackModel* wildCard = view->WildCard();
    if (!wildCard)
        return;
    if (m_model.counter == 0 && m_model.rarity <= wildCard->maxRarity) {
        AlbumSounds::wildcardSwapClick();
        return view->SetView()->OpenWildConfirmPanel(m_model);
    }
    Need("Swap/Tooltip")->SetActive(true);
    Need<ui::LabelBase>("Swap/Tooltip/Text")
        ->SetText(m_model.counter > 0 ? "You already have this card."
                                      : "This card has more stars than your wild card.");
}

void CollectiblesCardItemView::OnWildTooltipPress()
{
    Need("Swap/Tooltip")->SetActive(false);
}

// --- the page

int CollectiblesSetView::Page() const
{
    const auto& sets = Object()->GetAbove<CollectiblesView>()->Album()->sets;
    // An id that the album doesn't have gives the number of its sets, which is one past the last
    // index.
    return int(std::ranges::find(sets, m_setId, &CollectiblesSetModel::id) - sets.begin());
}

void CollectiblesSetView::UpdateSetView()
{
    ShowLeftPage();
    ShowRightPage();
}

void CollectiblesSetView::ShowLeftPage()
{
    const auto view = Object()->GetAbove<CollectiblesView>();
    const CollectiblesSetModel* set = view->Album()->GetSet(m_setId);
    if (!set)
        return;
    m_setTitle->SetText(set->setName);
    m_setIcon->SetSprite(view->SetIcon(*set));
    m_completed->SetActive(set->IsCompleted());
    m_leftBtn->Object()->SetActive(Page() > 0);
    m_rightBtn->Object()->SetActive(Page() + 1 < view->Album()->OpenSets());
    ShowCards(true);
}

void CollectiblesSetView::ShowRightPage()
{
    ShowCards(false);
}

void CollectiblesSetView::ShowCards(bool isLeftPage)
{
    const auto view = Object()->GetAbove<CollectiblesView>();
    const CollectiblesSetModel* set = view->Album()->GetSet(m_setId);
    if (!set)
        return;
    auto cards = Need("Cards")->GetAllBelow<CollectiblesCardItemView>(true);
    // Views are added when a set has more cards than any before it, and are never removed. The
    // right page therefore runs to the last view, so that those left over from a larger set are
    // hidden.
    while (cards.size() < set->setCards.size())
        cards.push_back(Template::Make<CollectiblesCardItemView>("albums/parts/Card", Need("Cards")));
    const Grid grid(set->setCards.size());
    const size_t last = isLeftPage ? grid.onLeftPage : cards.size();
    for (size_t i = isLeftPage ? 0 : grid.onLeftPage; i < last; ++i) {
        cards[i]->Object()->SetActive(i < set->setCards.size());
        if (i >= set->setCards.size())
            continue;
        cards[i]->Object()->SetAnchoredPosition(grid.PlaceOf(i));
        cards[i]->Object()->SetLocalScale(grid.Scale());
        cards[i]->Init(*view, *set, set->setCards[i]);
    }
    // The last place is the eleventh in the smallest grid, so up to 10 cards leave it free.
    if (!isLeftPage)
        Need("Plants")->SetActive(set->setCards.size() <= 10); // They grow in the last place.
}

Ref<SceneObject> CollectiblesSetView::PlaceOf(int cardId) const
{
    for (const auto& card : Need("Cards")->GetAllBelow<CollectiblesCardItemView>(true))
        if (card->CardId() == cardId)
            return card->Object();
    return {};
}

void CollectiblesSetView::OnPointerUp(const ui::PointerEventPointer& event)
{
    // A release to the left of the press is negative and turns forward: from 300 to 250 gives -50,
    // hence the next set. Shorter ways count as no swipe.
    const float way = event->position.x - event->pressPosition.x;
    if (std::abs(way) >= shortestSwipe)
        Turn(way > 0 ? -1 : 1);
}

void CollectiblesSetView::Turn(int pages)
{
    const auto view = Object()->GetAbove<CollectiblesView>();
    const int page = Page() + pages;
    // The check for the album's end comes last because it can close the popup, which should happen
    // only for a turn that is otherwise possible.
    if (m_turning.IsRunning() || page < 0 || page >= view->Album()->OpenSets() || view->CheckForEndOfAlbum())
        return;
    const CollectiblesSetModel& set = view->Album()->sets[size_t(page)];
    view->HideTipAboutStars();
    AlbumSounds::turnPage();
    AlbumSounds::SetOpened(view->Album()->clientAsset, set.clientAssetIndex);
    m_turning = TurnTo(set.id, pages > 0);
}

Routine CollectiblesSetView::TurnTo(int setId, bool isNext)
{
    // Must change before the clip starts, since ShowLeftPage and ShowRightPage, which the clip
    // calls, look up the set by this id.
    m_setId = setId;
    m_animator->Play(isNext ? "next" : "previous", 0);
    co_await Seconds(turnTime);
    Object()->GetAbove<CollectiblesView>()->UpdateViews();
}

void CollectiblesSetView::OpenWildConfirmPanel(const CollectiblesCardModel& card)
{
    if (m_turning.IsRunning())
        return; // The card may still be one of the set before.
    const auto view = Object()->GetAbove<CollectiblesView>();
    if (!view->CheckForEndOfAlbum())
        view->SwapView()->UpdateView(m_setId, card);
}

}

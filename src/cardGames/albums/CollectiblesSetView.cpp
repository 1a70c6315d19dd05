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
constexpr size_t cardsOnPage = 5;

}

// --- a card

void CollectiblesCardItemView::Init(const CollectiblesView& view, const CollectiblesSetModel& set,
                                    const CollectiblesCardModel& card, bool showCardBoom)
{
    m_model = card;
    const bool isOwned = card.counter > 0;
    const bool isAce = card.rarity >= aceRarity;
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
    m_rightBtn->Object()->SetActive(Page() + 1 < int(view->Album()->sets.size()));
    ShowCards(0, cardsOnPage);
}

void CollectiblesSetView::ShowRightPage()
{
    ShowCards(cardsOnPage, SIZE_MAX);
}

void CollectiblesSetView::ShowCards(size_t first, size_t last)
{
    const auto view = Object()->GetAbove<CollectiblesView>();
    const CollectiblesSetModel* set = view->Album()->GetSet(m_setId);
    if (!set)
        return;
    const auto cards = Need("Cards")->GetAllBelow<CollectiblesCardItemView>(true);
    for (size_t i = first; i < std::min(last, cards.size()); ++i) {
        cards[i]->Object()->SetActive(i < set->setCards.size());
        if (i < set->setCards.size())
            cards[i]->Init(*view, *set, set->setCards[i]);
    }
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
    const float way = event->position.x - event->pressPosition.x;
    if (std::abs(way) >= shortestSwipe)
        Turn(way > 0 ? -1 : 1);
}

void CollectiblesSetView::Turn(int pages)
{
    const auto view = Object()->GetAbove<CollectiblesView>();
    const auto& sets = view->Album()->sets;
    const int page = Page() + pages;
    if (m_turning.IsRunning() || page < 0 || page >= int(sets.size()) || view->CheckForEndOfAlbum())
        return;
    AlbumSounds::turnPage();
    m_turning = TurnTo(sets[size_t(page)].id, pages > 0);
}

Routine CollectiblesSetView::TurnTo(int setId, bool isNext)
{
    m_setId = setId;
    m_animator->Play(isNext ? "next" : "previous", 0);
    co_await Seconds(turnTime);
    Object()->GetAbove<CollectiblesView>()->UpdateViews();
}

void CollectiblesSetView::OpenWildConfirmPanel(const CollectiblesCardModel& card)
{
    const auto view = Object()->GetAbove<CollectiblesView>();
    if (!view->CheckForEndOfAlbum())
        view->SwapView()->UpdateView(m_setId, card);
}

}

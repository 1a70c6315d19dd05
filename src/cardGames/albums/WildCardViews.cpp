/*
 * Lets the player choose a wild card, then the card that it shall become, and plays the swap. A
 * click on a kind goes to WildCardPopupView::Use, which either has the album opened for choosing
 * or, if no card is left to choose, has the wild card converted to stars. A card chosen in a set
 * reaches the confirm panel through UpdateView; OnConfirmSwap sends the request, OnSwapped takes
 * the reply, and FlyToLocation shows the result and returns to the set. From the request to the
 * end of the flight, m_isSwapping holds off further clicks.
 */
#include "cardGames/albums/WildCardViews.h"

#include "cardGames/albums/AlbumSounds.h"
#include "cardGames/albums/CollectiblesButtons.h"
#include "cardGames/albums/CollectiblesSetView.h"
#include "cardGames/albums/CollectiblesView.h"
#include "common/popups/PopupManager.h"
#include "engine/ui/Badge.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(WildCardItem, m_rarity, OnClick, OnTooltipBlockerClick)
REGISTER_COMPONENT(WildCardPopupView, m_blocker, m_infoScreen, ToggleInfo)
REGISTER_COMPONENT(CollectiblesViewWildHeaderView)
REGISTER_COMPONENT(CardGamesWildCardSwapPopup, m_question, m_flight, m_swapCard, m_swapCardAnimation,
                   m_animator, m_confirmButton, m_exitButton, OnConfirmSwap, OnCancelSwap)

namespace {

constexpr int rarityOfAces = 6;
constexpr double spinTime = 4.5;
constexpr double whooshTime = 0.5;
constexpr double flyTime = 0.4;

// Takes only wild cards of exactly this rarity, in the album's order. UpdateView times the first
// of them and OnClick uses the first, so the time shown belongs to the card that a click takes.
std::vector<CollectiblesPackModel> JokersOf(const CollectiblesAlbumModel& album, int rarity)
{
    auto jokers = album.Jokers();
    std::erase_if(jokers, [&](const auto& joker) { return joker.maxRarity != rarity; });
    return jokers;
}

}

// --- the kinds

void WildCardItem::UpdateView()
{
    // Without this the old timer would go on for a kind that has run out, as no new one replaces
    // it below.
    m_timer.Stop();
    const auto jokers = JokersOf(*Object()->GetAbove<CollectiblesView>()->Album(), m_rarity);
    Need<ui::Badge>("Count")->SetCount(int(jokers.size()));
    Need<ui::Image>("Card")->SetColour(jokers.empty() ? Colour{0.5F, 0.5F, 0.5F, 0.6F} : Colour());
    Need("Timer")->SetActive(!jokers.empty());
    Need("Tooltip")->SetActive(false);
    Get<ui::Button>()->SetInteractable(!jokers.empty());
    if (!jokers.empty())
        m_timer = DateUtils::RunTimer(*this, jokers.front().packExpirationDateTime - DateTime::LocalNow(),
                                      Need<ui::LabelBase>("Timer/Text"), "", [this] { TimerEnds(); });
}

void WildCardItem::TimerEnds()
{
    UpdateView();
    Object()->GetAbove<WildCardPopupView>()->UpdateText();
    // Has to follow UpdateView, which hides the tooltip. It appears only if the last card of the
    // kind has gone; otherwise the timer already runs for the next one.
    if (JokersOf(*Object()->GetAbove<CollectiblesView>()->Album(), m_rarity).empty())
        Need("Tooltip")->SetActive(true);
}

void WildCardItem::OnClick()
{
    const auto jokers = JokersOf(*Object()->GetAbove<CollectiblesView>()->Album(), m_rarity);
    if (!jokers.empty()) // The last one may expire a moment before the timer ends.
        Object()->GetAbove<WildCardPopupView>()->Use(jokers.front());
}

void WildCardItem::OnTooltipBlockerClick()
{
    Need("Tooltip")->SetActive(false);
}

void WildCardPopupView::Open()
{
    Object()->SetActive(true);
    m_blocker->SetActive(false);
    m_infoScreen->SetActive(false);
    for (const auto& item : Object()->GetAllBelow<WildCardItem>(true))
        item->UpdateView();
    UpdateText();
}

void WildCardPopupView::UpdateText()
{
    const bool hasNone = Object()->GetAbove<CollectiblesView>()->Album()->Jokers().empty();
    Need("Panel/Text")->SetActive(!hasNone);
    Need("Panel/HowToGetOne")->SetActive(hasNone);
}

void WildCardPopupView::ToggleInfo()
{
    m_infoScreen->SetActive(!m_infoScreen->IsActive());
}

void WildCardPopupView::Use(const CollectiblesPackModel& wildCard)
{
    const auto view = Object()->GetAbove<CollectiblesView>();
    // A wild card for up to 3 stars asks with 4. If the count is 0, there is nothing to choose,
    // and the wild card is converted instead.
    if (view->Album()->CardsLeftUnderRarity(wildCard.maxRarity + 1) > 0)
        return view->OpenWildcardAlbumView(wildCard);
    // Stays until OnConverted, which removes it whether the request succeeded or not.
    m_blocker->SetActive(true);
    CardGamesCollectiblesController::Instance()->WildcardGetDuplicates(
        view->Album(), wildCard.id, {this, &WildCardPopupView::OnConverted});
}

void WildCardPopupView::OnConverted(std::shared_ptr<OpenedPack> opened)
{
    m_blocker->SetActive(false);
    if (!opened) {
        if (Object()->IsActive())
            Open(); // It may have been converted before.
        return;
    }
    const auto view = Object()->GetAbove<CollectiblesView>();
    view->CloseWildCardPopup();
    view->UpdateViews();
    // Shows only what was gained: with 100 stars before and 130 now, the tip gets 30.
    view->Object()->GetBelow<CollectiblesGiftsBtnView>(true)->ShowTooltip(opened->result.disposedStars -
                                                                          opened->starsBefore);
}

// --- choosing a card

void CollectiblesViewWildHeaderView::OnEnabled()
{
    const auto view = Object()->GetAbove<CollectiblesView>();
    const CollectiblesPackModel* wildCard = view ? view->WildCard() : nullptr;
    // There is nothing to describe unless a wild card is in use, which OpenWildcardAlbumView
    // ensures before this header is activated.
    if (!wildCard)
        return;
    const bool isOfAces = wildCard->maxRarity >= rarityOfAces;
    Need<ui::Image>("Card")->SetSprite(Format("goods/wild-{0}", wildCard->maxRarity));
    const auto text = Need<ui::LabelBase>("Text");
    text->SetText(Format(text->Pattern(),
                         isOfAces ? "Any missing card"
                                  : "A card with up to " + wording::Count(wildCard->maxRarity, "star")));
}

void CardGamesWildCardSwapPopup::UpdateView(int setId, const CollectiblesCardModel& card)
{
    const auto view = Object()->GetAbove<CollectiblesView>();
    m_setId = setId;
    m_card = card;
    // The panel is used again for each card, so everything that an earlier swap may have changed
    // is put back here.
    m_isSwapping = false;
    Object()->SetActive(true);
    m_question->SetActive(true);
    m_flight->SetActive(false);
    m_confirmButton->SetInteractable(true);
    m_exitButton->SetInteractable(true);
    // The player doesn't have the card yet, but Init would draw a counter of 0 as a missing one.
    // The change is made to a copy, and m_card keeps the real counter.
    CollectiblesCardModel owned = card;
    owned.counter = 1;
    m_swapCard->Init(*view, *view->Album()->GetSet(setId), owned);
    m_swapCardAnimation->Init(*view, *view->Album()->GetSet(setId), owned);
    // Must come after Init, which activates this on every card while a wild card is in use.
    for (const auto& each : {m_swapCard, m_swapCardAnimation})
        each->Need("Swap")->SetActive(false);
    const std::string kind = Format("goods/wild-{0}", view->WildCard()->maxRarity);
    m_question->Need<ui::Image>("WildCard")->SetSprite(kind);
    m_flight->Need<ui::Image>("WildCard")->SetSprite(kind);
    m_question->Need<ui::LabelBase>("Name")->SetText(
        card.cardName +
        (card.rarity == rarityOfAces ? ", an ace" : ", " + wording::Count(card.rarity, "star")));
}

void CardGamesWildCardSwapPopup::OnCancelSwap()
{
    if (m_isSwapping)
        return;
    AlbumSounds::wildcardSwapClick();
    Object()->SetActive(false);
}

void CardGamesWildCardSwapPopup::OnConfirmSwap()
{
    const auto view = Object()->GetAbove<CollectiblesView>();
    if (m_isSwapping || !view->WildCard() || view->CheckForEndOfAlbum())
        return;
    AlbumSounds::wildcardSwapClick();
    // The wild card may run out while the player hesitates. Leaving first ends the choice, so the
    // message appears over the usual album.
    if (view->WildCard()->IsExpired()) {
        Leave();
        return PopupManager::Instance()->ShowMessagePopup("This wild card has expired.",
                                                          PopupManager::AddMode::ShowAndKeepVisible);
    }
    // From here on, neither the exit button nor the back button can close the panel before the
    // reply.
    m_isSwapping = true;
    m_confirmButton->SetInteractable(false);
    m_exitButton->SetInteractable(false);
    CardGamesCollectiblesController::Instance()->UseWildCard(view->Album(), view->WildCard()->id, m_setId,
                                                             m_card.id,
                                                             {this, &CardGamesWildCardSwapPopup::OnSwapped});
}

void CardGamesWildCardSwapPopup::OnSwapped(std::shared_ptr<OpenedPack> opened)
{
    // The buttons work again after a failure too, so the player can retry as long as the panel
    // stays open.
    m_isSwapping = false;
    m_confirmButton->SetInteractable(true);
    m_exitButton->SetInteractable(true);
    if (!Object()->IsShown())
        return;
    const auto view = Object()->GetAbove<CollectiblesView>();
    if (opened)
        FlyToLocation();
    else if (std::ranges::count(view->Album()->Jokers(), view->WildCard()->id, &CollectiblesPackModel::id) ==
             0)
        Leave(); // An earlier attempt has used it.
}

void CardGamesWildCardSwapPopup::Leave()
{
    Object()->SetActive(false);
    Object()->GetAbove<CollectiblesView>()->CloseWildcardAlbumView();
}

// The wild card spins and turns into the chosen one, which then flies to its place.
Routine CardGamesWildCardSwapPopup::FlyToLocation()
{
    // OnSwapped has just cleared this. It is set again so that the panel can't be cancelled during
    // the animation.
    m_isSwapping = true;
    // Is held in the routine, so it lasts through the spin, the whoosh and the flight.
    const auto silence = CardGamesSoundsController::ScreenMusic::Silence();
    m_question->SetActive(false);
    m_flight->SetActive(true);
    m_animator->Play("swap", 0);
    AlbumSounds::spinWildcard();
    co_await Seconds(spinTime);
    AlbumSounds::wildcardWhoosh();
    co_await Seconds(whooshTime);

    const auto view = Object()->GetAbove<CollectiblesView>();
    const auto flying = Ref<SceneObject>(m_swapCardAnimation->Object());
    // Is restored after the flight, as the next swap would otherwise start where this card landed.
    const Vector2 home = flying->AnchoredPosition();
    if (const auto place = view->SetView()->PlaceOf(m_card.id)) {
        // Isn't awaited, so the card changes its size while it moves; both take the same time.
        // Without a place to fly to, both are skipped and the rest still follows.
        motion::Scale(flying, 1, flyTime).Ease(motion::Ease::InSine);
        co_await motion::MoveInWorld(flying, place->Position(), flyTime).Ease(motion::Ease::InSine);
    }
    // Closing the choice shows the album, so the set has to be opened after it. The set is then
    // drawn without the wild card.
    view->CloseWildcardAlbumView();
    view->OpenSetView(m_setId, false);
    flying->SetAnchoredPosition(home);
    m_isSwapping = false;
    Object()->SetActive(false);
    // The new card may have completed its set, so a prize is looked for once the panel is out of
    // the way.
    view->CheckForCompletedPopups();
}

void CardGamesWildCardSwapPopup::OnDisabled()
{
    // If the panel is hidden during a request, the reply finds it not shown and starts no flight.
    m_isSwapping = false;
}

}

/*
 * Lets the player pick a deck from pages of owned ones. Init requests them, Fill makes an item for
 * each, and the loader gives way to the list when the last item has reported its images. Tapping
 * only moves the highlight, kept in m_activeDeckItem. The choice reaches DeckController when
 * ClosePopup runs or the application quits; where this class calls HideThis on a timeout, it is
 * dropped.
 */
#include "cardGames/decks/CardDeckSelectionPopup.h"

#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/decks/CardDeckSelectionItem.h"
#include "cardGames/decks/DeckController.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "cardGames/services/CardGamesStateController.h"
#include "common/comm/CommManager.h"
#include "common/popups/PopupManager.h"
#include "common/services/BackgroundController.h"
#include "engine/scene/World.h"
#include "engine/ui/PageDots.h"

namespace cardGames {

REGISTER_COMPONENT(CardDeckSelectionPopup, m_itemPrefab, m_container, m_comingSoonDeck, m_list, m_loader,
                   m_btnLeft, m_btnRight, m_pageDots, OnNextPage, OnPreviousPage, TurnTo)

void CardDeckSelectionPopup::OnFirstFrame()
{
    PopupBase::OnFirstFrame();
    if (const auto background = BackgroundController::Instance()) {
        // A return in time closes the popup and applies the highlighted deck; after a timeout the
        // popup goes without choosing.
        background->OnBackFromBackground.Add(
            this, [this](bool hasTimedOut, TimeSpan) { hasTimedOut ? HideThis() : ClosePopup(); });
        background->OnSessionTimeout.Add(this, [this] { HideThis(); });
    }
    engine::World::Current().OnQuit.Add(this, &CardDeckSelectionPopup::OnQuit);
}

// --- loading

void CardDeckSelectionPopup::Init(const Deck& newDeck)
{
    // An empty list is still an answer: Fill then shows just the classic deck. Only a missing list
    // is a failure.
    const auto answered = [this, newDeck](const std::optional<std::vector<Deck>>& decks) {
        if (decks)
            Fill(*decks, newDeck);
        else
            Fail("Your decks did not arrive. Please try again.");
    };
    CommManager::Instance()->SendRequest(CardGamesCommands::GetOwnedCardDecks().Then(this, answered));
}

void CardDeckSelectionPopup::Fill(std::vector<Deck> decks, const Deck& newDeck)
{
    // Added at the end because the reversal below brings it to the front: A, B, Classic becomes
    // Classic, B, A. The copied pointer shares the model, so the id and name set through it reach
    // the list.
    const Deck classic = decks.emplace_back(std::make_shared<CardDeckModel>());
    classic->id = DeckController::defaultDeckId;
    classic->name = "Classic";
    std::ranges::reverse(decks); // The newest deck follows the default one.

    // Counted before the first SetData, since an item with no addresses to load reports back at
    // once, inside the loop.
    m_itemsLoading = int(decks.size());
    const Callback<> loaded{this, &CardDeckSelectionPopup::DeckInventoryItemSetDataCompleted};
    for (const Deck& deck : decks) {
        m_deckItems.push_back(MakeItem(deck));
        m_deckItems.back()->SetData(deck, {this, &CardDeckSelectionPopup::UpdateVisualActiveDeckCallback},
                                    loaded);
    }
    // With the decks in front of it, an index in `decks` can serve as the child index that
    // ShowPage works with.
    m_comingSoonDeck->SetLastSibling();

    // Compares ids, as the decks in the answer needn't be the same objects as the wanted one. A
    // null deck is never found.
    const auto indexOf = [&](const Deck& wanted) {
        const auto found =
            std::ranges::find_if(decks, [&](const Deck& deck) { return wanted && deck->id == wanted->id; });
        return found == decks.end() ? std::nullopt : std::optional(int(found - decks.begin()));
    };
    // The new deck goes first, then the active one, then index 0, the classic deck, which is
    // always in the list.
    const int highlighted =
        indexOf(newDeck).value_or(indexOf(ModelManager::Instance()->activeDeck).value_or(0));
    UpdateVisualActiveDeckCallback(m_deckItems[size_t(highlighted)].Get());
    // With 4 decks to a page, index 5 would open page 1, the second.
    ShowPage(highlighted / decksPerPage);
}

Ref<CardDeckSelectionItem> CardDeckSelectionPopup::MakeItem(const Deck& deck)
{
    const auto item = m_itemPrefab->Make<CardDeckSelectionItem>(m_container);
    item->Object()->SetName("Deck " + deck->id);
    return item;
}

void CardDeckSelectionPopup::DeckInventoryItemSetDataCompleted()
{
    if (--m_itemsLoading > 0)
        return;
    m_loader->SetActive(false);
    m_list->SetActive(true);
    // The new decks count as seen only now that the list is visible, so a failed request leaves
    // their number alone.
    ModelManager::Instance()->SetNewDecks(0);
    CardGamesStateController::Instance()->ClearNumberOfNewDecks();
}

// The message takes this popup's place, so only the first failure is told.
void CardDeckSelectionPopup::Fail(const std::string& message)
{
    if (IsClosing())
        return;
    if (IsInFront())
        PopupManager::Instance()->ShowMessagePopup(message, PopupManager::AddMode::ShowAndRemove);
    else
        HideWhenInFront(); // Another message tells why.
}

// --- choosing

void CardDeckSelectionPopup::TurnTo(int page)
{
    // The sound is here and not in ShowPage, so the page that Fill opens comes silently.
    ShowPage(page);
    CardGamesSoundsController::Instance()->playDeckSwitch();
}

void CardDeckSelectionPopup::ShowPage(int page)
{
    // Rounds up: with 4 to a page, 8 children give 7 / 4 + 1 = 2 pages and 9 give 3. The "coming
    // soon" deck takes a place like the others.
    const int pages = (m_container->ChildCount() - 1) / decksPerPage + 1;
    m_currentPage = std::clamp(page, 0, pages - 1);
    for (int index = 0; index < m_container->ChildCount(); ++index)
        m_container->Child(index)->SetActive(index / decksPerPage == m_currentPage);
    m_btnLeft->SetActive(m_currentPage > 0);
    m_btnRight->SetActive(m_currentPage < pages - 1);
    m_pageDots->Object()->SetActive(pages > 1);
    m_pageDots->SetCount(pages);
    m_pageDots->SetSilently(m_currentPage);
}

void CardDeckSelectionPopup::UpdateVisualActiveDeckCallback(CardDeckSelectionItem* item)
{
    // Deselecting comes first, so a tap on the item already highlighted leaves it selected.
    if (m_activeDeckItem)
        m_activeDeckItem->SetSelected(false);
    m_activeDeckItem = item;
    item->SetSelected(true);
}

// No time is left to load the deck.
void CardDeckSelectionPopup::OnQuit()
{
    // Once the popup is closing, ClosePopup has handed the choice over or a timeout has dropped
    // it, so it isn't applied here again.
    if (m_activeDeckItem && !IsClosing())
        DeckController::Instance()->LoadDeckCompleted(m_activeDeckItem->DeckModel()->id);
}

void CardDeckSelectionPopup::ClosePopup()
{
    // Keeps a second tap during closing from choosing twice, and a popup behind another one from
    // closing.
    if (!IsInFront() || IsClosing())
        return;
    CardGamesSoundsController::Instance()->playDeckButton();
    HideThis();
    // Nothing is highlighted before the decks arrive; closing until then leaves the active deck as
    // it was.
    if (m_activeDeckItem)
        DeckController::Instance()->ChooseDeck(m_activeDeckItem->DeckModel());
}

}

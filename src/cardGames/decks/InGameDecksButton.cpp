/*
 * Runs the deck menu at the table. A click brings the rows up to date with the user's deck list,
 * marks the active deck, scrolls to it and slides the panel open. A chosen row raises its deck's
 * id, and the button answers by moving the mark, closing the menu and handing the deck to
 * DeckController. The mark moves before the art has loaded, and the next opening sets it from the
 * active deck again.
 */
#include "cardGames/decks/InGameDecksButton.h"

#include "cardGames/decks/DeckController.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "common/base/Log.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"

namespace cardGames {

namespace {

std::string ActiveDeckId()
{
    const auto& deck = ModelManager::Instance()->activeDeck;
    return deck ? deck->id : DeckController::defaultDeckId;
}

}

// --- a row

REGISTER_COMPONENT(InGameDecksMenuItem, m_titleImage, m_nameText, m_viewImage, m_selectedState, OnClick)

void InGameDecksMenuItem::SetData(const std::string& id, const std::string& name, const SpritePointer& title,
                                  const SpritePointer& view)
{
    m_id = id;
    m_titleImage->SetSprite(title);
    m_titleImage->Object()->SetActive(title != nullptr);
    m_nameText->SetText(title ? "" : name);
    if (view)
        m_viewImage->SetSprite(view);
}

// --- the sliding panel

REGISTER_COMPONENT(InGameDecksMenuSlider, m_slideTime, m_xDestination)

void InGameDecksMenuSlider::OnCreated()
{
    m_xOrigin = Object()->LocalPosition().x;
    if (const float pivot = Object()->Pivot().x; pivot != 0 && pivot != 1)
        LogError("The sliding panel " + Object()->Name() + " needs a horizontal pivot of 0 or 1");
}

void InGameDecksMenuSlider::Slide(bool open, bool immediately)
{
    // A repeated call does nothing, so closing a closed menu starts no tween. On a change of
    // direction the running tween is stopped first, or two would move the panel at once.
    if (std::exchange(m_isOpen, open) == open)
        return;
    m_slide.Stop();
    m_slide = motion::Move(Object(), motion::Axis::X, open ? m_xDestination : m_xOrigin,
                           immediately ? 0 : m_slideTime)
                  .Ease(motion::Ease::InQuad);
}

// --- the button

REGISTER_COMPONENT(InGameDecksButton, m_deckImage, m_spinner, m_tooltip, m_blocker, m_menuSlider,
                   m_scrollView, m_menuItemPrefab, OnClick, OnCloseMenu, OnScrollUp, OnScrollDown)

void InGameDecksButton::SetDeckImage(const SpritePointer& currentDeck)
{
    DisableSpinner();
    m_deckImage->SetSprite(currentDeck ? currentDeck : DeckController::Instance()->BasicDeckInventory());
    m_deckImage->Object()->SetActive(true);
}

void InGameDecksButton::ShowTooltip()
{
    // The value 0 asks for the tooltip, while a missing one reads as -1 and shows nothing. The 1
    // is stored only after three seconds, so until then the active tooltip itself blocks a second
    // start.
    if (!m_tooltip->IsActive() && ServerPlayerStateController::Instance()->GetInt(playerPrefsKey, -1) == 0)
        ShowAndHideTooltip();
}

Task<> InGameDecksButton::ShowAndHideTooltip()
{
    m_tooltip->SetActive(true);
    co_await Seconds(3);
    m_tooltip->SetActive(false);
    ServerPlayerStateController::Instance()->Set(playerPrefsKey, 1);
}

void InGameDecksButton::CreateMenuItems()
{
    auto decks = ModelManager::Instance()->user->deckIDtoData;
    // Only the number of decks is compared, so a list of the same length keeps its rows.
    if (decks.empty() || decks.size() == m_menuItems.size())
        return;
    for (const auto& item : std::exchange(m_menuItems, {}))
        item->Object()->Destroy();
    // The list 0, A, B, C becomes 0, C, B, A. Skipping the first entry relies on the check for an
    // empty list above.
    std::reverse(decks.begin() + 1, decks.end()); // The newest deck follows the default one.
    for (const auto& [deck, title, view] : decks) {
        const auto item =
            m_menuItems.emplace_back(m_menuItemPrefab->Make<InGameDecksMenuItem>(m_scrollView->Content()));
        item->Object()->SetName("Deck " + deck->id);
        item->SetData(deck->id, deck->name, title, view);
        item->SetSelected.Add(this, &InGameDecksButton::SetSelected);
    }
    SetMenuItemsState(ActiveDeckId());
}

void InGameDecksButton::SetMenuItemsState(const std::string& id)
{
    for (const auto& item : m_menuItems)
        item->SetState(item->ID() == id);
}

void InGameDecksButton::SnapTo(const std::string& id)
{
    const auto row = std::ranges::find(m_menuItems, id, [](const auto& item) { return item->ID(); });
    if (row == m_menuItems.end() || m_menuItems.size() < 2)
        return;
    // The rows may have been made just now, so the layout is updated before the position is set.
    ui::Layout::Update(*m_scrollView->Object());
    // Position 1 is the top and 0 the bottom. With five rows the second one gives 1 - 1/4 = 0.75.
    // A single row would divide by zero, hence the check above.
    m_scrollView->SetVerticalPosition(1 - float(row - m_menuItems.begin()) / float(m_menuItems.size() - 1));
}

void InGameDecksButton::OnClick()
{
    if (IsMenuOpen())
        return;
    CreateMenuItems();
    SetMenuItemsState(ActiveDeckId());
    SnapTo(ActiveDeckId());
    CardGamesSoundsController::Instance()->playDeckButton();
    m_menuSlider->OpenPanel();
    m_blocker->SetActive(true);
}

// The table calls this at every change of turn, which must not be heard while the menu is closed.
void InGameDecksButton::OnCloseMenu()
{
    if (IsMenuOpen())
        CardGamesSoundsController::Instance()->playDeckButton();
    HideMenu();
}

void InGameDecksButton::HideMenu()
{
    m_menuSlider->ClosePanel();
    m_blocker->SetActive(false);
}

void InGameDecksButton::ScrollBy(float direction)
{
    // With five rows a step is 0.4, so from 0.75 it goes down to 0.35, or up to 1 after clamping.
    // An empty menu counts as one row to avoid a division by zero.
    const float step = 2 / float(std::max<size_t>(m_menuItems.size(), 1));
    CardGamesSoundsController::Instance()->playDeckSwitch();
    motion::Scroll(m_scrollView, std::clamp(m_scrollView->VerticalPosition() + direction * step, 0.F, 1.F),
                   0.2);
}

void InGameDecksButton::SetSelected(const std::string& id)
{
    SetMenuItemsState(id);
    CardGamesSoundsController::Instance()->playDeckSwish();
    // OnCloseMenu would add a second sound here.
    HideMenu();
    if (const User::DeckData* deck = ModelManager::Instance()->user->FindDeck(id))
        DeckController::Instance()->ChooseDeck(deck->cardDeckModel);
}

}

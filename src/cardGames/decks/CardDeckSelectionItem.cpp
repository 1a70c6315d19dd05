/*
 * Shows one deck and reports to its owner through callbacks. SetData loads the image first and the
 * title after it, whether or not the image came; ShowTitle ends that chain and calls m_loaded. A
 * tap only reports the item through m_picked, and its selected look follows when the owner calls
 * SetSelected.
 */
#include "cardGames/decks/CardDeckSelectionItem.h"

#include "cardGames/services/CardGamesSoundsController.h"
#include "common/base/Log.h"
#include "common/content/RemoteAssetManager.h"
#include "engine/ui/Effects.h"

namespace cardGames {

REGISTER_COMPONENT(CardDeckSelectionItem, m_deckInventoryImage, m_deckTitle, m_builtInTitles, m_deckName,
                   m_activeGlow, m_activeButton, m_selectButton, OnSelectDeck)

REGISTER_RECORD(CardDeckSelectionItem::Title, deck, sprite)

void CardDeckSelectionItem::SetData(const std::shared_ptr<CardDeckModel>& deck,
                                    Callback<CardDeckSelectionItem*> picked, Callback<> loaded)
{
    m_deck = deck;
    m_picked = std::move(picked);
    m_loaded = std::move(loaded);
    m_deckName->SetText(deck->name);
    // This clears the flag in the shared model too, so the owner has to select an item after its
    // SetData.
    SetSelected(false);
    if (deck->inventoryViewAddr.empty()) // The template's image stays.
        LoadTitle();
    else
        LoadImage(deck->inventoryViewAddr, m_deckInventoryImage, "Failed to get deck image from - ",
                  {this, [this](bool hasArrived) {
                       m_deckInventoryImage->Object()->SetActive(hasArrived); // or it shows another deck
                       LoadTitle();
                   }});
}

void CardDeckSelectionItem::LoadTitle()
{
    // An address wins over a built-in title. If its download fails, the deck's name is shown, not
    // the built-in sprite.
    if (!m_deck->inventoryTitleAddr.empty())
        return LoadImage(m_deck->inventoryTitleAddr, m_deckTitle, "Failed to get deck title image from - ",
                         {this, &CardDeckSelectionItem::ShowTitle});
    const auto builtIn = std::ranges::find(m_builtInTitles, m_deck->id, &Title::deck);
    if (builtIn != m_builtInTitles.end())
        m_deckTitle->SetSprite(builtIn->sprite);
    ShowTitle(builtIn != m_builtInTitles.end());
}

void CardDeckSelectionItem::ShowTitle(bool hasArrived)
{
    // Name and title image take turns, so a deck without a title picture can still be told apart.
    m_deckName->Object()->SetActive(!hasArrived);
    m_deckTitle->Object()->SetActive(hasArrived);
    m_loaded();
}

void CardDeckSelectionItem::LoadImage(const std::string& address, const Ref<ui::Image>& image,
                                      const std::string& failure, Callback<bool> next)
{
    // Copies the address, the image and `next`, as the answer may come after LoadImage has
    // returned.
    const auto arrived = [=](const SpritePointer& sprite, bool) {
        if (sprite)
            image->SetSprite(sprite);
        else
            LogError(failure + address);
        // Called after a failure too; otherwise the title would never load and the owner would
        // wait for this item forever.
        next(bool(sprite));
    };
    const auto assets = RemoteAssetManager::Instance();
    assets->GetImage(assets->CdnBase(), address, this, arrived);
}

void CardDeckSelectionItem::SetSelected(bool isSelected)
{
    m_deck->isSelected = isSelected;
    m_selectButton->SetActive(!isSelected);
    m_activeButton->SetActive(isSelected);
    m_activeGlow->SetActive(isSelected);
    const auto shine = m_deckInventoryImage->Get<ui::Shine>();
    // Leaves before the sound, so deselecting is silent, also for each new item in SetData.
    if (!isSelected)
        return shine->Stop();
    shine->Play();
    CardGamesSoundsController::Instance()->playShine();
}

void CardDeckSelectionItem::OnSelectDeck()
{
    CardGamesSoundsController::Instance()->playDeckSwish();
    // The item doesn't select itself, because the owner has to deselect the one before.
    m_picked(this);
}

}

/*
 * Reveals a newly won deck with the images of its bundle. Init fills the pack and the cards, then
 * OnOpenDeck triggers the opening animation, and OnContinue closes the popup and passes the deck
 * on to the selection. The back button takes the same two steps. A separate component turns cues
 * into sounds and stops the intro when the pack opens or the component is disabled.
 */
#include "cardGames/decks/NewDeckOpeningPopup.h"

#include "cardGames/decks/DeckController.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "engine/bundles/Bundle.h"

namespace cardGames {

REGISTER_COMPONENT(NewDeckOpeningPopup, m_deckName, m_packTop, m_packLeft, m_packRight, m_packFront,
                   m_clickToOpen, m_clickToContinue, OnOpenDeck, OnContinue)

void NewDeckOpeningPopup::Init(const std::shared_ptr<CardDeckModel>& deck,
                               const engine::content::BundlePointer& bundle)
{
    m_deck = deck;
    m_deckName->SetText(deck->name);

    bool isComplete = true;
    const auto show = [&](const Ref<ui::Image>& image, const std::string& name) {
        // A missing image leaves what the template shows. The flag gathers the failures, so one
        // message is logged for the whole bundle.
        if (const SpritePointer sprite = bundle->Sprite(name))
            image->SetSprite(sprite);
        else
            isComplete = false;
    };
    for (const auto& back : FindDeepChildren(Object(), "Card_back"))
        show(back->Get<ui::Image>(), CardBackName());
    const auto fronts = FindDeepChildren(Object(), "Card_front");
    const auto names = RoyaltyCardsNames();
    // Fronts and names are paired by position up to the end of the shorter list: with five fronts
    // and four names, the fifth front keeps its template image.
    for (size_t i = 0; i < std::min(fronts.size(), names.size()); ++i)
        show(fronts[i]->Get<ui::Image>(), names[i]);
    show(m_packTop, "Pack_Top");
    show(m_packLeft, "Pack_Side");
    show(m_packRight, "Pack_Side");
    show(m_packFront, "Pack_Front");
    if (!isComplete)
        LogError("The bundle of the deck " + deck->name + " lacks images");
}

void NewDeckOpeningPopup::OnOpenDeck()
{
    m_clickToOpen->SetActive(false);
    Get<motion::Animator>()->SetTrigger("OpenDeck");
}

void NewDeckOpeningPopup::OnContinue()
{
    // A further tap while the popup is closing, or while it is not in front, must not open the
    // selection again.
    if (!IsInFront() || IsClosing())
        return;
    m_clickToContinue->SetActive(false);
    HideThis();
    DeckController::Instance()->ShowSelection(PopupManager::AddMode::ShowAndRemove, m_deck);
}

void NewDeckOpeningPopup::OnBack()
{
    // The prompt to open stays active until OnOpenDeck hides it, so its state tells which step
    // comes next.
    m_clickToOpen->IsActive() ? OnOpenDeck() : OnContinue();
}

// --- sounds

REGISTER_COMPONENT(NewDeckOpeningPopupSoundPlayer, IdleBackgroundSFX, OnOpenDeck, OpenDeckPackSFX,
                   DeckSpreadSFX, DeckRevealSFX, ShineSFX)

void NewDeckOpeningPopupSoundPlayer::IdleBackgroundSFX()
{
    CardGamesSoundsController::Instance()->PlayDeckRevealIntro(true);
}

void NewDeckOpeningPopupSoundPlayer::OnOpenDeck()
{
    CardGamesSoundsController::Instance()->PlayDeckRevealIntro(false);
    CardGamesSoundsController::Instance()->playDeckClick();
}

void NewDeckOpeningPopupSoundPlayer::OpenDeckPackSFX()
{
    CardGamesSoundsController::Instance()->playCardsOut();
}

void NewDeckOpeningPopupSoundPlayer::DeckSpreadSFX()
{
    CardGamesSoundsController::Instance()->playDeckCardsSpread();
}

void NewDeckOpeningPopupSoundPlayer::DeckRevealSFX()
{
    CardGamesSoundsController::Instance()->playDeckCardsReveal();
}

Routine NewDeckOpeningPopupSoundPlayer::ShineSFX()
{
    for (;;) {
        CardGamesSoundsController::Instance()->playCardShine();
        co_await RealSeconds(7);
    }
}

void NewDeckOpeningPopupSoundPlayer::OnDisabled()
{
    // The popup can go before the pack is opened, so the intro is stopped here too. The sounds
    // controller may no longer exist by then.
    if (const auto sounds = CardGamesSoundsController::Instance())
        sounds->PlayDeckRevealIntro(false);
}

}

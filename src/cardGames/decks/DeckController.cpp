/*
 * Downloads the art of a card deck, installs it at the table and keeps the list of owned decks
 * with their images. ChooseDeck leads through LoadDeck and, for a deck with a bundle,
 * DecodeAndApply to Apply, which makes the deck active only if its images could be installed.
 * These steps share m_loadSerial: LoadDeck raises it for each deck it is given, so an older
 * download that arrives late is dropped. Owned decks take a separate path, from RequestOwnedDecks
 * to LoadOwnedDecks.
 */
#include "cardGames/decks/DeckController.h"

#include "cardGames/comm/CardGamesCommands.h"
#include "cardGames/decks/CardDeckGoodsViewItem.h"
#include "cardGames/decks/CardDeckSelectionPopup.h"
#include "cardGames/decks/NewDeckOpeningPopup.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/match/MatchLife.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/services/CardGamesStateController.h"
#include "common/base/Log.h"
#include "common/comm/CommManager.h"
#include "common/comm/UntilAnswered.h"
#include "common/content/RemoteAssetManager.h"
#include "common/popups/PlaceOfClick.h"
#include "common/services/BackgroundController.h"
#include "engine/ui/Theme.h"

namespace cardGames {

using AddMode = PopupManager::AddMode;

REGISTER_COMPONENT(DeckController, m_goodsItemPrefab, m_basicDeckInventory, m_basicDeckTitle)

void DeckController::OnFirstFrame()
{
    if (const auto background = BackgroundController::Instance())
        background->OnSessionTimeout.Add(this, &DeckController::RefreshDeckOnSessionTimeout);
    MatchLife::RoundStarted.Add(this, [this](const auto&) { m_isMatchRunning = true; });
    MatchLife::MatchEnded.Add(this, [this](const auto&, const auto&) { m_isMatchRunning = false; });
}

// --- the active deck

void DeckController::LoadDeck(const Deck& deck, DeckLoaded completed)
{
    if (!deck)
        return;
    // The number rises before the checks below, so picking the applied deck again also abandons a
    // download still under way for another one.
    const int serial = ++m_loadSerial;
    const bool isApplied = deck->id == m_lastLoadedDeckID;
    // A deck without a bundle address is shown with the default cards: m_lastLoadedDeckID and the
    // completion get "0", while the active deck keeps its own id.
    const bool isDefault = deck->id == defaultDeckId || deck->bundleAddress.empty();
    // Nobody waits for the deck that a login brings, and at the table the player's time runs.
    const bool isAwaited = completed && !isApplied && !isDefault && !IsGameSceneActive();
    m_waiting = isAwaited ? Waiting::ForServer() : Waiting();
    if (isApplied)
        return;
    if (isDefault)
        return Apply(deck, defaultDeckId, DefaultCards(), completed);

    const auto arrived = [this, serial, deck, completed](const engine::content::BundlePointer& bundle,
                                                         const std::string&) {
        DecodeAndApply(serial, deck, bundle, completed);
    };
    const auto assets = RemoteAssetManager::Instance();
    assets->LoadAssetBundle(assets->CdnBase(), deck->bundleAddress, engine::content::BundleVersion("-1"),
                            this, arrived);
}

// Decoding a whole deck at once would stop the waiting indication for several frames.
Routine DeckController::DecodeAndApply(int serial, Deck deck, engine::content::BundlePointer bundle,
                                       DeckLoaded completed)
{
    constexpr size_t imagesPerFrame = 4;
    // A failed download gives no names, so the images stay empty and Apply reports the failure.
    const std::vector<std::string> names = bundle ? bundle->EntryNames() : std::vector<std::string>();
    CardImages images;
    // With ten images it pauses after the fourth and the eighth. The number is compared again
    // before each image, because another deck may be chosen during a pause.
    for (size_t i = 0; i < names.size() && serial == m_loadSerial; ++i) {
        if (const SpritePointer image = bundle->Sprite(names[i]))
            images[names[i]] = image;
        if ((i + 1) % imagesPerFrame == 0)
            co_await NextFrame();
    }
    // The newer LoadDeck has set m_waiting for itself, so an outdated run must leave it alone, and
    // it reports nothing.
    if (serial != m_loadSerial)
        co_return;
    m_waiting = {};
    Apply(deck, deck->id, images, completed);
}

// Only the images are kept, so the previous deck is freed as soon as the table stops showing it.
void DeckController::Apply(const Deck& deck, const std::string& id, const CardImages& images,
                           const DeckLoaded& completed)
{
    // After a failure the applied id and the active deck stay as they were, so LoadDeck does not
    // take the deck for applied and it can be tried again.
    const bool hasSucceeded = !images.empty() && SetManagerViewSprites(images);
    if (hasSucceeded) {
        m_lastLoadedDeckID = id;
        ModelManager::Instance()->SetActiveDeck(deck);
    }
    if (completed)
        completed(hasSucceeded ? id : "");
    OnDeckChanged.Raise();
}

void DeckController::ChooseDeck(const Deck& deck)
{
    // The active deck differs from the applied one if its art could not be loaded at the login.
    const auto models = ModelManager::Instance();
    // LoadDeck skips its completion for an applied deck, so this case makes the deck active and
    // informs the server itself. For example, deck "7" is active but its download failed, the
    // table still has "0", and the player picks "0".
    if (deck && deck->id == m_lastLoadedDeckID && models->activeDeck && models->activeDeck->id != deck->id) {
        models->SetActiveDeck(deck);
        LoadDeckCompleted(deck->id);
        OnDeckChanged.Raise();
    }
    // The player may have begun a match before the download fails.
    LoadDeck(deck, [this, place = PlaceOfClick(PopupManager::Instance()->PlaceOfPlayer())](const auto& id) {
        const Callback<> complete(this, [this, id] { LoadDeckCompleted(id); });
        // A success only sends a request, so it is handled at once. A failure opens a message, so
        // it goes through the place remembered when the deck was picked.
        id.empty() ? place.Answer(complete) : complete();
    });
}

void DeckController::LoadDeckCompleted(const std::string& deckId)
{
    if (deckId.empty())
        PopupManager::Instance()->ShowMessagePopup("This deck did not arrive. Please try again.",
                                                   AddMode::ShowAndRemove);
    else
        CommManager::Instance()->SendRequest(CardGamesCommands::SetPreferredDeck(deckId));
}

void DeckController::LoadDefaultDeckFromLocal()
{
    SetManagerViewSprites(DefaultCards());
    m_lastLoadedDeckID = defaultDeckId;
}

void DeckController::RefreshDeckOnSessionTimeout()
{
    const auto deck = std::make_shared<CardDeckModel>();
    deck->id = defaultDeckId;
    LoadDeck(deck);
}

// --- owned decks

void DeckController::ShowSelection(PopupManager::AddMode mode, const Deck& newDeck)
{
    PopupManager::Instance()->Show<CardDeckSelectionPopup>(mode, {}, newDeck);
}

void DeckController::RequestOwnedDecks()
{
    const auto answered = [this](const std::optional<std::vector<Deck>>& decks) {
        if (!decks)
            return LogWarning("The list of owned decks has not arrived");
        // An older run may still be waiting for images. Stopped here, it cannot overwrite the
        // newer list later.
        if (m_ownedDecksLoad)
            m_ownedDecksLoad->Stop();
        m_ownedDecksLoad = LoadOwnedDecks(*decks);
    };
    UntilAnswered(CommManager::Instance()->GetRestClient(), CardGamesCommands::GetOwnedCardDecks(), this,
                  answered);
}

Task<> DeckController::LoadOwnedDecks(std::vector<Deck> decks)
{
    const auto user = ModelManager::Instance()->user;
    const auto basic = std::make_shared<CardDeckModel>();
    basic->id = defaultDeckId;
    basic->name = "Classic";
    // The default deck comes first and the others follow in the order of the reply. The in-game
    // menu relies on that first place when it reverses the rest.
    std::vector<User::DeckData> owned{{basic, m_basicDeckTitle, m_basicDeckInventory}};
    for (const Deck& deck : decks) {
        // Both downloads start before either is awaited, so the two images of a deck load side by
        // side, while the decks follow one another.
        const auto title =
            FetchImage(deck->inventoryTitleAddr, "Failed to get deck TITLE image from - " + deck->name);
        const auto view =
            FetchImage(deck->inventoryViewAddr, "Failed to get deck INVENTORY image from - " + deck->name);
        const SpritePointer titleImage = co_await title;
        const SpritePointer viewImage = co_await view;
        owned.push_back({deck, titleImage, viewImage});
    }
    // The list is replaced in one step at the end, so until then readers see the previous one and
    // not a half-filled one.
    if (user)
        user->deckIDtoData = std::move(owned);
}

// A deck need not have every image.
Completion<SpritePointer> DeckController::FetchImage(const std::string& address, const std::string& failure)
{
    // The callback holds a copy, as it may answer after this method has returned. A missing
    // address or image also sets the completion, to null, or LoadOwnedDecks would go on waiting
    // for it.
    const Completion<SpritePointer> image;
    const auto arrived = [image, failure](const SpritePointer& sprite, bool) {
        if (!sprite)
            LogError(failure);
        image.Set(sprite);
    };
    const auto assets = RemoteAssetManager::Instance();
    if (address.empty())
        image.Set(nullptr);
    else
        assets->GetImage(assets->CdnBase(), address, this, arrived);
    return image;
}

void DeckController::NewDeckAwarded(const Deck& deck, bool showAwardPopupImmediately)
{
    const auto state = CardGamesStateController::Instance();
    state->SetNumberOfNewDecks(state->GetNumberOfNewDecks() + 1);
    const auto models = ModelManager::Instance();
    models->SetNewDecks(models->NewDecks() + 1);
    ShowNewDeck(deck, showAwardPopupImmediately ? AddMode::ShowAndRemove : AddMode::DontShowIfPopupShown);
    RequestOwnedDecks();
}

void DeckController::ShowNewDeck(const Deck& deck, AddMode mode)
{
    const auto popups = CardGamesPopupManager::Instance();
    const auto loaded = [=, this, place = PlaceOfClick()](const engine::content::BundlePointer& bundle,
                                                          const std::string&) {
        // Without a bundle there is no art to reveal, so the selection opens instead, with no deck
        // passed as new.
        const auto show = [=] {
            if (bundle)
                popups->Show<NewDeckOpeningPopup>(mode, {}, deck, bundle);
            else
                DeckController::Instance()->ShowSelection(AddMode::ShowAndRemove);
        };
        const Callback<> tell(popups.Get(), show);
        // The flag is read when the bundle arrives, so a match begun during the download counts.
        // Outside a match the answer goes through the place taken when the download was requested.
        m_isMatchRunning ? popups->Tell(AddMode::Prize, tell) : place.Answer(tell);
    };
    const auto assets = RemoteAssetManager::Instance();
    assets->LoadAssetBundle(assets->CdnBase(), deck->bundleAddress, engine::content::BundleVersion("-1"),
                            popups.Get(), loaded);
}

// --- views

Ref<SceneObject> DeckController::CreateDeckGoodObject(const CardDeckModel& deck,
                                                      const Ref<SceneObject>& parent)
{
    const auto object = m_goodsItemPrefab->Make(parent.Get());
    if (deck.IsNullOrEmpty()) {
        LogError("A prize names a deck without data, so it has no image");
        return object;
    }
    const auto item = object->Get<CardDeckGoodsViewItem>();
    // The id is copied because deck is a reference, which may be gone when the image arrives.
    const auto arrived = [item, id = deck.id](const SpritePointer& sprite, bool) {
        if (!sprite)
            Log("No image has arrived for the deck " + id);
        item->SetImage(sprite ? sprite : ui::Theme::GetSprite("decks/coming"));
    };
    const auto assets = RemoteAssetManager::Instance();
    assets->GetImage(assets->CdnBase(), deck.goodsViewAddr, item.Get(), arrived);
    return object;
}

void DeckController::ShowLoadedCards() const
{
    if (m_loadedCards.empty())
        return Log("No faces of a deck are loaded");
    const auto sheet = Template::Make("decks/LoadedCards");
    for (const SpritePointer& card : m_loadedCards) {
        Log(card->Name());
        SceneObject::Make(card->Name(), sheet.Get())->Add<ui::Image>()->SetSprite(card);
    }
}

}

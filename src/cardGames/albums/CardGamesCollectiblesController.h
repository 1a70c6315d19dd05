#pragma once

#include "cardGames/albums/AlbumCommands.h"
#include "cardGames/lobby/Feature.h"
#include "common/albums/CollectiblesModel.h"
#include "common/popups/PopupManager.h"
#include "foundation/BalanceHold.h"
#include "foundation/NextQuestion.h"

#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"
#include "engine/scene/Task.h"

namespace cardGames {

// Keeps the player's albums up to date and opens their screen. All that the player does with them goes
// through here: a reply changes the model before its caller hears of it, so a screen that closes early loses
// nothing.
class CardGamesCollectiblesController : public Component,
                                        public SingleInstance<CardGamesCollectiblesController> {
    COMPONENT(CardGamesCollectiblesController)

public:
    using AddMode = PopupManager::AddMode;
    using Album = CollectiblesAlbumModel;
    using AlbumPointer = std::shared_ptr<Album>;
    enum class StartingPage { Main, Info, Inventory, Gift, WildCard };

    // --- the state
    static int GetMinLevel();
    static bool IsLiveAlbumOpenToUser();
    const CollectiblesModel& Model() const { return m_model; }
    AlbumPointer GetCurrentAlbum() const { return m_model.GetCurrentAlbum(); } // or null
    // Compares their ids, because the list of albums may have been read again since the album was opened.
    bool IsCurrent(const Album& album) const
    {
        const AlbumPointer current = GetCurrentAlbum();
        return current && current->id == album.id;
    }
    const BoosterUserData* ActiveBooster() const;        // or null
    Task<> RefreshUserBooster();                         // asks for the next one
    virtual bool IsBingoActive() const { return false; } // Some packs hold bingo balls.

    Event<> OnCollectibleLobbyDataArrived; // an album, its packs or the tables' rewards have changed
    Event<> OnAlbumDataRefreshed;          // an album was read again
    Event<> OnAlbumBoosterArrived;
    Event<bool /* isSet */, int> PrizeCollected; // with the id

    // --- the screen
    // Opens the current album as soon as its data and images have arrived.
    void ShowAlbumPopup(AddMode addMode, StartingPage startingPage);
    void OpenAlbumFromArchive(AlbumPointer album);
    Task<> GetAlbumForVisualUpdates(AlbumPointer album); // reads it again
    void OnViewClosed(const AlbumPointer& album);
    void AlbumEnded(); // drops it and asks for the next one

    // --- What the player does with an album. Each answers once; after a failure with null, and the player
    // has been told.
    struct OpenedPack {
        CollectiblesOpenPackModel result;
        CollectiblesPackModel pack;
        int32_t starsBefore = 0;
    };
    struct OpenedGift {
        GiftModel gift;
        int32_t levelBefore = 0;
        BalanceHold credited;
    };
    template <class Result>
    using Answer = Callback<std::shared_ptr<Result>>;
    void OpenPack(const AlbumPointer& album, int packRarity, Answer<OpenedPack> answer);
    void UseWildCard(const AlbumPointer& album, int wildCardId, int setId, int cardId,
                     Answer<OpenedPack> answer);
    void WildcardGetDuplicates(const AlbumPointer& album, int wildCardId, Answer<OpenedPack> answer);
    Task<> OpenGift(AlbumPointer album, Answer<OpenedGift> answer);
    // Of a set, or else of the album. It fails at once while another prize is being claimed.
    Task<> ClaimPrize(AlbumPointer album, std::optional<int> setId, Answer<BalanceHold> answer);
    Task<> ActivateAlbum(int albumId); // an earlier one, which becomes the current album and opens

protected:
    void OnCreated() override;

    std::vector<Feature::Opener> AlbumOpeners();
    void NewPacksAdded(int numOfPacks); // which the album data on hand lacks
    Task<> OnLobbyShown();              // asks for the albums, unless they are known

private:
    // The message tells the player of a failure, unless the client has done so.
    template <class Result>
    Task<Outcome<Result>> Ask(Query<Result> query, std::string message);
    // For what the player opens or collects. An attempt without an answer may have done so already, and the
    // server refuses the next one. The album is then read again.
    template <class Result>
    Task<Outcome<Result>> Use(AlbumPointer album, Query<Result> query, std::string message);
    Task<bool> ReadAlbum(AlbumPointer album, std::string message);

    void OnPlayerChanged();
    Task<> GetLiveAlbums();
    Task<> GetAlbumBoosterData();
    void ShowCollectiblesFlow();
    void ShowUnlocked();
    void OnNextAlbumDue();

    Routine OpenCurrentAlbum(AddMode addMode);
    Routine OpenChosenAlbum(AlbumPointer album);
    Task<> OpenCollectiblesView(AlbumPointer album, AddMode addMode);

    Task<> SendOpenPackCommand(AlbumPointer album, CollectiblesPackModel pack,
                               Query<CollectiblesOpenPackModel> query, std::string message,
                               Answer<OpenedPack> answer);

    CollectiblesModel m_model;
    std::vector<BoosterUserData> m_boosters; // the first one runs
    StartingPage m_startingPage = StartingPage::Main;
    bool m_isListOutdated = true;      // after a login or a failure
    bool m_areBoostersOutdated = true; // likewise
    bool m_isAskingForList = false;
    bool m_shouldRefreshAlbumData = true;
    bool m_isClaimingPrize = false;
    bool m_isPackInDoubt = false; // the server may have opened one without an answer
    AlbumPointer m_ended;         // until the next one may have begun
    bool m_refreshBoosterRequested = false;
    Routine m_opening;
    foundation::NextQuestion m_nextAlbum{[this] { OnNextAlbumDue(); }};
    bool m_isAlbumRunning = false; // until its end has come here
};

}

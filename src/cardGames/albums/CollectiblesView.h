#pragma once

#include "cardGames/albums/CardGamesCollectiblesController.h"
#include "cardGames/services/CardGamesSoundsController.h"

#include "engine/bundles/Bundle.h"

namespace cardGames {

class CardGamesWildCardSwapPopup;
class CollectiblesAlbumView;
class CollectiblesCompletedView;
class CollectiblesGiftView;
class CollectiblesInfoView;
class CollectiblesPacksView;
class CollectiblesSetView;
class WildCardPopupView;

// The album's screen: the book with its pages, and the things on the window sill that open the others. Its
// views show the album as it is whenever they are updated, and animate what a reply has changed already.
class CollectiblesView final : public Component {
    COMPONENT(CollectiblesView)

public:
    using AlbumPointer = std::shared_ptr<CollectiblesAlbumModel>;
    using BundlePointer = engine::content::BundlePointer;
    using StartingPage = CardGamesCollectiblesController::StartingPage;
    enum class State { Album, Set, Pack, Gift };

    void Init(AlbumPointer album, BundlePointer art, StartingPage startingPage);
    const AlbumPointer& Album() const { return m_album; } // null before Init
    State Page() const { return m_state; }
    bool IsCurrent() const; // and still running, so that it takes packs
    SpritePointer SetIcon(const CollectiblesSetModel& set) const;
    SpritePointer CardArt(const CollectiblesSetModel& set, const CollectiblesCardModel& card) const;
    // The wild card for which the player is choosing a card, or null.
    const CollectiblesPackModel* WildCard() const { return m_wildCard ? &*m_wildCard : nullptr; }

    const Ref<CollectiblesAlbumView>& AlbumView() const { return m_albumView; }
    const Ref<CollectiblesSetView>& SetView() const { return m_setView; }
    const Ref<CardGamesWildCardSwapPopup>& SwapView() const { return m_swapView; }

    void UpdateViews();
    void HideTipAboutStars(); // It belongs to the page on which a wild card has become stars.

    void OnBack();
    void CloseAlbum();
    void OnInfoClick();
    void OpenPacksView();
    void ClosePacksView();
    void OpenGiftView();
    void CloseGiftView();
    void OpenSetView(int setId, bool makesSound = true);
    void CloseSetView();
    void OpenArchive();

    void OpenWildCardPopup();
    void CloseWildCardPopup();
    void OpenWildcardAlbumView(const CollectiblesPackModel& wildCard); // to choose a card for it
    void CloseWildcardAlbumView();

    // Shows the next prize that the player can collect.
    void CheckForCompletedPopups();
    // Closes the screen if the album has ended while it was open, and tells the player.
    bool CheckForEndOfAlbum();

protected:
    void OnDestroyed() override;

private:
    void Show(State state);

    AlbumPointer m_album;
    BundlePointer m_art;
    State m_state = State::Album;
    State m_statePrevious = State::Album; // to return to from the gift
    std::optional<CollectiblesPackModel> m_wildCard;
    CardGamesSoundsController::ScreenMusic m_music; // while a card is chosen
    bool m_hasEnded = false;                        // when it was opened, or early

    Ref<CollectiblesAlbumView> m_albumView;
    Ref<CollectiblesSetView> m_setView;
    Ref<CollectiblesPacksView> m_packsView;
    Ref<CollectiblesGiftView> m_giftView;
    Ref<CollectiblesInfoView> m_infoView;
    Ref<CollectiblesCompletedView> m_completedView;
    Ref<WildCardPopupView> m_wildcardView;
    Ref<CardGamesWildCardSwapPopup> m_swapView;
    Ref<SceneObject> m_mainHeader;
    Ref<SceneObject> m_wildCardHeader;
    Ref<SceneObject> m_wildGlow; // around the book, while a card is chosen
    Ref<SceneObject> m_reactivation;
    Ref<SceneObject> m_guide;
    std::vector<Ref<SceneObject>> m_ofCurrentAlbum; // are hidden for any other one
};

}

/*
 * Runs the album's screen, where one state decides which page is shown. Show switches the pages to
 * that state and then has UpdateViews redraw them from the shared album, which is also what
 * happens when the controller reports new data. Init has to come first, as it supplies the album
 * and its art. The methods that open a page ask CheckForEndOfAlbum beforehand and give up if it
 * has just closed the screen. Choosing a card for a wild card is not a state of its own: it lasts
 * as long as m_wildCard is set, and changes the headers, the cards and the way back.
 */
#include "cardGames/albums/CollectiblesView.h"

#include "cardGames/albums/AlbumSounds.h"
#include "cardGames/albums/AlbumStoredValues.h"
#include "cardGames/albums/AlbumsArchivePopup.h"
#include "cardGames/albums/AlbumsReactivation.h"
#include "cardGames/albums/CollectiblesAlbumView.h"
#include "cardGames/albums/CollectiblesButtons.h"
#include "cardGames/albums/CollectiblesCompletedView.h"
#include "cardGames/albums/CollectiblesFTUE.h"
#include "cardGames/albums/CollectiblesGiftView.h"
#include "cardGames/albums/CollectiblesInfoView.h"
#include "cardGames/albums/CollectiblesPacksView.h"
#include "cardGames/albums/CollectiblesPopup.h"
#include "cardGames/albums/CollectiblesSetView.h"
#include "cardGames/albums/WildCardViews.h"
#include "common/base/Log.h"
#include "common/marketing/IMSController.h"
#include "common/popups/PopupManager.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(CollectiblesView, m_albumView, m_setView, m_packsView, m_giftView, m_infoView,
                   m_completedView, m_wildcardView, m_swapView, m_mainHeader, m_wildCardHeader, m_wildGlow,
                   m_reactivation, m_guide, m_ofCurrentAlbum, OnBack, OnInfoClick, OpenPacksView,
                   ClosePacksView, OpenGiftView, CloseGiftView, OpenArchive, OpenWildCardPopup,
                   CloseWildCardPopup)

void CollectiblesView::Init(AlbumPointer album, BundlePointer art, StartingPage startingPage)
{
    m_album = std::move(album);
    m_art = std::move(art);
    m_art->DecodeImages("set_icon_");
    // An album that is over already when it is opened can be looked through, because with this
    // flag set CheckForEndOfAlbum doesn't close it.
    m_hasEnded = m_album->IsAlbumEnded();
    CardGamesCollectiblesController::Instance()->OnAlbumDataRefreshed.Add(this,
                                                                          &CollectiblesView::UpdateViews);
    m_albumView->PlayOpening();
    // Comes before any starting page, so that a gift page opened below returns to the album.
    Show(State::Album);

    // A player without cards who has a pack to open is led to it instead. Both ways out leave the
    // starting page and the prizes aside.
    if (!m_album->HasCards() && m_album->PackOfRarity(1) && IsCurrent()) {
        if (!AlbumStoredValues::HasSeenGuide() && !m_album->isAssignedByClientAlbum)
            return m_guide->SetActive(true);
        return Object()->GetBelow<CollectiblesPacksBtnView>(true)->SetToolTip();
    }
    if (startingPage == StartingPage::Info)
        OnInfoClick();
    else if (startingPage == StartingPage::Inventory && IsCurrent())
        OpenPacksView();
    else if (startingPage == StartingPage::Gift && IsCurrent())
        OpenGiftView();
    else if (startingPage == StartingPage::WildCard && IsCurrent())
        OpenWildCardPopup();
    CheckForCompletedPopups();
}

// Another popup may have hidden the album for a while. Cards stay marked as new until it closes for good.
void CollectiblesView::OnDestroyed()
{
    if (m_album)
        m_album->ClearAllNewFlagsFromCards();
}

bool CollectiblesView::IsCurrent() const
{
    return m_album && !m_hasEnded && CardGamesCollectiblesController::Instance()->IsCurrent(*m_album);
}

SpritePointer CollectiblesView::SetIcon(const CollectiblesSetModel& set) const
{
    const auto icon = m_art->Sprite(Format("set_icon_{0}", set.clientAssetIndex));
    return icon ? icon : ui::Theme::GetSprite("albums/card-missing");
}

SpritePointer CollectiblesView::CardArt(const CollectiblesSetModel& set,
                                        const CollectiblesCardModel& card) const
{
    // The last number runs from 0 to 9 and then starts again: card 10 gives 9, card 11 gives 0 and
    // card 23 gives 2.
    auto art = m_art->Sprite(Format("card_{0}_{1}", set.clientAssetIndex, (card.id - 1) % 10));
    if (!art)
        LogError(Format("The album's art has no image for card {0} of set {1}", card.id, set.id));
    return art;
}

// --- the pages

void CollectiblesView::Show(State state)
{
    m_state = state;
    // The gift lies over the page from which it was opened. A set stays visible below it; from any
    // other page the album is shown there.
    const bool showsSet = state == State::Set || (state == State::Gift && m_statePrevious == State::Set);
    m_albumView->Object()->SetActive(!showsSet);
    m_setView->Object()->SetActive(showsSet);
    m_packsView->Object()->SetActive(state == State::Pack);
    m_giftView->Object()->SetActive(state == State::Gift);
    HideTipAboutStars();
    UpdateViews();
}

void CollectiblesView::HideTipAboutStars()
{
    Object()->GetBelow<CollectiblesGiftsBtnView>(true)->OnTooltipClick();
}

void CollectiblesView::UpdateViews()
{
    if (m_packsView->InOpeningAnimation())
        return; // It updates them when its cards have landed.
    // An album that the server ends before its date stays open.
    m_hasEnded |= m_album->state == "R";
    for (const auto& part : m_ofCurrentAlbum)
        part->SetActive(IsCurrent() && !m_wildCard);
    m_mainHeader->SetActive(!m_wildCard);
    m_wildCardHeader->SetActive(m_wildCard.has_value());
    m_wildGlow->SetActive(m_wildCard.has_value());
    for (const auto& button : Object()->GetAllBelow<CollectiblesButton>(true))
        button->UpdateView(); // Only what is shown can count down.
    m_albumView->UpdateView();
    // Asks for the view and not for the state, because a set may also be shown below the gift.
    // Show activates the page before it calls this, so a set that appears is drawn at once.
    if (m_setView->Object()->IsActive())
        m_setView->UpdateSetView();
    if (m_state == State::Pack)
        m_packsView->UpdatePacksView();
}

// Takes away one layer at a time, the topmost first: the info, the choice of wild cards, the
// confirm panel, the use of a wild card, and then the page itself. A new overlay needs its place
// in this order.
void CollectiblesView::OnBack()
{
    if (m_infoView->Object()->IsActive())
        return m_infoView->Object()->SetActive(false);
    if (m_wildcardView->Object()->IsActive())
        return CloseWildCardPopup();
    // The panel ignores this while a swap is running, so nothing behind it closes either.
    if (m_swapView->Object()->IsActive())
        return m_swapView->OnCancelSwap();
    // From a set this leads to the album with the wild card still in use. From the album it puts
    // the wild card down.
    if (m_wildCard) {
        AlbumSounds::wildcardSwapClick();
        if (m_state == State::Set)
            return CloseSetView();
        CloseWildcardAlbumView();
        return OpenWildCardPopup(); // for another choice
    }
    switch (m_state) {
    case State::Album:
        return CloseAlbum();
    case State::Set:
        return CloseSetView();
    case State::Pack: // Its own button leads back to the sets.
        return Object()->GetAbove<CollectiblesPopup>()->ClosePopup();
    case State::Gift:
        return CloseGiftView();
    }
}

void CollectiblesView::CloseAlbum()
{
    Object()->GetAbove<CollectiblesPopup>()->ClosePopup();
    IMSController::Instance()->TriggerWhenFree(IMSController::CloseAlbum, false);
}

void CollectiblesView::OnInfoClick()
{
    m_infoView->Object()->SetActive(true);
}

void CollectiblesView::OpenPacksView()
{
    if (!CheckForEndOfAlbum())
        Show(State::Pack);
}

void CollectiblesView::ClosePacksView()
{
    m_guide->SetActive(false); // Its last stage points at a pack.
    Show(State::Album);
    CheckForCompletedPopups();
}

void CollectiblesView::OpenGiftView()
{
    if (CheckForEndOfAlbum())
        return;
    // Has to be noted before Show overwrites the state, as CloseGiftView returns to it.
    m_statePrevious = m_state;
    Show(State::Gift);
}

void CollectiblesView::CloseGiftView()
{
    Show(m_statePrevious);
}

void CollectiblesView::OpenSetView(int setId, bool makesSound)
{
    if (CheckForEndOfAlbum())
        return;
    m_setView->SetModel(setId);
    // An unknown id makes no sound, and neither does the return to the set after a swap.
    if (const CollectiblesSetModel* set = m_album->GetSet(setId); set && makesSound)
        AlbumSounds::SetOpened(m_album->clientAsset, set->clientAssetIndex);
    Show(State::Set);
}

void CollectiblesView::CloseSetView()
{
    if (!CheckForEndOfAlbum())
        Show(State::Album);
}

void CollectiblesView::OpenArchive()
{
    if (!CheckForEndOfAlbum())
        PopupManager::Instance()->Show<AlbumsArchivePopup>(PopupManager::AddMode::ShowAndKeep);
}

// --- wild cards

void CollectiblesView::OpenWildCardPopup()
{
    if (!CheckForEndOfAlbum())
        m_wildcardView->Open();
}

void CollectiblesView::CloseWildCardPopup()
{
    m_wildcardView->Object()->SetActive(false);
}

void CollectiblesView::OpenWildcardAlbumView(const CollectiblesPackModel& wildCard)
{
    // A copy is needed, because the caller's wild card may belong to a list that lives only as
    // long as the click. It is set before Show, so that the headers and cards are drawn for it.
    m_wildCard = wildCard;
    CloseWildCardPopup();
    m_music = CardGamesSoundsController::ScreenMusic(AlbumSounds::wildcardSwapMusic);
    AlbumSounds::wildcardSwapIntro();
    Show(State::Album);
}

void CollectiblesView::CloseWildcardAlbumView()
{
    // Pointers obtained from WildCard() are invalid from here on. The reset comes before Show so
    // that the usual header returns.
    m_wildCard.reset();
    m_music = {};
    Show(State::Album);
}

// --- its end

// An open award asks again when its prize has been collected. An album that has ended may still hold some.
void CollectiblesView::CheckForCompletedPopups()
{
    if (!m_album || m_completedView->Object()->IsActive())
        return;
    // Opens one prize at a time, sets before the album, since each award is shown in the same
    // view.
    for (const CollectiblesSetModel& set : m_album->sets)
        if (set.state == "C")
            return m_completedView->OpenForSet(set);
    if (m_album->state == "C")
        return m_completedView->OpenForAlbum();
    // Is reached only when no prize is waiting, and the popup's own Init decides whether it
    // appears.
    if (m_state == State::Album)
        m_reactivation->SetActive(m_reactivation->Get<CardGamesAlbumsReactivationPopup>()->Init());
}

bool CollectiblesView::CheckForEndOfAlbum()
{
    // Gives true just once, at the first check after the album has ended while open, and the
    // caller then drops what it was about to do. Later calls give false again, so false doesn't
    // mean that the album is still running; IsCurrent tells that.
    if (!m_album || m_hasEnded || !m_album->IsAlbumEnded())
        return false;
    // Is set before the popup closes, so that a check made during the closing doesn't start all
    // this again.
    m_hasEnded = true;
    Object()->GetAbove<CollectiblesPopup>()->ClosePopup();
    AlbumStoredValues::SetLastEnd(0);
    CardGamesCollectiblesController::Instance()->AlbumEnded();
    PopupManager::Instance()->ShowGenericPopup(PopupManager::AddMode::ShowAndRemove, "The album has ended",
                                               wording::WithWaitingPrizes("The next one is on its way."), {},
                                               "OK", {}, "", {}, "", {});
    return true;
}

}

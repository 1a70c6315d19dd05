/*
 * Offers earlier albums to a player who has completed the current one. Init tells whether there is
 * an offer, OnEnabled fills the items from the controller's list and starts the countdown, and a
 * click goes from the item up to Choose, which starts one activation at a time. The popup has to
 * lie below a CollectiblesView, because it asks that view for its album.
 */
#include "cardGames/albums/AlbumsReactivation.h"

#include "cardGames/albums/AlbumPopups.h"
#include "cardGames/albums/AlbumSounds.h"
#include "cardGames/albums/CollectiblesView.h"
#include "common/content/DynamicFilesLoader.h"
#include "common/goods/GoodsListPanelsView.h"
#include "foundation/DateUtils.h"

namespace cardGames {

REGISTER_COMPONENT(AlbumReactivationItem, OnSelectAlbum)
REGISTER_COMPONENT(CardGamesAlbumsReactivationPopup, m_timer, m_animator, ClosePopup, PlayIntroSfx)

namespace {

constexpr int mediumSets = 8;
constexpr int hardSets = 16;

}

void AlbumReactivationItem::SetData(const std::shared_ptr<CollectiblesAlbumModel>& album)
{
    m_albumId = album->id;
    // State "I" is the one that counts as open; any other shows the mark for a completed album.
    const bool isOpen = album->state == "I";
    Need<ui::Image>("Cover")->SetSprite(
        DynamicFilesLoader::Instance()->GetAlbumArchiveSprite(album->id, album->clientAsset));
    Need<ui::Label>("Ribbon/Name")->SetText(album->albumName);
    const auto sets = Need<ui::LabelBase>("Sets");
    // Starts from the label's pattern, not from its present text, in which an earlier call has
    // already put a number.
    sets->SetText(Format(sets->Pattern(), album->numberOfSets));
    // The larger limit is tested first: 16 sets get ribbon-4, 8 to 15 get ribbon-2, and 7 get
    // ribbon-1.
    Need<ui::Image>("Ribbon")->SetSprite(album->numberOfSets >= hardSets     ? "albums/ribbon-4"
                                         : album->numberOfSets >= mediumSets ? "albums/ribbon-2"
                                                                             : "albums/ribbon-1");
    Need<GoodsListPanelsView>("Goods")->SetData(album->albumGoods, true, true);
    Need("Open")->SetActive(isOpen);
    Need("Completed")->SetActive(!isOpen);
}

void AlbumReactivationItem::OnSelectAlbum()
{
    Object()->GetAbove<CardGamesAlbumsReactivationPopup>()->Choose(m_albumId);
}

bool CardGamesAlbumsReactivationPopup::Init()
{
    const auto view = Object()->GetAbove<CollectiblesView>();
    const auto& offers = CardGamesCollectiblesController::Instance()->Model().reactivationAlbums;
    // One open offer is enough, although OnEnabled lists the completed ones as well.
    const bool isAnyOpen = std::ranges::any_of(offers, [](const auto& album) { return album->state == "I"; });
    return view->IsCurrent() && view->Album()->IsCompleted() && isAnyOpen;
}

void CardGamesAlbumsReactivationPopup::OnEnabled()
{
    const auto& offers = CardGamesCollectiblesController::Instance()->Model().reactivationAlbums;
    const auto items = Object()->GetAllBelow<AlbumReactivationItem>(true);
    for (size_t i = 0; i < items.size(); ++i) {
        items[i]->Object()->SetActive(i < offers.size());
        if (i < offers.size())
            items[i]->SetData(offers[i]);
    }
    m_animator->SetTrigger("FadeIn");
    if (offers.empty())
        return;
    // The first offer's end serves as the end of all of them.
    const int64_t end = offers.front()->endDate;
    const int64_t left = end - DateUtils::UnixTimestamp();
    // An album that ends at the same time has a message of its own.
    const bool isAnnounced = left > 0 && Object()->GetAbove<CollectiblesView>()->Album()->endDate > end;
    // The choice is made before the countdown starts. If offers end at 1000 and the album at 2000,
    // the end is announced, but not if the popup is opened at 1000 or later.
    const auto ended = [this, isAnnounced] {
        m_timer->SetText("It has ended");
        if (isAnnounced)
            AlbumPopups::ShowComingSoon(true);
    };
    m_timerRoutine =
        DateUtils::RunTimer(*this, TimeSpan::FromSeconds(double(left)), m_timer, "Ends in ", ended);
}

void CardGamesAlbumsReactivationPopup::Choose(int albumId)
{
    // A click during an activation stops at the first test, so the view isn't even asked about the
    // album's end.
    if (!m_opening.IsRunning() && !Object()->GetAbove<CollectiblesView>()->CheckForEndOfAlbum())
        m_opening = Open(albumId);
}

// Wraps the controller's task in a routine, so that Choose can see whether it is still running.
Routine CardGamesAlbumsReactivationPopup::Open(int albumId)
{
    co_await CardGamesCollectiblesController::Instance()->ActivateAlbum(albumId);
}

void CardGamesAlbumsReactivationPopup::PlayIntroSfx()
{
    AlbumSounds::reactivationIntroSfx();
}

}

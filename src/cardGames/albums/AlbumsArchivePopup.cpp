/*
 * Fills the archive from one server request and shows it page by page. The items in the popup are
 * reused for each page, so their number is the page size. OnFirstFrame hides them and sends the
 * request, SetData stores the reply, and ShowPage draws from the stored list. A click on an item
 * hands its album to the collectibles controller.
 */
#include "cardGames/albums/AlbumsArchivePopup.h"

#include "cardGames/albums/CardGamesCollectiblesController.h"
#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/lobby/LobbyContext.h"
#include "common/content/DynamicFilesLoader.h"
#include "common/popups/PopupManager.h"
#include "engine/ui/PageDots.h"
#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(AlbumsArchiveItem, OnSelectAlbum)
REGISTER_COMPONENT(AlbumsArchivePopup, m_noAlbumMessage, m_waiting, m_btnLeft, m_btnRight, m_pageIndications,
                   OnNextPage, OnPreviousPage, ShowPage)

void AlbumsArchiveItem::SetData(const std::shared_ptr<CollectiblesAlbumModel>& album)
{
    m_album = album;
    const int total = album->totalNumberOfCards;
    // An album without cards gets 0 instead of a division by zero, so it isn't marked as
    // completed. 30 of 120 cards give 0.25.
    const float progress = total > 0 ? float(album->collectedNumberOfCards) / float(total) : 0;
    Need<ui::Image>("Cover")->SetSprite(
        DynamicFilesLoader::Instance()->GetAlbumArchiveSprite(album->id, album->clientAsset));
    Need<ui::Label>("Name")->SetText(album->albumName);
    Need<ui::Image>("Progress/Fill")->SetFill(progress);
    Need<ui::Label>("Progress/Text")->SetText(wording::Progress(album->collectedNumberOfCards, total));
    Need("Completed")->SetActive(progress >= 1);
    Need("Current")->SetActive(!album->IsAlbumEnded());
}

void AlbumsArchiveItem::OnSelectAlbum()
{
    CardGamesCollectiblesController::Instance()->OpenAlbumFromArchive(m_album);
}

void AlbumsArchivePopup::OnFirstFrame()
{
    PopupBase::OnFirstFrame();
    for (const auto& item : Object()->GetAllBelow<AlbumsArchiveItem>(true))
        item->Object()->SetActive(false);
    if (SignedInPlayer())
        CommManagerJava::Instance()->SendRequest(
            AlbumCommands::GetAlbumsArchive().Then(this, &AlbumsArchivePopup::SetData));
}

void AlbumsArchivePopup::SetData(const std::optional<Albums>& albums)
{
    m_waiting->SetActive(false);
    // No list means that the request failed. An empty list is a valid answer and leads to the
    // message for no albums.
    if (!albums) {
        Fail();
        return;
    }
    m_albums = *albums;
    const auto current =
        std::ranges::find_if(m_albums, [](const auto& album) { return !album->IsAlbumEnded(); });
    // Brings the running album to the front and keeps the order of the others: A B C D with C
    // running becomes C A B D.
    if (current != m_albums.end())
        std::rotate(m_albums.begin(), current, current + 1);
    m_noAlbumMessage->SetActive(m_albums.empty());
    ShowPage(0);
}

Routine AlbumsArchivePopup::Fail()
{
    co_await HideWhenInFront();
    PopupManager::Instance()->ShowMessagePopup("The archive did not open. Please try again.",
                                               PopupManager::AddMode::ShowAndKeep);
}

void AlbumsArchivePopup::ShowPage(int page)
{
    // Hidden items must be found too, since OnFirstFrame and a short last page switch them off.
    const auto items = Object()->GetAllBelow<AlbumsArchiveItem>(true);
    const int perPage = int(items.size());
    // With 4 items, 9 albums give (9 - 1) / 4 = 2 as the last page, and 8 albums give 1.
    const int last = std::max(0, (int(m_albums.size()) - 1) / perPage);
    // The arrow handlers pass the neighbouring page unchecked, so the range is kept here.
    m_currentPage = std::clamp(page, 0, last);
    for (int i = 0; i < perPage; ++i) {
        const size_t album = size_t(m_currentPage * perPage + i);
        items[size_t(i)]->Object()->SetActive(album < m_albums.size());
        if (album < m_albums.size())
            items[size_t(i)]->SetData(m_albums[album]);
    }
    m_btnLeft->Object()->SetActive(m_currentPage > 0);
    m_btnRight->Object()->SetActive(m_currentPage < last);
    m_pageIndications->SetCount(last + 1);
    m_pageIndications->SetSilently(m_currentPage);
}

}

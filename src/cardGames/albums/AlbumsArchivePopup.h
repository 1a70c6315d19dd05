/*
 * Declares the archive popup and the item that it repeats. The popup keeps the whole list and the
 * page number, while an item knows just the album it shows. Both arrow handlers go through
 * ShowPage, the one method that changes the page.
 */
#pragma once

#include "common/albums/CollectiblesAlbumModel.h"
#include "common/popups/PopupBase.h"

namespace engine::ui {
class Button;
class PageDots;
}

namespace cardGames {

// An album in the archive. A click opens it.
class AlbumsArchiveItem final : public Component {
    COMPONENT(AlbumsArchiveItem)

public:
    void SetData(const std::shared_ptr<CollectiblesAlbumModel>& album);
    void OnSelectAlbum();

private:
    // Replaced when the item is reused for another page, so a click opens the album shown now.
    std::shared_ptr<CollectiblesAlbumModel> m_album;
};

// All albums that the player has had, a few on each page.
class AlbumsArchivePopup final : public PopupBase {
    COMPONENT(AlbumsArchivePopup)

public:
    static constexpr bool hasLargeAssets = true;

    void OnNextPage() { ShowPage(m_currentPage + 1); }
    void OnPreviousPage() { ShowPage(m_currentPage - 1); }

protected:
    void OnFirstFrame() override;

private:
    using Albums = std::vector<std::shared_ptr<CollectiblesAlbumModel>>;

    void SetData(const std::optional<Albums>& albums);
    Routine Fail();
    void ShowPage(int page);

    Ref<SceneObject> m_noAlbumMessage;
    Ref<SceneObject> m_waiting;
    Ref<ui::Button> m_btnLeft;
    Ref<ui::Button> m_btnRight;
    Ref<ui::PageDots> m_pageIndications;
    Albums m_albums;
    // Counted from 0.
    int m_currentPage = 0;
};

}

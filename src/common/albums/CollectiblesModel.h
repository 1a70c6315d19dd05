#pragma once

#include "common/albums/CollectiblesAlbumModel.h"
#include "common/albums/CollectiblesConfigModelDefilterEdition.h"
#include "common/albums/CollectiblesOpenPackModel.h"

namespace common {

// The player's albums, and the rules by which the server's replies change them.
class CollectiblesModel {
public:
    using AlbumPointer = std::shared_ptr<CollectiblesAlbumModel>;

    AlbumPointer GetCurrentAlbum() const; // the one with the highest id, or null

    // Apply a reply to the album that it is about.
    static void OnPackOpened(CollectiblesAlbumModel& album, const CollectiblesOpenPackModel& opened);
    static void OnGiftOpened(CollectiblesAlbumModel& album, const GiftModel& gift);

    std::vector<AlbumPointer> albums;
    std::vector<AlbumPointer> reactivationAlbums; // earlier ones that can be opened again
    // The first that fits a table counts.
    std::vector<CollectiblesConfigModelDefilterEdition> lobbyConfigFilter;
};

}

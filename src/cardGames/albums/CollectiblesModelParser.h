/*
 * Offers the parsers as static functions that keep nothing between calls. The album lists return
 * shared albums, and ParseCollectiblesAlbumData completes one of these in place. The other
 * functions return values of their own, which the caller has to apply to its models.
 */
#pragma once

#include "common/albums/CollectiblesAlbumModel.h"
#include "common/albums/CollectiblesConfigModel.h"
#include "common/albums/CollectiblesConfigModelDefilterEdition.h"
#include "common/albums/CollectiblesOpenPackModel.h"

#include "engine/data/Json.h"

namespace cardGames {

// Reads the replies of the albums' service.
class CollectiblesModelParser {

public:
    using Album = CollectiblesAlbumModel;
    using Albums = std::vector<std::shared_ptr<Album>>;
    using Configurations = std::vector<CollectiblesConfigModelDefilterEdition>;

    static Albums ParseReactivationAlbums(const Json& reply);
    static Albums ParseCollectiblesActiveAlbums(const Json& reply);
    // The archive is read from the same key and in the same form as the active albums.
    static Albums ParseCollectiblesAlbumsArchiveData(const Json& reply)
    {
        return ParseCollectiblesActiveAlbums(reply);
    }
    // The album has to exist already, with its id, since this fills in the rest.
    static void ParseCollectiblesAlbumData(const Json& reply, Album& album);

    // Values that the reply does not repeat are taken from the request.
    static GiftModel ParseOpenGift(int32_t albumId, const Json& reply);
    static ClaimedPrize ParseClaimedPrize(const Json& reply, std::string_view goods);
    static CollectiblesOpenPackModel ParseOpenPack(int32_t albumId, int32_t packId, const Json& reply);

    static std::vector<BoosterUserData> ParseAlbumBoosterData(const Json& reply);
    static Configurations ParseCollectiblesLobbyFilterConfig(const Json& reply);
    static std::vector<CollectiblesConfigModel> ParseCollectiblesLobbyConfig(const Json& reply);
};

}

#pragma once

#include "common/collectibles/CollectiblesAlbumModel.h"
#include "common/collectibles/CollectiblesOpenPackModel.h"
#include "common/models/CollectiblesConfigModelDefliterEdition.h"

#include "engine/data/Json.h"

namespace cardGames::parsers {

// Reads the replies of the albums' service.
class CollectiblesModelParser {
    using Json = engine::data::Json;

public:
    using Album = common::collectibles::CollectiblesAlbumModel;
    using Albums = std::vector<std::shared_ptr<Album>>;
    using Configurations = std::vector<common::models::CollectiblesConfigModelDefliterEdition>;

    static Albums ParseReactivationAlbums(const Json& reply);
    static Albums ParseColleciblesActiveAlbums(const Json& reply); // and those of the archive
    static void ParseColleciblesAlbumData(const Json& reply, Album& album);

    // What the reply to an action does not repeat comes from its request.
    static common::collectibles::GiftModel ParseOpenGift(int32_t albumId, const Json& reply);
    static common::collectibles::CollectiblesOpenPackModel ParseOpenPack(int32_t albumId, int32_t packId,
                                                                         const Json& reply);

    static std::vector<common::collectibles::BoosterUserData> ParseAlbumBoosterData(const Json& reply);
    static Configurations ParseCollectiblesLobbyFilterConfig(const Json& reply);
};

}

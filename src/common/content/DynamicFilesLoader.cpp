/*
 * Fills three maps from id to image, each from its own JSON index on the content server. OnCreated
 * sets the fallback images and starts following the indexes; each index that arrives starts one
 * image request per valid entry. The getters can be called at any time and return a fallback until
 * the image is there.
 */
#include "common/content/DynamicFilesLoader.h"

#include "common/base/Log.h"
#include "common/content/RemoteAssetManager.h"

#include "engine/data/Format.h"
#include "engine/scene/Members.h"
#include "engine/ui/Theme.h"

namespace common {

REGISTER_COMPONENT(DynamicFilesLoader)

const SpritePointer& DynamicFilesLoader::Collection::Find(int id) const
{
    const auto found = sprites.find(id);
    return found == sprites.end() ? otherwise : found->second;
}

const SpritePointer& DynamicFilesLoader::GetAlbumArchiveSprite(int albumId, int clientAsset) const
{
    // Searches the map directly, because a missing cover leads to the footer of clientAsset and
    // not to an image of this collection.
    const auto cover = m_albumsArchive.sprites.find(albumId);
    return cover == m_albumsArchive.sprites.end() ? GetAlbumFooterSprite(clientAsset) : cover->second;
}

void DynamicFilesLoader::OnCreated()
{
    // The fallbacks are set before anything is requested. The archive needs none, since its getter
    // falls back to the footers.
    m_fakeGoods.otherwise = ui::Theme::Sprites().Find("thing/chest");
    m_albumFooters.otherwise = ui::Theme::Sprites().Find("thing/album");
    for (Collection* collection : {&m_fakeGoods, &m_albumFooters, &m_albumsArchive})
        Load(*collection);
}

void DynamicFilesLoader::Load(Collection& collection)
{
    const auto assets = RemoteAssetManager::Instance();
    if (!assets)
        return;
    // The flag is ignored: a saved copy of the index is as good as the server's. This can
    // therefore run twice for one collection, and the later images replace the earlier ones. The
    // reference stays valid because the collections are members of the owner.
    const auto loaded = [this, &collection](bool, const Json& list) { OnListLoaded(collection, list); };
    assets->FollowJSON(collection.folder + collection.file,
                       RemoteAssetManager::CacheRefreshInterval::EveryHour, this, loaded);
}

void DynamicFilesLoader::OnListLoaded(Collection& collection, const Json& list)
{
    const auto assets = RemoteAssetManager::Instance();
    for (const auto& [id, file] : list.Members()) {
        // An entry such as "12": "a.png" puts the image into the map under 12. A bad entry is
        // skipped, and the others still load.
        const auto number = engine::data::ParseNumber<int>(id);
        if (!number || !file.IsText()) {
            LogError(Format("An entry of {0} is no number with a file: {1}", collection.file, id));
            continue;
        }
        // A failed image leaves the map as it is, so an image from an earlier index stays in use.
        const auto arrived = [&collection, id = *number](const SpritePointer& sprite, bool) {
            if (sprite)
                collection.sprites[id] = sprite;
            else
                LogError(Format("Failed to load sprite for {0} with ID {1}", collection.content, id));
        };
        assets->GetImage(assets->CdnBase(), collection.folder + file.Text(), this, arrived, {},
                         RemoteAssetManager::Kind::Extra);
    }
}

}

#pragma once

#include "engine/data/Json.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"

#include <map>
#include <string>

namespace common {

// Downloads small images that can be added after a release, by id: the icons of display-only goods, and album
// footers. A shipped image is used until they have arrived, and for an unknown id.
class DynamicFilesLoader final
    : public Component,
      public SingleInstance<DynamicFilesLoader, engine::InstancePolicy::FirstStays> {
    COMPONENT(DynamicFilesLoader)

public:
    const SpritePointer& GetFakeGoodSprite(int fakeGoodId) const { return m_fakeGoods.Find(fakeGoodId); }
    const SpritePointer& GetAlbumFooterSprite(int clientAsset) const
    {
        return m_albumFooters.Find(clientAsset);
    }
    // Covers are listed by album, and footers by their art, which several albums may share. An album without
    // a cover has the image of its footer.
    const SpritePointer& GetAlbumArchiveSprite(int albumId, int clientAsset) const;

protected:
    void OnCreated() override;

private:
    struct Collection {
        std::string folder;
        std::string file; // the index that lists the images
        std::string content;
        SpritePointer otherwise{};
        std::map<int, SpritePointer> sprites{};

        const SpritePointer& Find(int id) const;
    };

    void Load(Collection& collection);
    void OnListLoaded(Collection& collection, const Json& list);

    Collection m_fakeGoods{"FakeGoods/", "fake_goods_files.json", "fake good"};
    Collection m_albumFooters{"AlbumFooter/", "album_footer_files.json", "album footer"};
    Collection m_albumsArchive{"AlbumsArchive/", "albums_archive_files.json", "album archive footer"};
};

}

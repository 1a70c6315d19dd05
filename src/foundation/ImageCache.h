#pragma once

#include "engine/render/Sprite.h"
#include "engine/scene/Task.h"

#include <functional>
#include <string>
#include <string_view>

namespace engine::net {
struct HttpRequest;
}

namespace foundation {

// Keeps downloaded images as files in one folder of the data folder. An image is named by its path on the
// content server. That path can come from a server's reply, so images whose file would lie elsewhere are
// never kept.
class ImageCache {
public:
    // An image that is no wider says that there is none, and is not kept.
    static constexpr float widestMark = 5;

    explicit ImageCache(std::string folder) : m_folder(std::move(folder)) {} // with a slash at the end

    // Returns the path of an image's file, or an empty text for an image that is never kept.
    std::string PathOf(std::string_view image) const;
    bool Has(std::string_view image) const;
    // Another thread writes the files. `failed` gets the reason if it can't.
    void Write(std::string_view image, std::string bytes,
               std::function<void(const std::string& reason)> failed) const;
    // Deletes the files of one folder of the cache that are older than some days. Each is reported first.
    void DeleteOldFiles(std::string_view folder, double daysToKeep,
                        const std::function<void(const std::string& path)>& report) const;

private:
    std::string m_folder;
};

// For an image that is shown as soon as it arrives. Otherwise the caller changes the request's kind.
engine::net::HttpRequest ImageRequest(std::string address);
// Decodes a PNG or JPEG file beside the main thread. Throws an Error for a damaged one.
engine::Task<SpritePointer> DecodeImage(const engine::Owner& owner, std::string name, std::string file);
// Reads an image from the cache and decodes it beside the main thread. A damaged file throws an Error and is
// deleted, so that the image is downloaded again.
engine::Task<SpritePointer> ReadCachedImage(const engine::Owner& owner, ImageCache cache, std::string image);

}

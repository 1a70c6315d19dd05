/*
 * Maps image names to files below the cache's folder, writes and expires those files, and decodes
 * them in the background. Has, Write and ReadCachedImage all get their file from PathOf, whose
 * empty result stands for an image that is not kept. ReadCachedImage joins both halves: it reads
 * the bytes, hands them to DecodeImage and removes the file if that fails.
 */
#include "foundation/ImageCache.h"

#include "engine/core/ErrorBoundary.h"
#include "engine/data/Files.h"
#include "engine/data/LateWrites.h"
#include "engine/scene/InBackground.h"
#include "foundation/Download.h"

namespace foundation {

using namespace engine::data;
using engine::net::HttpRequest;

std::string ImageCache::PathOf(std::string_view image) const
{
    const std::string path = m_folder + std::string(image);
    // A full address with "://" has no place in the cache. The name is checked alone as well as
    // joined to the folder, and either check can reject it.
    const bool isRelative = image.find("://") == image.npos && IsInnerPath(image);
    return isRelative && IsInnerPath(path) ? path : "";
}

bool ImageCache::Has(std::string_view image) const
{
    const std::string path = PathOf(image);
    return !path.empty() && WrittenAt(path);
}

void ImageCache::Write(std::string_view image, std::string bytes,
                       std::function<void(const std::string&)> failed) const
{
    const std::string path = PathOf(image);
    if (path.empty())
        return;
    // The lambda owns the path and the bytes and does not capture the cache, because it may run
    // after this call has returned.
    WriteLater([path, bytes = std::move(bytes)] { WriteCacheFile(path, bytes); }, std::move(failed));
}

void ImageCache::DeleteOldFiles(std::string_view folder, double daysToKeep,
                                const std::function<void(const std::string& path)>& report) const
{
    const auto now = DateTime::UtcNow();
    for (const auto& file : ListFiles(m_folder + std::string(folder))) {
        if ((now - file.written).TotalDays() <= daysToKeep)
            continue;
        report(file.path);
        DeleteFile(file.path);
    }
}

HttpRequest ImageRequest(std::string address)
{
    constexpr int timeout = 30;
    return {.kind = HttpRequest::Kind::Picture,
            .url = std::move(address),
            .timeout = timeout,
            .followRedirects = true};
}

engine::Task<SpritePointer> DecodeImage(const engine::Owner& owner, std::string name, std::string file)
{
    // The other thread makes the whole sprite, because the main thread would have to copy its pixels.
    const auto decode = [name = std::move(name), file = std::move(file)] {
        return std::make_shared<engine::render::Sprite>(name, engine::render::ReadImage(file));
    };
    const auto decoding = engine::InBackground(owner, decode);
    co_return co_await decoding;
}

// The cache and the name are taken by value so that they live in the coroutine while it is
// suspended. The owner is only a reference and has to outlive it.
engine::Task<SpritePointer> ReadCachedImage(const engine::Owner& owner, ImageCache cache, std::string image)
{
    const std::string path = cache.PathOf(image);
    try {
        // A missing file goes to the decoder as empty text, so it needs no branch of its own.
        const auto decoding = DecodeImage(owner, image, ReadFile(path).value_or(""));
        co_return co_await decoding;
    } catch (const Error&) {
        engine::Guarded(nullptr, "clean-up", [&] { DeleteFile(path); });
        throw;
    }
}

}

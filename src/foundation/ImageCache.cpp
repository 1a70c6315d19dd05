#include "foundation/ImageCache.h"

#include "engine/core/ErrorBoundary.h"
#include "engine/data/Files.h"
#include "engine/data/LateWrites.h"
#include "engine/data/Text.h"
#include "engine/net/Address.h"
#include "engine/scene/InBackground.h"
#include "engine/scene/PerRun.h"
#include "foundation/Download.h"

#include <set>

namespace foundation {

using namespace engine::data;
using engine::net::HttpRequest;
using engine::net::HttpResponse;

namespace {

constexpr double daysToTrust = 6;

std::string OriginFile(const std::string& path)
{
    return path + ".origin";
}

// Leaves out what can differ for the same image.
std::string Plain(std::string_view address)
{
    return engine::net::WithoutPort(address.substr(0, address.find('?')));
}

std::string TextOf(const ImageCache::Origin& origin)
{
    return Plain(origin.address) + "\n" + origin.version;
}

}

std::string ImageCache::PathOf(std::string_view image) const
{
    const std::string path = m_folder + std::string(image);
    const bool isRelative = image.find("://") == image.npos && IsInnerPath(image);
    return isRelative && IsInnerPath(path) ? path : "";
}

bool ImageCache::Has(std::string_view image) const
{
    const std::string path = PathOf(image);
    return !path.empty() && WrittenAt(path);
}

void ImageCache::Write(std::string_view image, std::string bytes, const Origin& origin,
                       std::function<void(const std::string&)> failed) const
{
    const std::string path = PathOf(image);
    if (path.empty())
        return;
    WriteLater(
        [path, bytes = std::move(bytes), text = TextOf(origin)] {
            if (WriteCacheFile(path, bytes))
                WriteFile(OriginFile(path), text);
        },
        std::move(failed));
}

void ImageCache::Confirm(std::string_view image, const Origin& origin) const
{
    WriteLater([file = OriginFile(PathOf(image)), text = TextOf(origin)] { WriteFile(file, text); });
}

void ImageCache::Delete(std::string_view image) const
{
    const std::string path = PathOf(image);
    WriteLater([path] {
        DeleteFile(path);
        DeleteFile(OriginFile(path));
    });
}

ImageCache::Origin ImageCache::OriginOf(std::string_view image) const
{
    const std::string file = OriginFile(PathOf(image));
    const auto confirmed = WrittenAt(file);
    const auto lines = Split(ReadFile(file).value_or(""), "\n");
    if (!confirmed || lines.size() != 2)
        return {};
    return {lines[0], lines[1], (DateTime::UtcNow() - *confirmed).TotalDays() <= daysToTrust};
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

engine::Task<SpritePointer> ReadCachedImage(const engine::Owner& owner, ImageCache cache, std::string image)
{
    const std::string path = cache.PathOf(image);
    try {
        const auto decoding = DecodeImage(owner, image, ReadFile(path).value_or(""));
        co_return co_await decoding;
    } catch (const Error&) {
        engine::Guarded(nullptr, "clean-up", [&] { DeleteFile(path); });
        throw;
    }
}

engine::Task<> RefreshImage(const engine::Owner& owner, ImageCache cache, std::string image,
                            std::string address)
{
    static engine::PerRun<std::set<std::string>> asked;
    const ImageCache::Origin origin = cache.OriginOf(image);
    const bool isPresent = origin.address == Plain(address) && origin.isConfirmedLately;
    if (isPresent || !asked->insert(address).second)
        co_return;
    HttpRequest request = ImageRequest(address);
    request.kind = HttpRequest::Kind::Extra;
    if (!origin.version.empty())
        request.headers = {
            {origin.version.ends_with('"') ? "If-None-Match" : "If-Modified-Since", origin.version}};
    const auto download = Download(owner, std::move(request));
    const HttpResponse response = co_await download;

    constexpr int notModified = 304;
    if (response.status == notModified)
        co_return cache.Confirm(image, {address, origin.version});
    if (!HasSucceeded(response))
        co_return;
    try {
        const auto decoding = DecodeImage(owner, image, response.body);
        const SpritePointer sprite = co_await decoding;
        if (sprite->Size().x > ImageCache::widestMark)
            cache.Write(image, response.body, {address, std::string(response.Version())},
                        engine::console::Warn);
        else
            cache.Delete(image);
    } catch (const Error& error) {
        engine::console::Warn("The new image " + address + " is damaged: " + error.what());
    }
}

}

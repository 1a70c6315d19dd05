/*
 * Loads JSON files, images and bundles over the network as coroutines, and builds feature skins
 * from bundles. Each load makes its address once, then tries up to fetchAttemptCap times, logging
 * each failure and finally returning a result that tells of it. Data that arrives but can't be
 * parsed or decoded counts as a failed attempt like any other. Images also pass through a disk
 * cache, which is asked before the network and filled after a download.
 */
#include "features/framework/content/TollgroveRemoteAssetManager.h"

#include "engine/core/Clock.h"
#include "features/framework/util/TollgroveLogger.h"
#include "foundation/Download.h"

namespace features::framework {

using engine::content::BundleAnswer;
using engine::content::BundleLoader;
using engine::content::BundleVersion;
using engine::net::HttpResponse;

namespace {

constexpr int entriesPerFrame = 4; // of a skin, so that its sounds don't hold up the screen
constexpr int timeout = 30;
constexpr double progressInterval = 0.2;
constexpr float widestMark = 4;

void LogError(const LogText& message, const FetchOptions& options)
{
    // With suppressErrors a failure is still logged, only at a lower level.
    TollgroveLogger::Log(message, options.suppressErrors ? LoggingLevel::Warn : LoggingLevel::Error);
}

void FreeSomeSpace(const foundation::ImageCache& images)
{
    const auto report = [](const std::string& path) {
        TollgroveLogger::Debug("Deleting local file: " + path);
    };
    // This runs while a failed write is being handled, so a failure to clean up is logged and goes
    // no further.
    try {
        images.DeleteOldFiles("dataFiles", 0, report);
    } catch (const Error& error) {
        TollgroveLogger::ErrorFormat("cannot clean old data files: {0}", error.what());
    }
}

// An asset goes by the last part of its path. Of two with one name, the first stays.
template <class Asset>
void Add(FeatureSkin::Assets<Asset>& assets, const std::string& path, const std::shared_ptr<Asset>& asset,
         std::string_view type, const FetchOptions& options)
{
    if (!asset)
        return;
    // The path "a/b/hero" gives the name "hero". Without a slash, rfind returns npos, and adding 1
    // wraps it to 0, so the whole path is the name.
    const auto [known, isNew] = assets.emplace(path.substr(path.rfind('/') + 1), asset);
    // Meeting the very same asset again is no clash; only a different one under a taken name is
    // logged.
    if (!isNew && known->second != asset)
        LogError(Format("The skin has two things called {0} of the type {1}", known->first, type), options);
}

}

std::string TollgroveRemoteAssetManager::BuildRequestUrl(const std::string& path,
                                                         const FetchOptions& options) const
{
    std::string url = options.customHost.empty() ? defaultHost : options.customHost;
    if (url.empty()) {
        LogError("No host to load " + path + " from.", options);
        return {};
    }
    // Exactly one slash is to stand between host and path: "host//" with "a.png" and "host" with
    // "/a.png" both give "host/a.png".
    while (url.ends_with('/'))
        url.pop_back();
    url += (path.starts_with('/') ? "" : "/") + path;
    // The changing number makes the address differ from earlier ones, so that a cache on the way
    // finds no stored answer for it.
    return options.antiCache ? url + "?c=" + std::to_string(Clock::Ticks()) : url;
}

Task<Response> TollgroveRemoteAssetManager::FetchJSON(std::string path, FetchOptions options)
{
    const std::string url = BuildRequestUrl(path, options);
    // An empty address means that there is no host. The loop is then skipped, as repeating could
    // not help.
    for (int attempt = 1; attempt <= fetchAttemptCap && !url.empty(); ++attempt) {
        TollgroveLogger::Debug("Requesting JSON file from: " + url);
        const auto download = Download(
            *this,
            {.url = url, .timeout = timeout, .followRedirects = true, .sizeLimit = foundation::longestJson},
            options.onProgress);
        const HttpResponse response = co_await download;
        std::string error = ErrorOf(response);
        if (HasSucceeded(response)) {
            try {
                co_return Response{RequestEnd::Succeeded, Json::Parse(response.body)};
            } catch (const Error& damage) {
                // The download itself went well, so the parser's message takes the place of the
                // HTTP error in the log below.
                error = damage.what();
            }
        }
        LogError(Format("Attempt {0} - Cannot load remote config '{1}': {2}", attempt, path, error), options);
    }
    co_return Response();
}

Task<SpritePointer> TollgroveRemoteAssetManager::FetchSprite(std::string path, FetchOptions options)
{
    // A cached file that can't be read is no failure of the load: the warning is logged and the
    // image is downloaded instead.
    if (!options.antiCache && m_images.Has(path)) {
        try {
            const auto reading = foundation::ReadCachedImage(*this, m_images, path);
            co_return co_await reading;
        } catch (const Error& error) {
            TollgroveLogger::Warn(error.what());
        }
    }
    const std::string url = BuildRequestUrl(path, options);
    for (int attempt = 1; attempt <= fetchAttemptCap && !url.empty(); ++attempt) {
        TollgroveLogger::DebugFormat("Requesting image load: {0}. Try num: {1}", url, attempt);
        const auto download = Download(*this, foundation::ImageRequest(url), options.onProgress);
        const HttpResponse response = co_await download;
        std::string error = ErrorOf(response);
        if (HasSucceeded(response)) {
            try {
                const auto decoding = foundation::DecodeImage(*this, path, response.body);
                const SpritePointer sprite = co_await decoding;
                // The cache has its own limit for the width it accepts. What is stored are the
                // downloaded bytes, not the decoded picture.
                if (sprite->Size().x > foundation::ImageCache::widestMark)
                    Keep(path, response.body);
                // An image 4 wide gives null and one 5 wide gives the sprite. Either way the load
                // ends here without another attempt, because the server did answer.
                co_return sprite->Size().x > widestMark ? sprite : nullptr;
            } catch (const Error& damage) {
                error = damage.what();
            }
        }
        LogError(Format("Attempt {0} - Error loading remote image {1}: {2}", attempt, url, error), options);
    }
    co_return nullptr;
}

void TollgroveRemoteAssetManager::Keep(const std::string& path, const std::string& bytes)
{
    // The callback holds its own copies of the path and the cache, so it doesn't depend on this
    // loader when it runs. After a failed write it deletes old files to make room for later
    // images.
    m_images.Write(path, bytes, [path, images = m_images](const std::string& reason) {
        TollgroveLogger::ErrorFormat("Cannot save image {0} to disk. Exception: {1}", path, reason);
        FreeSomeSpace(images);
    });
}

Task<TollgroveRemoteAssetManager::FetchResponse>
TollgroveRemoteAssetManager::LoadAssetBundle(std::string path, std::string version, FetchOptions options)
{
    const std::string url = BuildRequestUrl(path, options);
    // This message is what the caller gets if the loop below never runs for want of an address;
    // each attempt overwrites it.
    FetchResponse response{nullptr, "There is no host"};
    for (int attempt = 1; attempt <= fetchAttemptCap && !url.empty(); ++attempt) {
        const engine::Completion<BundleAnswer> answered;
        const auto load = BundleLoader::Instance()->Load(
            url, BundleVersion(version), [answered](const BundleAnswer& answer) { answered.Set(answer); });
        const auto isOver = [&answered] { return answered.IsSettled(); };
        // Progress is polled only if somebody wants it. Without onProgress the coroutine goes
        // straight on to wait for the answer.
        while (options.onProgress && !isOver()) {
            options.onProgress(load->Progress());
            co_await Until(isOver, progressInterval);
        }
        const BundleAnswer answer = co_await answered;
        response = {answer.bundle, answer.error};
        if (response.assetBundle)
            break;
        LogError(Format("Attempt {0} - Cannot use the bundle {1}: {2}", attempt, url, response.errorMessage),
                 options);
    }
    co_return response;
}

Task<FeatureSkinPointer> TollgroveRemoteAssetManager::LoadFeatureSkin(std::string bundlePath,
                                                                      FetchOptions options)
{
    const auto load = LoadAssetBundle(bundlePath, "1", options);
    const FetchResponse response = co_await load;
    if (!response.assetBundle)
        co_return nullptr;
    const auto skin = std::make_shared<FeatureSkin>();
    // The local response keeps the bundle alive for this reference across the waits for the next
    // frame below.
    const auto& bundle = *response.assetBundle;
    for (const auto& sprite : bundle.Sprites())
        Add(skin->sprites, sprite->Name(), sprite, "Sprite", options);
    int decoded = 0;
    for (const std::string& entry : bundle.EntryNames()) {
        // The wait comes before the entry is decoded: entries 1 to 3 share the first frame, 4 to 7
        // the next, 8 to 11 the one after.
        if (++decoded % entriesPerFrame == 0)
            co_await engine::NextFrame();
        // An entry's kind is not known beforehand, so it is asked for as each of the three, and
        // Add drops the null results.
        Add(skin->sounds, entry, bundle.Sound(entry), "SoundClip", options);
        Add(skin->gameObjects, entry, bundle.View(entry), "Template", options);
        Add(skin->animatorControllers, entry, bundle.Clip(entry), "Clip", options);
    }
    co_return skin;
}

}

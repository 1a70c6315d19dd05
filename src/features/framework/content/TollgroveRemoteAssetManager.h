#pragma once

#include "engine/bundles/BundleLoader.h"
#include "features/framework/content/FeatureSkin.h"
#include "foundation/ImageCache.h"
#include "foundation/RequestSignature.h"

#include <functional>
#include <string>

namespace features::framework {

struct FetchOptions {
    std::string customHost{};                // instead of defaultHost
    bool antiCache = false;                  // asks for a fresh copy, and ignores the images on disk
    bool suppressErrors = false;             // logs them as warnings
    std::function<void(float)> onProgress{}; // from 0 to 1
};

// Loads a feature's files, images and skins from the content server. Every load ends, whatever the server
// does, unless the loader is destroyed. Loads of one file that overlap cause one download, with the options
// of the first.
//
//     const FeatureSkinPointer skin = co_await loader.LoadFeatureSkin(plan.assetPaths.loungePath);
class TollgroveRemoteAssetManager : public Owner {
public:
    explicit TollgroveRemoteAssetManager(std::string defaultHost = {}) : defaultHost(std::move(defaultHost))
    {
    }

    std::string defaultHost;
    int fetchAttemptCap = 3;

    Task<Response> LoadJSON(const std::string& path, const FetchOptions& options = {})
    {
        return Join(m_files, path, options, &TollgroveRemoteAssetManager::FetchJSON);
    }
    // The result is null after a failure, and for an image of at most 4 pixels in width, which is the
    // server's way to say that there is none.
    Task<SpritePointer> LoadSprite(const std::string& path, const FetchOptions& options = {})
    {
        return Join(m_sprites, path, options, &TollgroveRemoteAssetManager::FetchSprite);
    }

    struct FetchResponse {
        engine::content::BundlePointer assetBundle; // null after a failure
        std::string errorMessage;
    };
    Task<FetchResponse> LoadAssetBundle(std::string path, std::string version = "1",
                                        FetchOptions options = {});
    // The result is null after a failure.
    Task<FeatureSkinPointer> LoadFeatureSkin(std::string bundlePath, FetchOptions options = {});

private:
    template <class Result>
    using Loads = std::map<std::string, Task<Result>>; // by host and path

    template <class Result>
    Task<Result> Join(Loads<Result>& loads, const std::string& path, const FetchOptions& options,
                      Task<Result> (TollgroveRemoteAssetManager::*fetch)(std::string, FetchOptions))
    {
        std::erase_if(loads, [](const auto& load) { return load.second.IsDone(); });
        const std::string key = options.customHost + " " + path;
        const auto running = loads.find(key);
        return running == loads.end() ? loads.emplace(key, (this->*fetch)(path, options)).first->second
                                      : running->second;
    }
    Task<Response> FetchJSON(std::string path, FetchOptions options);
    Task<SpritePointer> FetchSprite(std::string path, FetchOptions options);
    // Returns an empty text, and logs it, if there is no host.
    std::string BuildRequestUrl(const std::string& path, const FetchOptions& options) const;
    void Keep(const std::string& path, const std::string& bytes);

    foundation::ImageCache m_images{"v2/"};
    Loads<Response> m_files;
    Loads<SpritePointer> m_sprites;
};

}

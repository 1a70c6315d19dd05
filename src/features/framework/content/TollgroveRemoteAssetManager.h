#pragma once

#include "engine/content/BundleLoader.h"
#include "features/framework/content/FeatureSkin.h"
#include "foundation/ImageCache.h"
#include "foundation/RequestSignature.h"

#include <functional>
#include <string>

namespace features::framework {

struct FetchOptions {
    std::string customHost{};                // instead of DefaultHost
    bool antiCache = false;                  // asks for a fresh copy, and ignores the images on disk
    bool suppressErrors = false;             // logs them as warnings
    std::function<void(float)> onProgress{}; // from 0 to 1
};

// Loads a feature's files, images and skins from the content server. Every load ends, whatever the server
// does, unless the loader is destroyed. Loads of one bundle that overlap cause one download.
//
//     const FeatureSkinPointer skin = co_await loader.LoadFeatureSkin(plan.assetPaths.loungePath);
class TollgroveRemoteAssetManager : public Owner {
public:
    explicit TollgroveRemoteAssetManager(std::string defaultHost = {}) : DefaultHost(std::move(defaultHost))
    {
    }

    std::string DefaultHost;
    int FetchAttemptCap = 3;

    Task<Response> LoadJSON(std::string path, FetchOptions options = {});
    // The result is null after a failure, and for an image of at most 4 pixels in width, which is the
    // server's way to say that there is none.
    Task<SpritePointer> LoadSprite(std::string path, FetchOptions options = {});

    struct FetchResponse {
        engine::content::BundlePointer AssetBundle; // null after a failure
        std::string ErrorMessage;
    };
    Task<FetchResponse> LoadAssetBundle(std::string path, std::string version = "1",
                                        FetchOptions options = {});
    // The result is null after a failure.
    Task<FeatureSkinPointer> LoadFeatureSkin(std::string bundlePath, FetchOptions options = {});

private:
    // Returns an empty text, and logs it, if there is no host.
    std::string BuildRequestUrl(const std::string& path, const FetchOptions& options) const;
    SpritePointer Keep(const std::string& path, const std::string& bytes);

    foundation::ImageCache m_images{"v2/"};
};

}

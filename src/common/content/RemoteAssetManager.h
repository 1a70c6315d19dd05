#pragma once

#include "common/base/SingletonBehaviour.h"

#include "engine/bundles/BundleLoader.h"
#include "engine/core/Event.h"
#include "engine/data/Json.h"
#include "engine/net/HttpClient.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/scene/Task.h"
#include "foundation/ImageCache.h"

#include <functional>
#include <map>
#include <string>

namespace common {

// Downloads JSON files, images and bundles from the content server. Every callback runs, whatever the server
// does, unless its owner is gone.
class RemoteAssetManager final : public Component, public SingletonBehaviour<RemoteAssetManager> {
    COMPONENT(RemoteAssetManager)

public:
    using BundlePointer = engine::content::BundlePointer;
    using BundleVersion = engine::content::BundleVersion;
    using BundleLoad = engine::content::BundleLoad;
    using Progress = std::function<void(float)>; // 0 to 1, every 0.2 seconds

    const std::string& CdnBase() const { return m_cdnBase; }
    void SetCdnBase(std::string address) { m_cdnBase = std::move(address); }

    // --- JSON
    // How long a copy that a proxy has cached may be used.
    enum class CacheRefreshInterval { Always, EveryMinute, EveryHour, EveryDay, Never };
    using JsonLoaded = std::function<void(bool success, const Json& root)>;

    void LoadJSON(const std::string& path, CacheRefreshInterval interval, const Owner* owner,
                  JsonLoaded loadComplete);
    // For a list that the game needs all the time. The manager asks until the server delivers it. If that
    // takes longer than two seconds, `loaded` first gets false with the copy that has arrived last, or with
    // nothing, and later true with the list. If the server says twice that it has none, the copy counts as
    // the list. Without a content server, all lists are empty.
    void FollowJSON(const std::string& path, CacheRefreshInterval interval, const Owner* owner,
                    JsonLoaded loaded);

    // Raised from the fourth failed file of a run on. The failure is held back until the player runs the
    // action, which reports it to all waiting callers; most of them then try again.
    Event<bool, std::function<void()>> ShowErrorMessageFromLoader;

    // --- images
    // The sprite is null after a failure, and for an image of at most 5 pixels in width, which is the
    // server's way to say that there is none. `hasArrived` tells the two apart.
    using Kind = engine::net::HttpRequest::Kind; // says how urgent it is
    using GraphicsLoadedDelegate = std::function<void(const SpritePointer& sprite, bool hasArrived)>;

    // Even a cached image arrives in a later frame, because it is decoded beside the main thread. After
    // CancelGetImage the callback does not run.
    void GetImage(const std::string& cdnUrl, const std::string& imageUrl, const Owner* owner,
                  GraphicsLoadedDelegate imageCallback, Progress loadProgress = {},
                  Kind kind = Kind::Picture);
    // The same for one of several images, whose progress comes with its index.
    void GetMultiImage(const std::string& cdnUrl, const std::string& imageUrl, const Owner* owner,
                       GraphicsLoadedDelegate imageCallback, int assetIdx,
                       std::function<void(int assetIdx, float progress)> loadProgress);
    void CancelGetImage(const std::string& imageUrl);
    bool IsImageCached(const std::string& imageUrl) const;
    // The folder of the image cache. The settings may name another one, which abandons the old cache.
    static std::string GetVersionedPersistentDataPath();
    void CleanOldFiles(const std::string& folderUri, double daysToKeep);

    // The splash image, which the loader and the welcome overlay show.
    const SpritePointer& BgSprite() const { return m_bgSprite; }
    void SetBgSprite(SpritePointer sprite) { m_bgSprite = std::move(sprite); }

    // --- bundles
    using AssetLoaded = std::function<void(const BundlePointer& bundle, const std::string& error)>;

    // An absolute address in `path` overrides `baseUrl`. If the load is stopped, only `onAssetLoadStopped`
    // runs.
    std::shared_ptr<BundleLoad> LoadAssetBundle(const std::string& baseUrl, const std::string& path,
                                                const BundleVersion& version, const Owner* owner,
                                                AssetLoaded onAssetLoaded, Progress onProgress = {},
                                                std::function<void()> onAssetLoadStopped = {});

    // Delivers the first view of a marketing bundle. Each delivery adds a reference, which UnloadBundle
    // releases. An owner that asks twice during one download is called once.
    template <class Object, class Class>
    void LoadIMSAsset(const std::string& baseUrl, const std::string& path, const BundleVersion& version,
                      Object* owner,
                      void (Class::*completion)(const TemplatePointer& view, const std::string& error))
    {
        LoadedBundle& bundle = Register(path);
        bundle.WaitingForView.Remove(owner, completion);
        bundle.WaitingForView.Add(owner, completion);
        bundle.newUsers[owner] = owner->LifeToken();
        Bring(baseUrl, path, version);
    }
    // Delivers a bundle of avatar parts, or null. It stays loaded for the whole run.
    template <class Object, class Class>
    void LoadAvatarBundle(const std::string& baseUrl, const std::string& path, const BundleVersion& version,
                          Object* owner, void (Class::*completion)(const BundlePointer& bundle))
    {
        LoadedBundle& bundle = Register(path);
        bundle.isOfAvatars = true;
        bundle.WaitingForBundle.Remove(owner, completion);
        bundle.WaitingForBundle.Add(owner, completion);
        Bring(baseUrl, path, version);
    }
    TemplatePointer ExtractGOFromBundle(const BundlePointer& bundle) const; // its first view, or null

    // For callers that load a bundle themselves and look it up by its key later.
    void AddToLoaded(const BundlePointer& bundle, const std::string& key);
    BundlePointer GetLoadedBundle(const std::string& key) const;
    bool IsBundleLoaded(const std::string& bundleId) const; // or still loading

    // Views that were created from a bundle stay valid.
    void UnloadBundle(const std::string& path);
    void UnloadAllBundles(); // except those of avatars

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    struct LoadedBundle {
        BundlePointer bundle; // null while it is loading
        bool isOnItsWay = false;
        bool isOfAvatars = false;
        int users = 0;
        std::map<const Owner*, engine::Life> newUsers; // the owners that wait for its view
        Event<const TemplatePointer&, const std::string&> WaitingForView;
        Event<const BundlePointer&> WaitingForBundle;
    };

    struct JsonRequest {
        std::string path;
        CacheRefreshInterval interval;
        JsonLoaded loadComplete{};
        std::string copy{};      // of a list that is followed: the file with what has arrived last
        bool isRepeated = false; // after a failure, which has been reported
    };

    void ApplySettings();

    Task<> DownloadJson(JsonRequest request);
    void OnJsonAnswer(const JsonRequest& request, const engine::net::HttpResponse& response);
    void FailJson(const JsonRequest& request, const std::string& error);
    // These two end with their owner.
    static Task<> Follow(const Owner& owner, JsonRequest request);
    static Task<Json> AskUntilDelivered(const Owner& owner, JsonRequest request);
    void RetryJson();

    Task<SpritePointer> ReadFromDisk(std::string imageUrl); // null if it is not cached
    Task<> BringImage(std::string cdnUrl, std::string imageUrl, GraphicsLoadedDelegate imageCallback,
                      Progress loadProgress, Kind kind);
    void SaveImageToDisk(const std::string& imgUrl, const std::string& bytes);

    Task<> ReportProgress(std::shared_ptr<BundleLoad> load, Progress onProgress);
    LoadedBundle& Register(const std::string& path) { return m_loadedBundles[path]; }
    void Bring(const std::string& baseUrl, const std::string& path, const BundleVersion& version);
    void HandOut(const std::string& path, const std::string& error);

    std::string m_cdnBase;
    bool m_useCache = true;
    int m_retrying = 0;                                          // JSON files that have failed
    std::vector<JsonLoaded> m_parked;                            // until the player wants to try again
    std::map<std::string, engine::CancelSource> m_cancellations; // of the running loads, by image
    SpritePointer m_bgSprite;
    std::map<std::string, LoadedBundle> m_loadedBundles;
};

}

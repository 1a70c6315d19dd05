#pragma once

#include "common/base/SingletonBehaviour.h"

#include "engine/content/BundleLoader.h"
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "engine/data/Json.h"
#include "engine/net/HttpClient.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Component.h"

#include <functional>
#include <map>
#include <string>

namespace common {

// Brings what the game has on its content server: settings of features as JSON, pictures, and bundles of
// views and pictures. Whoever asks gets an answer, whatever the server does.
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
    // For how long a copy of the file is as good as a new one, wherever it comes from.
    enum class CahceRefreshInterval { Always, EveryMinute, EveryHour, EveryDay, Never };
    using JsonLoaded = std::function<void(bool success, const Json& root)>;

    void LoadJSON(const std::string& path, JsonLoaded loadComplete, CahceRefreshInterval interval);

    // From the fourth failure of a run on the player has to be asked. The action tells all who wait that
    // they have failed, and most of them then try again.
    Event<bool, std::function<void()>> ShowErrorMessageFromLoader;

    // --- pictures
    // The picture, or null; and whether anything has arrived. What is 5 pixels wide or less only marks that
    // there is no picture.
    using GraphicsLoadedDelegate = std::function<void(const SpritePointer& sprite, bool hasArrived)>;

    // A picture that is on disk comes inside the call. Whoever cancels hears nothing more.
    void GetImage(const std::string& cdnUrl, const std::string& imageUrl,
                  GraphicsLoadedDelegate image_callback, Progress load_progress = {});
    void CancelGetImage(const std::string& imageUrl);
    bool IsImageCached(const std::string& image_url) const;
    void CleanOldFiles(const std::string& folder_uri, double days_to_keep);

    // What the start of the game shows, and the first screen after it.
    const SpritePointer& BgSprite() const { return m_bgSprite; }
    void SetBgSprite(SpritePointer sprite) { m_bgSprite = std::move(sprite); }

    // --- bundles
    using AssetLoaded = std::function<void(const BundlePointer& bundle, const std::string& error)>;

    // A path that is a whole address stands for itself. Stop the load to end it; then only
    // `onAssetLoadStopped` is called.
    std::shared_ptr<BundleLoad> LoadAssetBundle(const std::string& base_url, const std::string& path,
                                                const BundleVersion& version, AssetLoaded onAssetLoaded,
                                                const Progress& onProgress = {},
                                                std::function<void()> onAssetLoadStopped = {});

    // The first view of a marketing bundle. Each answer makes one more user of it, who has to give it back
    // with UnloadBundle. One who asks again before the answer has come gets one answer.
    template <class Object, class Class>
    void LoadIMSAsset(const std::string& base_url, const std::string& path, const BundleVersion& version,
                      Object* owner,
                      void (Class::*completion)(const TemplatePointer& view, const std::string& error))
    {
        LoadedBundle& bundle = Register(path);
        bundle.waitingForView.Remove(owner, completion);
        bundle.waitingForView.Add(owner, completion);
        bundle.newUsers[owner] = owner->LifeToken();
        Bring(base_url, path, version);
    }
    // A bundle of parts for avatars, or null. It stays for the whole run.
    template <class Object, class Class>
    void LoadAvatarBundle(const std::string& base_url, const std::string& path, const BundleVersion& version,
                          Object* owner, void (Class::*completion)(const BundlePointer& bundle))
    {
        LoadedBundle& bundle = Register(path);
        bundle.isOfAvatars = true;
        bundle.waitingForBundle.Remove(owner, completion);
        bundle.waitingForBundle.Add(owner, completion);
        Bring(base_url, path, version);
    }
    TemplatePointer ExractGOFromBundle(const BundlePointer& bundle) const; // its first view, or null

    // For those who load a bundle themselves and find it again by its key.
    void AddToLoaded(const BundlePointer& bundle, const std::string& key);
    BundlePointer GetLoadedBundle(const std::string& key) const;
    bool IsBundleLoaded(const std::string& bundleId) const; // or on its way

    // What is shown of them stays.
    void UnloadBundle(const std::string& path);
    void UnloadAllBundles(); // but those of avatars

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    struct LoadedBundle {
        BundlePointer bundle; // null while it is on its way
        bool isOnItsWay = false;
        bool isOfAvatars = false;
        int users = 0;
        std::map<const Owner*, engine::Life> newUsers; // who wait for its view
        Event<const TemplatePointer&, const std::string&> waitingForView;
        Event<const BundlePointer&> waitingForBundle;
    };

    void ApplySettings();

    void OnJsonAnswer(const std::string& path, const JsonLoaded& loadComplete,
                      const engine::net::HttpResponse& response);
    void FailJson(const JsonLoaded& loadComplete, const std::string& error);
    void RetryJson();

    SpritePointer ReadCachedImage(const std::string& imageUrl);
    Task<> DownloadImage(std::string cdnUrl, std::string imageUrl, GraphicsLoadedDelegate image_callback,
                         Progress load_progress);
    void SaveImageToDisk(const std::string& imgUrl, const std::string& bytes);
    std::string CachePath(const std::string& imageUrl) const; // empty if it has none

    Task<> ReportProgress(std::shared_ptr<BundleLoad> load, Progress onProgress);
    LoadedBundle& Register(const std::string& path) { return m_loadedBundles[path]; }
    void Bring(const std::string& base_url, const std::string& path, const BundleVersion& version);
    void HandOut(const std::string& path, const std::string& error);

    std::string m_cdnBase;
    bool m_useCache = true;
    std::string m_cacheFolder = "v2/";          // the settings may name another one, which empties the cache
    int retrying = 0;                           // JSON files that have failed
    std::vector<JsonLoaded> m_parked;           // until the player wants to try again
    std::map<std::string, int> m_cancellations; // by picture: a load ends when the number has risen
    SpritePointer m_bgSprite;
    std::map<std::string, LoadedBundle> m_loadedBundles;
};

}

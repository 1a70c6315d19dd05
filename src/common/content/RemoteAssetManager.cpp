/*
 * Fetches JSON lists, images and asset bundles from the content server and hands them to callbacks
 * that are tied to their owners. Lists can be followed, which means a saved copy bridges a slow
 * server and the download is repeated until it succeeds. Images go through a disk cache and get a
 * few attempts. Bundles stay in memory under their path, with a count of users, and requests for
 * the same one share a single load. Most work runs in coroutines, so state such as cancellations
 * and bundle entries has to be looked at again after each wait.
 */
#include "common/content/RemoteAssetManager.h"

#include "common/base/Deployment.h"
#include "common/base/Log.h"
#include "common/services/BackgroundController.h"
#include "common/services/LocalDataController.h"
#include "common/services/LoggerController.h"

#include "engine/core/Clock.h"
#include "engine/core/Jobs.h"
#include "engine/data/Files.h"
#include "engine/data/Format.h"
#include "engine/data/LateWrites.h"
#include "engine/scene/Members.h"
#include "foundation/BackendRequest.h"
#include "foundation/Download.h"
#include "foundation/GrowingPause.h"

namespace common {

using namespace engine;
using data::Format;
using net::HttpResponse;

namespace {

constexpr int maxLoadTryNum = 3;
constexpr int daysToKeepCache = 6;
constexpr int requestTimeout = 30; // seconds
constexpr int shownFailures = 3;
constexpr int notFound = 404;
constexpr double patienceForList = 2; // seconds until the last copy is used
constexpr double progressInterval = 0.2;
constexpr const char* agedFolder = "dataFiles"; // of the cache

// Ties a callback to its owner. An empty callback stays empty.
template <class Callback>
Callback Optional(const Owner* owner, Callback callback)
{
    // An empty function must not be wrapped, because later tests such as the one for loadProgress
    // rely on it being empty.
    return callback ? Callback(WhileAlive(owner, std::move(callback))) : nullptr;
}

// Made anew for each use, so that a changed cache version in the settings takes effect with the
// next call.
ImageCache Cache()
{
    return ImageCache(RemoteAssetManager::GetVersionedPersistentDataPath());
}

// A missing file is treated like an empty text.
Json ReadCopy(const std::string& file)
{
    return Json::TryParse(data::ReadFile(file).value_or(""));
}

// A new number in the query makes servers and proxies deliver a fresh copy.
std::string QueryOf(RemoteAssetManager::CacheRefreshInterval interval)
{
    using enum RemoteAssetManager::CacheRefreshInterval;
    // In ticks, of which 10,000,000 make a second.
    constexpr int64_t minute = 600'000'000;
    if (interval == Never)
        return "";
    const int64_t length = interval == EveryMinute ? minute
                           : interval == EveryHour ? 60 * minute
                           : interval == EveryDay  ? 24 * 60 * minute
                                                   : 1;
    // The division gives the same number for the whole interval. An hour has 36,000,000,000 ticks,
    // so tick 90,000,000,000 gives "?c=2" until tick 108,000,000,000. The address thus changes at
    // fixed times, not an hour after the last request. With length 1 it changes with each tick.
    return "?c=" + std::to_string(Clock::Ticks() / length);
}

}

REGISTER_COMPONENT(RemoteAssetManager)

void RemoteAssetManager::OnCreated()
{
    m_cdnBase = Deployment::Current().contentUrl;
}

void RemoteAssetManager::OnFirstFrame()
{
    // Both controllers are optional. Without them the cache switch keeps its initial value, and no
    // session timeout unloads the bundles.
    if (const auto settings = LocalDataController::Instance())
        settings->AddRemoteSettingsLoadedListener(this, &RemoteAssetManager::ApplySettings);
    if (const auto background = BackgroundController::Instance())
        background->OnSessionTimeout.Add(this, &RemoteAssetManager::UnloadAllBundles);
}

void RemoteAssetManager::ApplySettings()
{
    const auto settings = LocalDataController::Instance();
    m_useCache = settings->GetSettingAsBool("UseCacheForRemoteAssets", true);
}

// --- JSON

void RemoteAssetManager::LoadJSON(const std::string& path, CacheRefreshInterval interval, const Owner* owner,
                                  JsonLoaded loadComplete)
{
    // The request names no copy and is not a repeated one, so a failure is passed on to the caller
    // and can count towards the error message.
    DownloadJson({path, interval, WhileAlive(owner, std::move(loadComplete))});
}

void RemoteAssetManager::FollowJSON(const std::string& path, CacheRefreshInterval interval,
                                    const Owner* owner, JsonLoaded loaded)
{
    // The owner is dereferenced, so it must not be null here. The copy's path follows the list's
    // path, which keeps the copies of different lists apart.
    Follow(*owner, {path, interval, std::move(loaded), "lists/" + path});
}

Task<> RemoteAssetManager::Follow(const Owner& owner, JsonRequest request)
{
    // Without a content server the answer is an empty list that counts as delivered.
    if (Instance()->m_cdnBase.empty()) {
        co_await NextFrame(); // The caller expects no answer inside its call.
        co_return request.loadComplete(true, {});
    }
    // The download goes on while this waits for it. If the server needs five seconds, the callback
    // gets the copy with false after two and the list with true after five. If it needs one, the
    // callback runs once.
    const auto delivery = AskUntilDelivered(owner, request);
    const auto isDelivered = [&delivery] { return delivery.IsDone(); };
    co_await Until(isDelivered, patienceForList);
    if (!isDelivered())
        request.loadComplete(false, ReadCopy(request.copy));
    const Json list = co_await delivery;
    request.loadComplete(true, list);
    // Comes after the callback, so a list that makes the callback throw is not kept as the copy.
    // The text is made now and captured by value, because the write happens later.
    data::WriteLater([copy = request.copy, text = list.Write()] { data::WriteFile(copy, text); });
}

// Replaces the callback in its own copy of the request, so that each answer comes back into this
// loop, and ends with the first success. From the second attempt on the request is marked as
// repeated: its failures no longer count towards the error message, and a 404 is accepted. A list
// that does not exist therefore costs two requests.
Task<Json> RemoteAssetManager::AskUntilDelivered(const Owner&, JsonRequest request)
{
    GrowingPause pause(0.25, 60);
    for (;; request.isRepeated = true) {
        const Completion<std::optional<Json>> answered;
        request.loadComplete = [answered](bool success, const Json& list) {
            answered.Set(success ? std::optional(list) : std::nullopt);
        };
        Instance()->DownloadJson(request);
        if (const std::optional<Json> list = co_await answered)
            co_return *list;
        co_await RealSeconds(pause.Next());
    }
}

// Redirects are followed, and the answer may not be longer than the limit for JSON.
Task<> RemoteAssetManager::DownloadJson(JsonRequest request)
{
    const auto download = Download(*this, {.url = m_cdnBase + request.path + QueryOf(request.interval),
                                           .timeout = requestTimeout,
                                           .followRedirects = true,
                                           .sizeLimit = foundation::longestJson});
    OnJsonAnswer(request, foundation::WithoutPage(co_await download));
}

void RemoteAssetManager::OnJsonAnswer(const JsonRequest& request, const HttpResponse& response)
{
    if (!HasSucceeded(response)) {
        LogError("Cannot load remote config '" + request.path + "': " + ErrorOf(response));
        if (response.status == notFound && request.isRepeated) // It has none, so the copy counts as the list.
            return request.loadComplete(true, ReadCopy(request.copy));
        // The login tells the player of a server that does not answer. The callers ask again, or have a copy.
        if (response.outcome != HttpResponse::Outcome::Answered)
            return request.loadComplete(false, {});
        // The server has answered with an error status. The text stays empty because the error is
        // already in the log.
        return FailJson(request, "");
    }
    try {
        request.loadComplete(true, Json::Parse(response.body));
    } catch (const std::exception& error) {
        FailJson(request, error.what());
    }
}

// Decides whether a failure goes to the caller at once or waits for the player. m_retrying counts
// failed first attempts over all lists together. After RetryJson has set it to 1, two more
// failures raise it to 3, and the next one is parked while the message is shown, provided that
// somebody listens to the event.
void RemoteAssetManager::FailJson(const JsonRequest& request, const std::string& error)
{
    const bool canAsk = !ShowErrorMessageFromLoader.IsEmpty();
    if (!request.isRepeated && m_retrying == shownFailures) {
        if (const auto logger = LoggerController::Instance())
            logger->SendLogDataToServer("LoginFailed",
                                        "login has failed" + (error.empty() ? "" : ": " + error));
        if (canAsk) {
            // A parked request has had no answer yet. Its callback runs when the player lets
            // RetryJson run, so a followed list pauses until then.
            m_parked.push_back(request.loadComplete);
            return ShowErrorMessageFromLoader.Raise(true, WhileAlive(this, [this] { RetryJson(); }));
        }
    }
    if (!request.isRepeated)
        ++m_retrying;
    if (!error.empty())
        LogError(request.path + ": " + error);
    request.loadComplete(false, {});
}

// Downloads nothing itself: it reports the parked requests as failed, and the loop in
// AskUntilDelivered then asks again.
void RemoteAssetManager::RetryJson()
{
    m_retrying = 1;
    // The list is emptied before the callbacks run, because one of them may start a request that
    // is parked in turn.
    for (const auto& loadComplete : std::exchange(m_parked, {}))
        Guarded(nullptr, "JSON completion", [&] { loadComplete(false, {}); });
}

// --- images

std::string RemoteAssetManager::GetVersionedPersistentDataPath()
{
    const auto settings = LocalDataController::Instance();
    // Both defaults have to be equal. Otherwise images saved without the controller would be
    // searched for in another folder once it exists.
    return (settings ? settings->GetSetting("files_cache_version", "v2") : "v2") + "/";
}

bool RemoteAssetManager::IsImageCached(const std::string& imageUrl) const
{
    // With the cache switched off, saved images are ignored, and SaveImageToDisk adds no new ones.
    return m_useCache && Cache().Has(imageUrl);
}

void RemoteAssetManager::GetImage(const std::string& cdnUrl, const std::string& imageUrl, const Owner* owner,
                                  GraphicsLoadedDelegate imageCallback, Progress loadProgress, Kind kind)
{
    BringImage(cdnUrl, imageUrl, WhileAlive(owner, std::move(imageCallback)),
               Optional(owner, std::move(loadProgress)), kind);
}

void RemoteAssetManager::GetMultiImage(const std::string& cdnUrl, const std::string& imageUrl,
                                       const Owner* owner, GraphicsLoadedDelegate imageCallback, int assetIdx,
                                       std::function<void(int, float)> loadProgress)
{
    // The index is bound as the first argument: with assetIdx 2, a progress of 0.5 arrives as
    // loadProgress(2, 0.5). The image callback does not get the index.
    GetImage(cdnUrl, imageUrl, owner, std::move(imageCallback),
             loadProgress ? Progress(std::bind_front(loadProgress, assetIdx)) : nullptr);
}

// Returns null for an image that is not cached and for one that cannot be read. BringImage then
// downloads it, and a good download is saved under the same name.
Task<SpritePointer> RemoteAssetManager::ReadFromDisk(std::string imageUrl)
{
    if (!IsImageCached(imageUrl))
        co_return nullptr;
    Log("Reading a cached image: " + Cache().PathOf(imageUrl));
    try {
        const auto reading = foundation::ReadCachedImage(*this, Cache(), imageUrl);
        co_return co_await reading;
    } catch (const Error& error) {
        LogWarning(error.what());
    }
    co_return nullptr;
}

void RemoteAssetManager::CancelGetImage(const std::string& imageUrl)
{
    Log("Canceling image load : " + imageUrl);
    // Stops all requests under way for this image, and their image callbacks do not run. The entry
    // is erased afterwards, so that the next request starts with a source that is not cancelled.
    m_cancellations[imageUrl].Cancel();
    m_cancellations.erase(imageUrl);
}

// Tries the disk first and then the server. The callback gets an image with true, null with true
// if the server has only a mark instead of a picture, or null with false after the last failed
// attempt.
Task<> RemoteAssetManager::BringImage(std::string cdnUrl, std::string imageUrl,
                                      GraphicsLoadedDelegate imageCallback, Progress loadProgress, Kind kind)
{
    // Taken before the first wait, so that a cancellation during the disk read is noticed too.
    const CancelSource cancellation = m_cancellations[imageUrl];
    const auto reading = ReadFromDisk(imageUrl);
    const SpritePointer cached = co_await reading;
    if (cancellation.IsCancelled())
        co_return;
    const std::string address = cdnUrl + imageUrl;
    if (cached) {
        imageCallback(cached, true);
        co_return;
    }
    // Runs once before the attempts, and not at all for an image that came from the cache.
    CleanOldFiles(agedFolder, daysToKeepCache);
    for (int tryNumber = 1; tryNumber <= maxLoadTryNum; ++tryNumber) {
        Log(Format("Requesting image load: {0}. Try num: {1}", address, tryNumber));
        // Built again for each attempt, because the download takes the request over.
        engine::net::HttpRequest request = foundation::ImageRequest(address);
        request.kind = kind;
        const auto download = Download(*this, std::move(request), loadProgress, cancellation);
        const HttpResponse response = co_await download;
        if (cancellation.IsCancelled())
            co_return;

        SpritePointer sprite;
        std::string error = ErrorOf(response);
        if (HasSucceeded(response)) {
            // An answer that cannot be decoded costs an attempt, just like a failed download.
            try {
                const auto decoding = foundation::DecodeImage(*this, imageUrl, response.body);
                sprite = co_await decoding;
            } catch (const Error& damage) {
                error = damage.what();
            }
        }
        if (!sprite) {
            LogError("Error loading remote image " + address + ": " + error);
            continue;
        }
        // An image no wider than widestMark is not a picture. It is not saved, so the next request
        // asks the server again.
        const bool isPicture = sprite->Size().x > ImageCache::widestMark;
        if (isPicture)
            SaveImageToDisk(imageUrl, response.body);
        if (loadProgress)
            loadProgress(1);
        imageCallback(isPicture ? sprite : nullptr, true);
        co_return;
    }
    imageCallback(nullptr, false);
}

void RemoteAssetManager::SaveImageToDisk(const std::string& imgUrl, const std::string& bytes)
{
    const std::string path = Cache().PathOf(imgUrl);
    // An empty path means that the cache has no place for this image.
    if (!m_useCache || path.empty())
        return;
    Log("Saving image to: " + path);
    // After a failed write the old data files are cleaned with a limit of zero days instead of
    // six. The image itself is not written again; the caller still gets it from memory.
    const auto failed = [this, path](const std::string& reason) {
        LogError(Format("Cannot save image {0} to disk. Exception: {1}", path, reason));
        CleanOldFiles(agedFolder, 0);
    };
    Cache().Write(imgUrl, bytes, WhileAlive(this, failed));
}

void RemoteAssetManager::CleanOldFiles(const std::string& folderUri, double daysToKeep)
{
    // Cleaning is a side task, so an error is logged and the download or save that called it goes
    // on.
    try {
        Cache().DeleteOldFiles(folderUri, daysToKeep,
                               [](const std::string& path) { Log("Deleting an old file: " + path); });
    } catch (const Error& error) {
        LogError(std::string("cannot clean old data files: ") + error.what());
    }
}

// --- bundles

std::shared_ptr<RemoteAssetManager::BundleLoad> RemoteAssetManager::LoadAssetBundle(
    const std::string& baseUrl, const std::string& path, const BundleVersion& version, const Owner* owner,
    AssetLoaded onAssetLoaded, Progress onProgress, std::function<void()> onAssetLoadStopped)
{
    onAssetLoaded = WhileAlive(owner, std::move(onAssetLoaded));
    onProgress = Optional(owner, std::move(onProgress));
    onAssetLoadStopped = Optional(owner, std::move(onAssetLoadStopped));
    // A path that is already a full https address is used as it is, and baseUrl is ignored.
    const std::string url = path.starts_with("https://") ? path : baseUrl + path;
    // Captures everything by value, because the answer can come after this method has returned. A
    // stopped load calls just onAssetLoadStopped; the other outcomes call onAssetLoaded, with
    // either a bundle or an error text.
    const auto answered = [=](const content::BundleAnswer& answer) {
        if (answer.stopped) {
            if (onAssetLoadStopped)
                onAssetLoadStopped();
        } else if (!answer.bundle) {
            LogError(Format("Cannot use the bundle {0}: {1}", url, answer.error));
            onAssetLoaded(nullptr, answer.error);
        } else if (answer.bundle->EntryNames().empty()) {
            LogError("The bundle is empty: " + url);
            onAssetLoaded(nullptr, "Bundle is empty");
        } else {
            onAssetLoaded(answer.bundle, "");
            Log(Format("Asset bundle {0} loaded successfully", path));
        }
    };
    const auto loader = content::BundleLoader::Instance();
    if (!loader) {
        // Posted, so that the callback does not run before this method has returned. The caller
        // gets null instead of a load to watch.
        Post([answered] { answered({.error = "There is no network"}); });
        return nullptr;
    }
    auto load = loader->Load(url, version, WhileAlive(this, answered));
    if (onProgress)
        ReportProgress(load, onProgress);
    return load;
}

// Polls five times a second and shares ownership of the load meanwhile. The end is not reported,
// so the last value can be below 1, and a load that is already done reports nothing.
Task<> RemoteAssetManager::ReportProgress(std::shared_ptr<BundleLoad> load, Progress onProgress)
{
    while (!load->IsDone()) {
        onProgress(load->Progress());
        co_await Seconds(progressInterval);
    }
}

// Serves the callbacks that wait in the path's entry: at once if the bundle is there, otherwise
// when the load ends.
void RemoteAssetManager::Bring(const std::string& baseUrl, const std::string& path,
                               const BundleVersion& version)
{
    LoadedBundle& known = m_loadedBundles[path];
    if (known.bundle)
        return HandOut(path, "");
    // A second request during the load just leaves its callbacks in the entry, and the same
    // HandOut serves them. The mark also keeps UnloadBundle and UnloadAllBundles from erasing the
    // entry before the answer.
    if (std::exchange(known.isOnItsWay, true))
        return;
    const auto loaded = [this, path](const BundlePointer& bundle, const std::string& error) {
        m_loadedBundles[path].bundle = bundle;
        m_loadedBundles[path].isOnItsWay = false;
        HandOut(path, error);
    };
    LoadAssetBundle(baseUrl, path, version, this, loaded);
}

// Calls all waiting callbacks. A bundle that failed or has no users is forgotten, so that the next request
// tries again.
void RemoteAssetManager::HandOut(const std::string& path, const std::string& error)
{
    LoadedBundle& loaded = m_loadedBundles[path];
    // The waiting lists are moved out first, because the entry may be erased below and a callback
    // may ask for the same path again.
    const auto forView = std::exchange(loaded.WaitingForView, {});
    const auto forBundle = std::exchange(loaded.WaitingForBundle, {});
    const auto newUsers = std::exchange(loaded.newUsers, {});
    const BundlePointer bundle = loaded.bundle;
    const auto view = ExtractGOFromBundle(bundle);
    std::string problem = error;
    if (view) {
        // Owners that are gone by now do not count: of three new users with one destroyed, two are
        // added. Without a view nobody is counted.
        loaded.users +=
            int(std::ranges::count_if(newUsers, [](const auto& user) { return user.second.IsAlive(); }));
    } else if (bundle && !newUsers.empty()) {
        problem = "The bundle has no view: " + m_cdnBase + path;
        LogError(problem);
    }
    // Those who wait for the bare bundle are not users, so for them alone the entry is not kept.
    // They still get the bundle through the local pointer. The reference to the entry must not be
    // used after this.
    if (!bundle || (!loaded.isOfAvatars && loaded.users == 0))
        m_loadedBundles.erase(path);
    forView.Raise(view, problem);
    forBundle.Raise(bundle);
}

TemplatePointer RemoteAssetManager::ExtractGOFromBundle(const BundlePointer& bundle) const
{
    const auto views = bundle ? bundle->Views() : std::vector<TemplatePointer>();
    return views.empty() ? nullptr : views.front();
}

// The bundle starts with one user, so a single UnloadBundle removes it again. A key whose bundle
// is still loading is refused as well.
void RemoteAssetManager::AddToLoaded(const BundlePointer& bundle, const std::string& key)
{
    if (IsBundleLoaded(key))
        return LogError("The bundle is loaded already: " + key);
    m_loadedBundles[key].bundle = bundle;
    m_loadedBundles[key].users = 1;
}

RemoteAssetManager::BundlePointer RemoteAssetManager::GetLoadedBundle(const std::string& key) const
{
    // For a bundle that is still on its way the entry exists, and the result is null without an
    // error in the log.
    const auto known = m_loadedBundles.find(key);
    if (known != m_loadedBundles.end())
        return known->second.bundle;
    LogError("Asset bundle {" + key + "} was requested but was never loaded");
    return nullptr;
}

bool RemoteAssetManager::IsBundleLoaded(const std::string& bundleId) const
{
    // Also true while the bundle is still loading, because Bring creates the entry at the start.
    return m_loadedBundles.contains(bundleId);
}

void RemoteAssetManager::UnloadBundle(const std::string& path)
{
    // Each call takes one user away: with two users, the first call keeps the bundle and the
    // second erases it. An unknown path is ignored.
    const auto known = m_loadedBundles.find(path);
    // The users of a bundle that is still loading are counted when it arrives.
    if (known != m_loadedBundles.end() && !known->second.isOnItsWay && --known->second.users <= 0)
        m_loadedBundles.erase(known);
}

void RemoteAssetManager::UnloadAllBundles()
{
    // The number of users does not matter here. Entries that are still loading stay, because their
    // waiting callbacks would be lost with them.
    std::erase_if(m_loadedBundles,
                  [](const auto& known) { return !known.second.isOfAvatars && !known.second.isOnItsWay; });
}

}

/*
 * Finds out where an album's art lies, loads it and queues the popup that shows it. The list of
 * bundles comes from the assets first and is then merged with a remote one. At most one request is
 * current, in m_request. Callbacks hold the request they belong to and compare it with the current
 * one, so a late answer to a replaced or cancelled request has no effect.
 */
#include "cardGames/albums/AlbumPopupLoader.h"

#include "cardGames/albums/AlbumSounds.h"
#include "cardGames/albums/CollectiblesPopup.h"
#include "cardGames/match/EndOfMatch.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "common/base/Log.h"
#include "common/content/RemoteAssetManager.h"
#include "common/popups/LoadingAssetPopup.h"
#include "common/services/LocalDataController.h"
#include "engine/content/Assets.h"
#include "engine/data/Format.h"
#include "engine/scene/Members.h"

namespace cardGames {

using engine::content::BundleLoad;
using engine::content::BundleLoader;
using engine::content::BundleVersion;

REGISTER_COMPONENT(AlbumPopupLoader)

struct AlbumPopupLoader::Request {
    // Called with the popup and the loaded art when the popup's turn in the queue comes.
    Fill fill;
    int albumId;
    AddMode mode;
    // Called when the art could not be loaded, but not after a cancellation.
    Callback<> failed;
    std::shared_ptr<BundleLoad> load{};
    // Empty until the progress popup has been created, and for good if none is shown.
    Ref<LoadingAssetPopup> progress{};
};

// --- the list of albums

void AlbumPopupLoader::OnFirstFrame()
{
    // The shipped list is read first, so that albums can be looked up before the remote list
    // arrives or if it never does.
    ReadLocalPopupBundleConfig();
    if (const auto settings = LocalDataController::Instance())
        settings->AddRemoteSettingsLoadedListener(this, &AlbumPopupLoader::ReadRemotePopupBundleConfig);
    // An album that is still loading when the player leaves the results must not open in the next match.
    EndOfMatch::Covering.Add(this, [this](bool covers) {
        if (!covers)
            Cancel();
    });
}

void AlbumPopupLoader::ReadLocalPopupBundleConfig()
{
    if (const auto text = engine::content::ReadAsset("data/popup_bundle_config.json"))
        m_popupBundlesData.AddShipped(Json::Parse(*text));
    else
        Log("The assets lack data/popup_bundle_config.json");
}

void AlbumPopupLoader::ReadRemotePopupBundleConfig()
{
    // Removing the listener means that later loads of the settings don't start to follow the list
    // again.
    LocalDataController::Instance()->RemoveRemoteSettingsLoadedListener(
        this, &AlbumPopupLoader::ReadRemotePopupBundleConfig);
    const auto assets = RemoteAssetManager::Instance();
    if (!assets)
        return;
    const auto loaded = [this](bool, const Json& list) { m_popupBundlesData.Merge(list); };
    assets->FollowJSON(Format("Popups/{0}/popups_bundles_list.json", cdnPopupVersion),
                       RemoteAssetManager::CacheRefreshInterval::EveryHour, this, loaded);
}

const BundleData* AlbumPopupLoader::GetBundleData(int albumId) const
{
    // Album 12 is listed as "album_12". Load treats a null result as an album missing from the
    // list.
    return m_popupBundlesData.Find("album_" + std::to_string(albumId));
}

// --- opening an album

void AlbumPopupLoader::ShowCollectiblesPopup(Fill fill, int albumId, AddMode mode, Callback<> failed)
{
    // A new request replaces the one still running, whose failed callback is not called.
    Cancel();
    m_request = std::make_shared<Request>(Request{std::move(fill), albumId, mode, std::move(failed)});
    Load();
}

void AlbumPopupLoader::Cancel()
{
    // The request is taken away before the load is stopped, so a callback that Stop might set off
    // no longer finds it current.
    const auto request = std::exchange(m_request, nullptr);
    if (!request)
        return;
    LogWarning("The download of the album was cancelled");
    if (request->load)
        request->load->Stop();
    EndWaiting();
}

void AlbumPopupLoader::EndWaiting()
{
    m_waiting = {};
    CardGamesPopupManager::Instance()->CloseLoading(false);
}

void AlbumPopupLoader::Load()
{
    const int id = m_request->albumId;
    const auto* known = GetBundleData(id);
    // An album missing from the list is still tried, with "-1" as its version and from the remote
    // folder.
    const BundleVersion version(known ? known->imageVersion : "-1");
    const bool isShipped = known && known->local;
    const auto assets = RemoteAssetManager::Instance();
    const std::string folder =
        isShipped ? "Album/" : assets->CdnBase() + Format("Popups/{0}/{1}/", cdnPopupVersion, id);
    // For album 12 the remote address ends in "/12/android_album12.bundle", followed by "?v=" and
    // the version. A shipped bundle is read from "Album/" without that suffix.
    const std::string name = Format("android_album{0}.bundle", id);

    // Art that is already on the device gets a plain waiting sign. A real download gets a popup
    // with progress and a way to cancel.
    if (isShipped || BundleLoader::IsCached(folder + name, version)) {
        m_waiting = Waiting::Begin(15);
    } else {
        // The version asked for is not in the cache, so older ones would merely take up space.
        BundleLoader::ForgetAllVersions(folder + name);
        ShowProgress();
    }
    const auto loaded = [this, request = m_request](const BundlePointer& art, const std::string&) {
        if (request == m_request)
            OnArtLoaded(art);
    };
    const auto progressed = [request = m_request](float part) {
        // Progress may be reported before the popup exists, or when there is none.
        if (request->progress)
            request->progress->UpdateProgress(part);
    };
    m_request->load = assets->LoadAssetBundle(folder, isShipped ? name : name + "?v=" + version.ToText(),
                                              version, this, loaded, progressed);
}

void AlbumPopupLoader::ShowProgress()
{
    // The check keeps the popup of an earlier request from cancelling the one that replaced it.
    const auto cancel = [this, request = m_request] {
        if (request == m_request)
            Cancel();
    };
    CardGamesPopupManager::Instance()->ShowLoadingAssetPopup(
        {this, cancel}, AddMode::ShowAndKeep, {},
        [request = m_request](LoadingAssetPopup& popup) { request->progress = &popup; });
}

void AlbumPopupLoader::OnArtLoaded(const BundlePointer& art)
{
    // Clearing m_request first marks the request as finished, so a cancel that comes while the
    // waiting ends finds nothing to stop.
    const auto request = std::exchange(m_request, nullptr);
    EndWaiting();
    const auto popups = CardGamesPopupManager::Instance();
    // Null art means that the load failed. The caller is told first, then the player.
    if (!art) {
        request->failed();
        return popups->ShowGenericPopup(AddMode::ShowAndKeep, "Something went wrong",
                                        "The album did not open. Please try again.", {}, "OK", {}, "", {}, "",
                                        {});
    }
    // The copies keep the request and the art alive, because the queue may open the popup long
    // after this method has returned.
    const auto fill = [=](const Ref<SceneObject>& popup) {
        AlbumSounds::playAlbumButtonClicked();
        request->fill(popup, art);
    };
    popups->AddPopupToQueue(common::ViewNameOf<CollectiblesPopup>(), request->mode, {}, true, fill);
}

}

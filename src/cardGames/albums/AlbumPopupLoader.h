#pragma once

#include "common/content/BundlesList.h"
#include "common/popups/PopupManager.h"

namespace engine::content {
class Bundle;
}

namespace cardGames {

// Downloads the images of an album's sets and cards. Without an instance, an album opens with only its
// bundle.
class AlbumArt : public Owner, public SingleInstance<AlbumArt> {
public:
    virtual void DownloadSpritesForSetsAndCards(int albumId, Callback<bool /* hasArt */> done) = 0;

protected:
    AlbumArt() { ClaimInstance(); }
};

// Opens albums. Each has a popup of its own, which is shipped with the game or comes from the content server.
class AlbumPopupLoader final : public Component, public SingleInstance<AlbumPopupLoader> {
    COMPONENT(AlbumPopupLoader)

public:
    using AddMode = PopupManager::AddMode;
    using Fill = PopupManager::Fill;

    static constexpr const char* CDN_POPUP_VERSION = "V4"; // the folder of popups on the content server

    // Shows a loading popup that the player can cancel, and a message if the download fails. A newer request
    // replaces an older one. `fill` gets the popup before it is shown.
    void ShowCollectiblesPopup(Fill fill, int albumId, AddMode mode);
    void Cancel();
    const BundleData* GetBundleData(int albumId) const; // or null

protected:
    void OnFirstFrame() override;

private:
    struct Request;

    void ReadLocalPopupBundleConfig();
    void ReadRemotePopupBundleConfig();
    void Load();
    void ShowProgress();
    static void EndWaiting();
    void OnBundleLoaded(const engine::content::Bundle* bundle);
    void OnArtLoaded(bool hasArt);

    BundlesList popupBundlesData;
    double m_patience = 0.25;           // seconds until the server's list is asked for again
    std::shared_ptr<Request> m_request; // until the album has loaded
};

}

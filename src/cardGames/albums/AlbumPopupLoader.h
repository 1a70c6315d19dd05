#pragma once

#include "common/content/BundlesList.h"
#include "common/popups/PopupManager.h"
#include "engine/bundles/Bundle.h"

namespace cardGames {

// Opens the popup of an album when the images of its sets and cards have been downloaded.
class AlbumPopupLoader final : public Component, public SingleInstance<AlbumPopupLoader> {
    COMPONENT(AlbumPopupLoader)

public:
    using AddMode = PopupManager::AddMode;
    using BundlePointer = engine::content::BundlePointer;
    using Fill = std::function<void(const Ref<SceneObject>& popup, const BundlePointer& art)>;

    static constexpr const char* cdnPopupVersion = "V4"; // the folder of popups on the content server

    // Shows a loading popup that the player can cancel, and a message if the download fails. A newer request
    // replaces an older one. `fill` gets the popup before it is shown. `failed` is called before the message.
    // The number is the album's client asset.
    void ShowCollectiblesPopup(Fill fill, int albumId, AddMode mode, Callback<> failed = {});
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
    void EndWaiting();
    void OnArtLoaded(const BundlePointer& art);

    BundlesList m_popupBundlesData;
    std::shared_ptr<Request> m_request; // until the album has loaded
    Waiting m_waiting;
};

}

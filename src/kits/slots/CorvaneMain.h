#pragma once

#include "engine/bundles/BundleLoader.h"

namespace kits {

// Opens a slot machine in the host's container, which a CorvaneTargetRebinder names. The machine's view ships
// with the game, and its art is downloaded. There is one machine at a time.
//
//     loader->Init(token, "https://slots.example/", "https://content.example/Slots/");
//     loader->StartGame(0, 1, 1);
class CorvaneMain final : public Component, public SingleInstance<CorvaneMain> {
    COMPONENT(CorvaneMain)

public:
    // The service's address ends in "/". The second one is the beginning of the downloads' addresses.
    void Init(const std::string& loginToken, const std::string& serverURL, const std::string& assetBundleURL);
    // Replaces a machine that is open or still loading.
    void StartGame(int gameID, int machineVersion, int machineID);
    void DeleteSlot();
    void DeleteAllGames(int gameID, int latestVersion, int machineID); // the downloads up to that version

    Event<float> OnLoadingProgress; // 0 to 1, in every frame of a download
    Event<bool> OnLoadingDone;      // whether the machine opens

private:
    std::string AddressOf(int gameID, int version, int machineID) const;
    Routine DownLoadMiniGame(std::string name, std::string address, int version);
    void LoadScene(const std::string& name);
    void GameClosed();

    std::vector<std::string> m_gameAssetNames; // by game id; each is a folder of views
    std::string m_assetBundlePath;
    std::shared_ptr<engine::content::BundleLoad> m_load;
    Routine m_loadingMiniGame;
    Ref<SceneObject> m_machine;
};

}

/*
 * Downloads the art of a slot machine and opens its view in the host's container. Init has to come
 * first, because it creates the ModularClass through which the token and the art reach the
 * machine. StartGame clears away the previous machine and starts a routine that waits for the
 * bundle, publishes it and only then builds the view. Closing by the player and DeleteSlot both
 * end in GameClosed.
 */
#include "kits/slots/CorvaneMain.h"

#include "common/base/Log.h"
#include "common/widgets/CorvaneTargetRebinder.h"
#include "kits/slots/ModularClass.h"
#include "kits/slots/SlotGameManager.h"
#include "kits/slots/SlotsAPIManager.h"

namespace kits {

using engine::content::BundleAnswer;
using engine::content::BundleLoader;
using engine::content::BundleVersion;

REGISTER_COMPONENT(CorvaneMain, m_gameAssetNames)

void CorvaneMain::Init(const std::string& loginToken, const std::string& serverURL,
                       const std::string& assetBundleURL)
{
    if (!ModularClass::Instance())
        SceneObject::Make("SlotLoader")->Add<ModularClass>();
    ModularClass::Instance()->accessToken = loginToken;
    APIDomains::MainWebDomain() = serverURL;
    m_assetBundlePath = assetBundleURL;
    // Removing the handler first leaves a single one when Init is called again.
    SlotGameManager::GameClosed.Remove(this, &CorvaneMain::GameClosed);
    SlotGameManager::GameClosed.Add(this, &CorvaneMain::GameClosed);
}

std::string CorvaneMain::AddressOf(int gameID, int version, int machineID) const
{
    constexpr int platform = 2;
    // The machine's id comes before the version: "art/", a game named "Fruit", version 3 and
    // machine 1 give "art/2_Fruit_1_3".
    return Format("{0}{1}_{2}_{3}_{4}", m_assetBundlePath, platform, m_gameAssetNames.at(size_t(gameID)),
                  machineID, version);
}

void CorvaneMain::StartGame(int gameID, int machineVersion, int machineID)
{
    DeleteSlot();
    m_loadingMiniGame = DownLoadMiniGame(m_gameAssetNames.at(size_t(gameID)),
                                         AddressOf(gameID, machineVersion, machineID), machineVersion);
}

Routine CorvaneMain::DownLoadMiniGame(std::string name, std::string address, int version)
{
    Log("Loading the slot machine " + address);
    // The answer is shared with the callback, so it stays valid there even if this routine is
    // stopped before the download ends.
    const auto answer = std::make_shared<std::optional<BundleAnswer>>();
    m_load = BundleLoader::Instance()->Load(address, BundleVersion(std::to_string(version)),
                                            [answer](BundleAnswer loaded) { *answer = std::move(loaded); });
    while (!*answer) {
        OnLoadingProgress.Raise(m_load->Progress());
        co_await NextFrame();
    }
    const BundleAnswer& loaded = **answer;
    // The art has to be in place before LoadScene, as the machine fetches its sprites while it is
    // being created.
    ModularClass::Instance()->selectedGame = loaded.bundle;
    if (!loaded.bundle)
        LogWarning("The slot machine has not arrived: " + loaded.error);
    OnLoadingDone.Raise(bool(loaded.bundle));
    if (loaded.bundle)
        LoadScene(name);
}

void CorvaneMain::LoadScene(const std::string& name)
{
    const auto& target = CorvaneTargetRebinder::slotTarget;
    target->SetActive(true);
    m_machine = Template::Make("slots/" + name + "/GamePrefab", target);
    m_machine->SetName(name + "Game");
}

void CorvaneMain::GameClosed()
{
    if (const auto& target = CorvaneTargetRebinder::slotTarget)
        target->SetActive(false);
    ModularClass::Instance()->selectedGame.reset();
}

void CorvaneMain::DeleteSlot()
{
    // The routine is stopped before the load, so it can't open a view after this call.
    m_loadingMiniGame.Stop();
    if (m_load)
        std::exchange(m_load, {})->Stop();
    engine::Destroy(m_machine);
    GameClosed();
}

void CorvaneMain::DeleteAllGames(int gameID, int latestVersion, int machineID)
{
    DeleteSlot();
    // Each version has an address of its own. A latest version of 3 means four addresses, 0 to 3.
    for (int version = 0; version <= latestVersion; ++version)
        BundleLoader::ForgetAllVersions(AddressOf(gameID, version, machineID));
}

}

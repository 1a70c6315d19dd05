/*
 * Downloads a bundle of lobby decorations and places its pieces in the current container.
 * LoadLayers stores the container first and then either starts the download or shows what is
 * there. Download and LoadLayers both end in ShowHolidayLaters, which does nothing until bundle
 * and container are present, so either may come first.
 */
#include "cardGames/lobby/HolidayLayersController.h"

#include "common/base/FindDeepChild.h"
#include "common/base/Log.h"
#include "common/content/RemoteAssetManager.h"
#include "common/services/StateController.h"
#include "engine/core/Console.h"
#include "engine/sound/AudioSource.h"

namespace cardGames {

REGISTER_COMPONENT(HolidayLayersController)

namespace {

using engine::content::BundleLoader;
using engine::content::BundlePointer;

constexpr std::array<std::string_view, 5> assetNames{
    "HolidayTopRight", "HolidayTopLeft", "HolidayBottomRight", "HolidayBottomLeft", "HolidayCenter"};
constexpr Vector2 bottomPositionOnFourByThree{0, 122};
const std::string bundleFile = "holidaylayers_android.bundle"; // That of the client's platform code.

// Sets the volumes of the sources directly below "Sounds": "BGSound" follows the music setting,
// the others follow the effects setting. They are read once, when the piece is placed.
void ChangeMusicOutputToCorrectMixer(const Ref<SceneObject>& piece)
{
    const auto sounds = FindDeepChild(piece, "Sounds");
    if (!sounds)
        return;
    const auto state = StateController::Instance();
    for (const auto& child : sounds->Children())
        if (const auto source = child->Get<engine::sound::AudioSource>())
            source->SetVolume(child->Name() == "BGSound" ? state->GetMusicSetting() : state->GetSFXSetting());
}

}

void HolidayLayersController::LoadLayers(int holidayLayerVersion, bool fourByThree,
                                         Ref<SceneObject> container)
{
    m_fourByThree = fourByThree;
    // Replaced on every call, so a download that ends after the lobby has been loaded again
    // decorates the newer container.
    m_container = std::move(container);
    // The flag is set even for noDecoration. If the first call brings -1 and the second 3, nothing
    // is downloaded, and ShowHolidayLaters returns for want of a bundle.
    if (std::exchange(m_holidayLoaded, true))
        ShowHolidayLaters();
    else if (holidayLayerVersion != noDecoration)
        Download(holidayLayerVersion);
}

void HolidayLayersController::Download(int holidayLayerVersion)
{
    const auto assets = RemoteAssetManager::Instance();
    const std::string folder = assets->CdnBase() + "HolidayLayers/";
    const engine::content::BundleVersion version(std::to_string(holidayLayerVersion));
    if (BundleLoader::IsCached(folder + bundleFile, version)) {
        Log(Format("The holiday layers of version {0} are in the cache", holidayLayerVersion));
    } else {
        Log(Format("The holiday layers of version {0} are not in the cache. Older ones are deleted",
                   holidayLayerVersion));
        BundleLoader::ForgetAllVersions(folder + bundleFile);
    }
    assets->LoadAssetBundle(folder, bundleFile + "?v=" + version.ToText(), version, this,
                            [this](const BundlePointer& bundle, const std::string& error) {
                                // The flag in LoadLayers stays set after a failure, so later calls
                                // don't start another download.
                                if (!bundle)
                                    return engine::console::Error(error);
                                m_holidayBundle = bundle;
                                ShowHolidayLaters();
                            });
}

void HolidayLayersController::ShowHolidayLaters()
{
    // The last check keeps a repeated call for the same container from placing the pieces twice.
    if (!m_holidayBundle || !m_container || m_container == m_decorated)
        return;
    m_decorated = m_container;
    for (const std::string_view name : assetNames) {
        const auto view = m_holidayBundle->View(name);
        // Made hidden, so that position and volumes are set before the piece becomes active. A
        // bundle may lack some of the pieces; those are skipped.
        const auto piece = view ? view->MakeHidden(m_container.Get()) : nullptr;
        if (!piece)
            continue;
        // Applies to the bottom left and bottom right pieces. The others keep the position from
        // their view.
        if (m_fourByThree && name.starts_with("HolidayBottom"))
            piece->SetAnchoredPosition(bottomPositionOnFourByThree);
        ChangeMusicOutputToCorrectMixer(piece);
        piece->SetActive(true);
    }
}

}

/*
 * Runs the first screen as two activities side by side. OnFrame steps through the states, at most
 * one per frame, and starts LoadGameScene once the logo has played; meanwhile Init may fetch a
 * splash configuration and then its image. They meet in m_isSplashReady: GoOn sets it when the
 * image is answered, when there is none to fetch or when the time limit ends, and LoadGameScene
 * waits for it before it loads the lobby.
 */
#include "common/startup/LoaderController.h"

#include "common/base/Log.h"
#include "common/content/RemoteAssetManager.h"
#include "common/popups/PopupManager.h"
#include "common/services/LocalDataController.h"
#include "common/startup/LoaderProgressBar.h"

#include "common/startup/Milestone.h"
#include "engine/data/Preferences.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Members.h"
#include "engine/scene/SceneLoader.h"
#include "engine/ui/Image.h"

namespace common {

using namespace engine;
using data::Json;
using data::Preferences;

namespace {

// The next screen continues the bar from here.
constexpr float ownPartOfBar = 0.5F;
constexpr double secondsBetweenTries = 1;
constexpr double longestWaitForSplash = 5; // seconds; a slower image is cached for the next start
constexpr float splashFadeIn = 0.4F;

}

// LoadJson and GoOn are registered here because CallLater refers to them by name.
REGISTER_COMPONENT(LoaderController, m_loader, m_lobbySceneName, m_bgImage, m_logoAnimationContainer,
                   m_loaderContainer, m_noConnection, m_logoAnimation, LoadJson, GoOn, OnSupportClick)

void LoaderController::OnFirstFrame()
{
    LocalDataController::Instance(); // from now on it fetches the settings
}

void LoaderController::OnFrame()
{
    switch (m_state) {
    case State::Disabled:
        Init();
        m_state = State::Init;
        break;
    case State::Init:
        m_logoAnimationContainer->SetActive(true);
        m_state = State::Logo;
        break;
    case State::Logo:
        if (m_logoAnimation->Time() < 1)
            break;
        // The routine does its own waiting for the splash, so the Loader state has nothing left to
        // do.
        LoadGameScene();
        m_state = State::Loader;
        break;
    case State::Loader:
        break;
    }
}

void LoaderController::Init()
{
    Reach(Milestone::LoaderStarted);
    Preferences& preferences = Preferences::Instance();
    const bool isFirstUse = preferences.Int("firstUseOnDevice", 0) == 0;
    preferences.Set("firstUseOnDevice", 1);
    const auto assets = RemoteAssetManager::Instance();
    // The first start on a device, or one without a content address, skips the splash and doesn't
    // hold up the lobby.
    if (isFirstUse || !assets || assets->CdnBase().empty())
        return GoOn();
    LoadJson();
    // The limit runs alongside the retries of LoadJson, so an unreachable server delays the start
    // by about five seconds and not for good.
    CallLater("GoOn", longestWaitForSplash);
}

void LoaderController::LoadJson()
{
    const auto loaded = [this](bool success, const Json& config) { OnJsonLoaded(success, config); };
    RemoteAssetManager::Instance()->LoadJSON(
        "Splash/splash_config.json", RemoteAssetManager::CacheRefreshInterval::EveryHour, this, loaded);
}

void LoaderController::OnJsonLoaded(bool success, const Json& config)
{
    // After GoOn, a late failure must not bring back the connection notice over the progress bar
    // or schedule another try.
    if (!success && m_isSplashReady)
        return; // The start goes on without the image.
    Reach(Milestone::SplashConfigAnswered);
    m_noConnection->SetActive(!success);
    m_loaderContainer->SetActive(success);

    if (!success)
        return CallLater("LoadJson", secondsBetweenTries);
    const std::string file = config["file"].Text();
    if (file.empty())
        return GoOn();
    const auto assets = RemoteAssetManager::Instance();
    const auto arrived = [this](const render::SpritePointer& sprite, bool) { OnSplashLoaded(sprite); };
    assets->GetImage(assets->CdnBase(), "Splash/" + file, this, arrived, {}, RemoteAssetManager::Kind::File);
}

void LoaderController::OnSplashLoaded(const render::SpritePointer& sprite)
{
    Reach(Milestone::SplashImageAnswered);
    // This comes before the null check, so that a failed image ends the wait too.
    GoOn();
    if (!sprite)
        return;
    m_bgImage->SetSprite(sprite);
    m_bgImage->Object()->SetActive(true);
    motion::Fade(m_bgImage, 1, splashFadeIn);
    RemoteAssetManager::Instance()->SetBgSprite(sprite);
}

Routine LoaderController::LoadGameScene()
{
    const auto isReady = [this] { return m_isSplashReady; };
    co_await Until(isReady);
    m_loader->UpdateImmediate(0);
    // A failed try may have left the notice visible and the loader hidden, so both are set again
    // here.
    m_noConnection->SetActive(false);
    m_logoAnimationContainer->SetActive(false);
    m_loaderContainer->SetActive(true);
    const auto load = SceneLoader::Load(m_lobbySceneName);
    while (!load->IsDone()) {
        // A progress of 0.6 is drawn as 0.3, since this screen fills only the first half of the
        // bar.
        m_loader->UpdateImmediate(load->Progress() * ownPartOfBar);
        co_await NextFrame();
    }
}

void LoaderController::OnSupportClick()
{
    PopupManager::Instance()->OpenSupportPage(1, "");
}

}

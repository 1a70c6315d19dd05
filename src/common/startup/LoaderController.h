#pragma once

#include "engine/core/Enum.h"
#include "engine/data/Json.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "foundation/Waiting.h"

#include <functional>
#include <string>

namespace engine::motion {
class Animator;
}
namespace engine::ui {
class Image;
}
namespace common {

class LoaderProgressBar;

// The first screen: the game's logo, possibly with a downloaded splash image, and then a progress bar while
// the main scene is loaded.
class LoaderController final : public Component {
    COMPONENT(LoaderController)

public:
    enum class State { Disabled, Init, Logo, Loader };

    void OnSupportClick();

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    void Init();
    void LoadJson();
    void OnJsonLoaded(bool success, const Json& config);
    void OnSplashLoaded(const SpritePointer& sprite);
    void GoOn() { m_isSplashReady = true; }
    Routine LoadGameScene();

    const Waiting m_start = Waiting::Unseen();
    State m_state = State::Disabled;
    Ref<LoaderProgressBar> m_loader;
    std::string m_lobbySceneName = "Lobby";
    Ref<ui::Image> m_bgImage;
    Ref<SceneObject> m_logoAnimationContainer;
    Ref<SceneObject> m_loaderContainer;
    Ref<SceneObject> m_noConnection; // shown instead while the content server can't be reached
    Ref<motion::Animator> m_logoAnimation;
    bool m_isSplashReady = false; // the splash image has arrived, or the wait for it has ended
};

}

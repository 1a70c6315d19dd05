#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Routine.h"
#include "engine/data/Json.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Component.h"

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

    void Button_SupportClicked();

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    void Init();
    void LoadJson();
    void OnJsonLoaded(bool success, const Json& config);
    void OnSplashLoaded(const SpritePointer& sprite);
    void GoOn() { ready = true; }
    Routine LoadGameScene();

    State state = State::Disabled;
    Ref<LoaderProgressBar> m_loader;
    std::string m_lobby_scene_name = "Lobby";
    Ref<ui::Image> m_bgImage;
    Ref<SceneObject> LogoAnimationContainer;
    Ref<SceneObject> LoaderContainer;
    Ref<SceneObject> m_noConnection; // shown instead while the content server can't be reached
    Ref<motion::Animator> logoAnimation;
    bool ready = false; // the splash image has arrived, or the wait for it has ended
};

}

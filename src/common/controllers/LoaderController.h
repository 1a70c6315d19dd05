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
namespace common::views {
class LoaderProgressBar;
}

namespace common::controllers {

// The first thing that a player sees: the game's mark, perhaps with a picture from the makers, and then a bar
// while the main scene is loaded.
class LoaderController final : public engine::Component {
    COMPONENT(LoaderController)

public:
    enum class State { Disabled, Init, Logo, Loader };

    void Button_SupportClicked();

    // A step of the start, by its number. Whoever watches how far players get sets this.
    static std::function<void(int id)> TrackLoaderEvent;

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    void Init();
    void LoadJson();
    void OnJsonLoaded(bool success, const engine::data::Json& config);
    void OnSplashLoaded(const engine::render::SpritePointer& sprite);
    void GoOn() { ready = true; }
    engine::Routine LoadGameScene();

    State state = State::Disabled;
    engine::Ref<views::LoaderProgressBar> m_loader;
    std::string m_lobby_scene_name = "Lobby";
    engine::Ref<engine::ui::Image> m_bgImage;
    engine::Ref<engine::SceneObject> LogoAnimationContainer;
    engine::Ref<engine::SceneObject> LoaderContainer;
    engine::Ref<engine::SceneObject> m_noConnection; // in its place while the content server can't be reached
    engine::Ref<engine::motion::Animator> logoAnimation;
    bool ready = false; // what the makers want to show has come, or is not worth waiting for
};

}

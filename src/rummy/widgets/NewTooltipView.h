#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

#include <functional>
#include <optional>

namespace engine::motion {
class Animator;
}

namespace rummy {

// A hint that stays for a time or until it is tapped, and then gives way to the next one. It appears and
// disappears with tweens that code has given it. One that is made from a template plays its own clip instead,
// and pauses it while the player reads.
class NewTooltipView final : public Component {
    COMPONENT(NewTooltipView)

public:
    void Show();
    void ExecutableShow(); // after one second
    // Cancels the delayed show, and runs the action instead.
    void StopExecutionIfNeed(const std::function<void()>& action);
    void Hide();
    void OnContinue(); // what a tap does

    void SetPrefabMode();
    bool IsPrefab() const { return m_isPrefab; }

    float lifetime = 0;  // seconds; without it the hint stays until it is tapped
    float waitLimit = 0; // seconds until the clip is held
    float endtime = 0;   // seconds that its end takes

    Event<> ShowActionDelegate;
    Event<std::function<void()>> HideActionDelegate; // hides the hint, then calls its argument
    Event<> NextStepExecute;
    Event<Ref<SceneObject>> Destroyer; // destroys the object; raised last

private:
    Routine ShowLater();
    Routine HideAfterLifeTime();
    Routine PlayStart();
    Routine PlayEnd();
    void Leave();

    bool m_isShow = false;
    bool m_isPrefab = false;
    Ref<motion::Animator> m_animator;
    std::optional<Routine> m_subroutine; // the delayed show
};

}

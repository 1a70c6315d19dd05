#pragma once

#include "engine/core/Event.h"
#include "engine/core/Routine.h"
#include "engine/scene/Component.h"

#include <functional>
#include <optional>

namespace engine::motion {
class Animator;
}

namespace rummy::views::newtooltip {

// A hint that stays for a time or until it is tapped, and then makes room for the next one. It comes and
// goes by changes that code has given it; one made from a template plays its own clip, and holds it while
// the player reads.
class NewTooltipView final : public engine::Component {
    COMPONENT(NewTooltipView)

public:
    void Show();
    void ExecutableShow(); // in a second
    // Takes that back, and does something else instead.
    void StopExecutionIfNeed(const std::function<void()>& action);
    void Hide();
    void TupToContinue(); // what a tap does

    void SetPrefabMode();
    bool isPrefab() const { return m_isPrefab; }

    float livetime = 0;  // seconds; without it the hint stays until it is tapped
    float waitLimit = 0; // seconds until the clip is held
    float endtime = 0;   // seconds that its end takes

    engine::Event<> ShowActionDelegate;
    engine::Event<std::function<void()>> HideActionDelegate; // calls what it is given when it has ended
    engine::Event<> NextStepExecute;
    engine::Event<engine::Ref<engine::SceneObject>> Destroer; // gets rid of the object, as the last act

private:
    engine::Routine ShowLater();
    engine::Routine HideAfterLifeTime();
    engine::Routine PlayStart();
    engine::Routine PlayEnd();
    void Leave();

    bool isShow = false;
    bool m_isPrefab = false;
    engine::Ref<engine::motion::Animator> animator;
    std::optional<engine::Routine> subroutine; // the delayed show
};

}

#pragma once

#include "engine/ui/Receivers.h"

namespace engine::ui {
class PageDots;
}

namespace rummy {

class WorldView;

// The carousel of rooms. It moves one room at a time, by the arrows or by a quick swipe, which may begin
// anywhere in it.
class StepSwipe final : public Component, public SingleInstance<StepSwipe>, public ui::DragReceiver {
    COMPONENT(StepSwipe)

public:
    // Takes the rooms from left to right and brings in the one at this position, counted from 0.
    void InitSwipe(std::vector<Ref<WorldView>> worlds, int firstWorld);
    int CurrentWorld() const { return m_currentWorld; }

    void OnSideArrowsClick(bool left);
    void ShiftTo(int world);

    void OnTouched(const ui::PointerEventPointer& event) override;
    bool WantsDrag(const ui::PointerEvent&) const override { return m_gesture.has_value(); }
    void OnDrag(const ui::PointerEventPointer& event) override;

    // After each move: whether there is a room to the left, and one to the right.
    Event<bool, bool> OnReachLimit;

private:
    struct Gesture {
        Vector2 latest;
        double moveTime = 0;
        Vector2 lastRest; // A swipe's length and time count from where the finger last stood still.
        double restTime = 0;
    };

    bool IsBusy() const;
    Routine TrackFinger();
    void Enter(int world, const std::string& entrance);
    Routine WaitForEntrance(Ref<motion::Animator> animator);

    Ref<ui::PageDots> m_indicationPoints;

    std::vector<Ref<WorldView>> m_worlds;
    int m_currentWorld = 0;
    Routine m_worldSwitch;
    std::optional<Gesture> m_gesture; // Until it is known to be a swipe or not.
    Routine m_tracking;
};

}

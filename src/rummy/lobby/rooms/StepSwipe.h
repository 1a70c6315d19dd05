#pragma once

namespace engine::ui {
class PageDots;
}

namespace rummy {

class WorldView;

// The carousel of rooms. It moves one room at a time, by the arrows or by a quick swipe. Tiles and banners
// pass their pointer events on to it, and it tells their taps from swipes.
class StepSwipe final : public Component, public SingleInstance<StepSwipe> {
    COMPONENT(StepSwipe)

public:
    using Action = std::function<void()>;

    // Takes the rooms from left to right and brings in the one at this position, counted from 0.
    void InitSwipe(std::vector<Ref<WorldView>> worlds, int firstWorld);
    int CurrentWorld() const { return m_currentWorld; }

    void OnSideArrowsClick(bool left);
    void ShiftTo(int world);
    bool IsRoomSlidingIn() const;

    // A gesture. The action runs when it ends as a tap.
    void StartSwipe(Action tapAction = {});
    void OnFingerDrag();
    void EndSwipe(bool dontDrag);
    // Stays true until the next gesture starts, so that the click which ends a swipe can be ignored.
    bool SwipeDetected() const { return m_swipeDetected; }

    // After each move: whether there is a room to the left, and one to the right.
    Event<bool, bool> OnReachLimit;

private:
    struct Gesture {
        Vector2 start;
        Vector2 latest;
        Vector2 lastRest; // A swipe's length and time count from where the finger last stood still.
        double restTime = 0;
        Action tapAction;
    };

    void OnPointerDown() { StartSwipe(); }
    bool IsBusy() const;
    Routine TrackFinger();
    void Enter(int world, const std::string& entrance);
    Routine WaitForEntrance(Ref<motion::Animator> animator);

    Ref<ui::PageDots> m_indicationPoints;

    std::vector<Ref<WorldView>> m_worlds;
    int m_currentWorld = 0;
    double m_entranceTime = 0;
    Routine m_worldSwitch;
    std::optional<Gesture> m_gesture; // Until it is known to be a swipe or not.
    Routine m_tracking;
    bool m_swipeDetected = false;
};

}

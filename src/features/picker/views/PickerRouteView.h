#pragma once

#include "features/picker/views/PickerPart.h"

namespace features::picker {

// One tier on the ladder.
class PickerRoutePoint final : public Component {
    COMPONENT(PickerRoutePoint)

public:
    enum class State { Completed, Current, Unreached };

    void Show(int tier, State state);
    Task<> TurnTo(State state); // Completed or Current

private:
    Ref<motion::Animator> m_anim;
    Ref<ui::LabelBase> m_numText;
};

// The way up the shaft: three consecutive tiers, above them the last one, and the player's bucket at the
// present one. After a won tier it moves by one step.
class PickerRouteView final : public PickerPart {
    COMPONENT(PickerRouteView)

private:
    // Where the bucket hangs, and so which tiers the three points stand for.
    enum class TierState { FirstTier, Middle, Final };

    void OnModelSet() override;
    Task<> MoveToCurrentTier();
    Task<> MoveToNextTier();
    void ShowTier(int tier);

    int TargetTier() const;
    TierState GetTierState(int tier) const;
    int BottomTier() const; // the tier of the lowest point
    Ref<PickerRoutePoint> PointOf(int tier) const;

    std::vector<Ref<PickerRoutePoint>> m_points; // from the bottom
    Ref<PickerRoutePoint> m_finalPoint;
    Ref<SceneObject> m_pointsContainer;
    float m_pointsDistance = 98;
    Ref<SceneObject> m_avatar;
    Ref<SceneObject> m_portrait;
    std::vector<Ref<SceneObject>> m_avatarPositions; // by TierState, in the same space
    float m_moveDuration = 1;

    Vector2 m_rest;        // of the container
    int m_currentTier = 1; // that is shown
    bool m_isMoving = false;
};

}

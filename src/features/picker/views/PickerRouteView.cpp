/*
 * Shows the tiers as a route of points with an avatar on it. m_currentTier is the tier on the
 * screen and TargetTier the one the model asks for; MoveToCurrentTier closes the gap when the
 * lounge is ready. ShowTier lays out points and avatar at rest for one tier, and each animated
 * step ends with it. The tier's state, taken as a number, picks the avatar's position and says how
 * many places below it the lowest point stands.
 */
#include "features/picker/views/PickerRouteView.h"

namespace features::picker {

REGISTER_COMPONENT(PickerRoutePoint, m_anim, m_numText)
REGISTER_COMPONENT(PickerRouteView, m_points, m_finalPoint, m_pointsContainer, m_pointsDistance, m_avatar,
                   m_portrait, m_avatarPositions, m_moveDuration)

// --- a point

void PickerRoutePoint::Show(int tier, State state)
{
    // The order must follow the enum State, whose value is the index.
    constexpr const char* states[] = {"completed", "current", "unreached"};
    m_numText->SetText(std::to_string(tier));
    m_anim->Play(states[int(state)]);
}

Task<> PickerRoutePoint::TurnTo(State state)
{
    co_await PickerPart::Play(m_anim, state == State::Completed ? "turnCompleted" : "turnCurrent");
}

// --- the route

void PickerRouteView::OnModelSet()
{
    m_controller->BaseFeature()->Host().general->InitializePlayerAvatar(m_portrait);
    m_controller->OnLoungeReady.Add(this, &PickerRouteView::MoveToCurrentTier);
    // The resting place is noted before anything moves; scrolling starts from it and ShowTier
    // returns to it.
    m_rest = m_pointsContainer->AnchoredPosition();
    ShowTier(TargetTier());
}

int PickerRouteView::TargetTier() const
{
    // Of 8 tiers, 0 becomes 1 and 9 becomes 8. Without tiers the inner max still leaves 1 as the
    // upper bound.
    return std::clamp(m_model->currentTier, 1, std::max(1, m_model->tiersAmount));
}

PickerRouteView::TierState PickerRouteView::GetTierState(int tier) const
{
    // This test comes first, so the only tier of a short plan is the first and not the final one.
    if (tier <= 1)
        return TierState::FirstTier;
    return tier < m_model->tiersAmount ? TierState::Middle : TierState::Final;
}

int PickerRouteView::BottomTier() const
{
    return m_currentTier - int(GetTierState(m_currentTier));
}

Ref<PickerRoutePoint> PickerRouteView::PointOf(int tier) const
{
    // The last tier has a point of its own outside m_points. The others are counted from the
    // bottom tier, and one outside the window throws.
    return tier >= m_model->tiersAmount ? m_finalPoint : m_points.at(size_t(tier - BottomTier()));
}

void PickerRouteView::ShowTier(int tier)
{
    using State = PickerRoutePoint::State;
    m_currentTier = tier;
    const int last = m_model->tiersAmount;
    for (int i = 0; i < std::ssize(m_points); ++i) {
        const int shown = BottomTier() + i;
        const auto& point = m_points[size_t(i)];
        // Numbers below 1 do not exist, and the last tier is drawn by m_finalPoint, so those
        // points are hidden.
        point->Object()->SetActive(shown >= 1 && shown < last);
        point->Show(shown, shown < tier    ? State::Completed
                           : shown == tier ? State::Current
                                           : State::Unreached);
    }
    const bool isWon = m_model->planState == PickerProgressModel::loop;
    m_finalPoint->Show(last, isWon ? State::Completed : tier < last ? State::Unreached : State::Current);
    // After a scroll the points have just been renumbered, so putting the container back leaves
    // the same picture.
    m_pointsContainer->SetAnchoredPosition(m_rest);
    m_avatar->SetAnchoredPosition(m_avatarPositions.at(size_t(GetTierState(tier)))->AnchoredPosition());
}

// The next board can come while the bucket still moves.
Task<> PickerRouteView::MoveToCurrentTier()
{
    // A second call can leave at once, because the running loop asks for the target again before
    // each step.
    if (m_isMoving)
        co_return;
    m_isMoving = true;
    while (m_currentTier < TargetTier())
        co_await MoveToNextTier();
    m_isMoving = false;
    // This also covers a target below the shown tier, as when a plan starts again at 1: it is set
    // without a move.
    ShowTier(TargetTier());
}

// The points scroll behind a bucket that hangs in the middle. After a long absence it is one step all the
// same.
Task<> PickerRouteView::MoveToNextTier()
{
    const TierState next = GetTierState(m_currentTier + 1);
    // Of 8 tiers, the step from 3 to 4 stays in the middle and scrolls; those from 1 to 2 and from
    // 7 to 8 move the avatar.
    const bool scrolls = GetTierState(m_currentTier) == next;
    co_await PointOf(m_currentTier)->TurnTo(PickerRoutePoint::State::Completed);
    if (scrolls)
        co_await motion::MoveAnchored(m_pointsContainer, m_rest - Vector2(0, m_pointsDistance),
                                      m_moveDuration)
            .Ease(motion::Ease::InOutSine);
    else
        co_await motion::MoveAnchored(m_avatar, m_avatarPositions.at(size_t(next))->AnchoredPosition(),
                                      m_moveDuration)
            .Ease(motion::Ease::InOutSine);
    // m_currentTier must still be the old one here, since PointOf counts from it.
    co_await PointOf(m_currentTier + 1)->TurnTo(PickerRoutePoint::State::Current);
    // From 2 to 6 the step to 3 is played and 6 is shown, which also ends the caller's loop.
    ShowTier(TargetTier());
}

}

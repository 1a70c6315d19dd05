/*
 * Builds the row of steps, keeps the two prizes of each step in line with the model and walks the
 * drover to the player's crowns. ShowSteps makes or reuses one view per step, and RefreshView
 * updates their states when the model announces a change. The ladder opens at the old progress;
 * Arrive then moves the fill, the drover and the scroll view to the present one, unless the guide
 * holds the view at the first step. PlaceOf turns a ladder position into a place in units, and
 * PositionFor turns a place into a scroll position from 0 to 1.
 */
#include "features/battlePass/views/BattlePassPopupView.h"
#include "features/framework/util/FeatureUtils.h"

namespace features::battlePass {

REGISTER_COMPONENT(BattlePassStepReward, m_animator, m_goodsContainer, m_unlockClip, m_coinsBags, OnCollect,
                   OnPrizeClick, PlayUnlockSound)
REGISTER_COMPONENT(BattlePassLadderStepView, m_milestone, m_stepText, m_freeStepReward, m_tier1StepReward)
REGISTER_COMPONENT(BattlePassLadder, m_step, m_scrollRect, m_stagesContainer, m_progressBar, m_progressFill,
                   m_road, m_drove, m_back, m_forward, m_firstStep, m_stepWidth, ScrollBy)

namespace {

constexpr int lockLayer = 1; // of a reward's clip
constexpr double untilDeparture = 0.7;
constexpr double secondsPerStep = 0.8;
constexpr double longestWay = 2.5; // in seconds

}

// --- a prize

void BattlePassStepReward::Init(const Ref<BattlePassController>& controller, Tier tier, int index)
{
    m_controller = controller;
    m_tier = tier;
    m_index = size_t(index);
    // ShowSteps calls Init again on views that it reuses, so the cells of the former prize have to
    // go first.
    FeatureUtils::DestroyChildren(m_goodsContainer);
    // This is a copy: cutting it to one good below leaves the model's prize whole for collecting
    // and for the sum of its coins.
    TollgroveGoodsList shown = Step().prize;
    Object()->SetActive(!shown.IsEmpty() && (tier == Tier::Free || controller->Model()->IsPassInReach()));
    if (shown.goods.size() > 1) // There is room for one. The player sees all of them when they are collected.
        shown.goods.resize(1);
    const auto fit = [this](const std::vector<Ref<SceneObject>>& cells) {
        for (const auto& cell : cells)
            cell->SetSize(m_goodsContainer->Size());
    };
    controller->BaseFeature()->Host().goods->PopulateGoods(shown, m_goodsContainer, fit, Object()->Name());
    for (const auto& good : m_goodsContainer->Children())
        ShowCoinsBag(good);
    RefreshView();
}

// The pictures stand for equal shares of the season's largest prize.
void BattlePassStepReward::ShowCoinsBag(const Ref<SceneObject>& good) const
{
    const auto icon = good->Find("Coins/Icon");
    const int64_t coins = GetGoodsCoinsValue(Step().prize);
    if (!icon || coins <= 0)
        return;
    // With 4 pictures and a largest prize of 1000, 200 coins take picture 0 and 250 take picture
    // 1. The largest prize itself would give 4, so the index is capped at 3.
    const auto count = int64_t(m_coinsBags.size());
    const int64_t most = std::max<int64_t>(m_controller->Model()->LargestCoinsPrize(), 1);
    icon->Get<ui::Image>()->SetSprite(m_coinsBags[size_t(std::min(coins * count / most, count - 1))]);
}

const BattlePassStepModel& BattlePassStepReward::Step() const
{
    // Stands in when the model no longer has this step. Its status and prize are empty, so it is
    // not collectable and shows as pending.
    static const BattlePassStepModel none;
    const auto& steps = m_controller->Model()->StepsOf(m_tier);
    return m_index < steps.size() ? steps[m_index] : none;
}

void BattlePassStepReward::RefreshView()
{
    const std::string& status = Step().status;
    // The lock is asked first: a completed step in the paid row still looks pending until the pass
    // is unlocked. A status other than completed or awarded looks pending too.
    m_animator->Play(!IsUnlocked()                                         ? "Pending"
                     : status == BattlePassModel::battlePassStateCompleted ? "Collectable"
                     : status == BattlePassModel::battlePassStateAwarded   ? "Collected"
                                                                           : "Pending");
    if (m_tier != Tier::Free)
        m_animator->Play(IsUnlocked() ? "Unlocked" : "Locked", lockLayer);
}

bool BattlePassStepReward::IsCollectable() const
{
    return Step().IsCollectable();
}

void BattlePassStepReward::UnlockStep()
{
    // The order matters, as RefreshView sets the lock's layer itself. Played the other way round,
    // it would replace the opening of the lock at once.
    RefreshView();
    m_animator->Play("Unlock", lockLayer);
}

void BattlePassStepReward::OnCollect()
{
    // A second click while the collection is still running starts nothing.
    if (!m_collection || m_collection->IsDone())
        m_collection = m_controller->CollectStep(m_tier, int(m_index), m_goodsContainer);
}

void BattlePassStepReward::OnPrizeClick()
{
    // A locked prize leads to the pass, a completed one is collected, and a click on one not yet
    // reached does nothing.
    if (!IsUnlocked())
        m_controller->Activate();
    else if (Step().IsCollectable())
        OnCollect();
}

void BattlePassStepReward::PlayUnlockSound()
{
    m_controller->BaseFeature()->Host().sounds->PlayAudioClip(m_unlockClip, false);
}

// --- a step

void BattlePassLadderStepView::Init(const Ref<BattlePassController>& controller, int index)
{
    // The index must be below StepCount, since the step's number is read without a range check. It
    // has to be stored before RefreshView, which compares it with the stage.
    m_index = index;
    const BattlePassModel& model = *controller->Model();
    const std::string number = std::to_string(model.StepsOf(Tier::Free)[size_t(index)].id);
    Object()->SetName("Step" + number);
    m_stepText->SetText(number);
    m_freeStepReward->Init(controller, Tier::Free, index);
    m_tier1StepReward->Init(controller, Tier::Premium1, index);
    RefreshView(model);
}

void BattlePassLadderStepView::RefreshView(const BattlePassModel& model)
{
    // The stage counts the reached steps while the index starts at 0: at stage 2, indices 0 and 1
    // are past and index 2 is next.
    m_milestone->Play(m_index < model.currentStage    ? "past"
                      : m_index == model.currentStage ? "next"
                                                      : "ahead");
    m_freeStepReward->RefreshView();
    m_tier1StepReward->RefreshView();
}

// --- the ladder

void BattlePassLadder::OnModelSet()
{
    ShowSteps();
    // An oldProgress of -1, when nothing has been seen yet, leads to the first step.
    const float before = PlaceOf(m_model->PositionOf(m_model->oldProgress));
    m_progressFill->SetWidth(before);
    m_drove->SetLocalPosition({before, m_drove->LocalPosition().y, 0});
    m_scrollRect->OnScrolled.Add(this, &BattlePassLadder::ShowArrows);
    m_model->OnRefreshModel.Add(this, &BattlePassLadder::RefreshView);
    m_model->OnUnlockedAnimationDone.Add(this, &BattlePassLadder::UnlockSteps);
    m_arrival = Arrive();
}

// The progress may bring other steps than before.
void BattlePassLadder::ShowSteps()
{
    // The text serves as a fingerprint of the numbers and prizes, so that a refresh without new
    // ones skips the rebuilding. The states are not part of it; the views' RefreshView brings
    // those.
    std::string steps;
    for (const BattlePassTierModel& tier : m_model->tiers)
        for (const BattlePassStepModel& step : tier.steps)
            steps += Format("{0} {1}", step.id, step.prize.ToString());
    if (steps == m_shownSteps)
        return;
    m_shownSteps = steps;
    const int count = m_model->StepCount();
    // The content leaves the same margin after the last step as before the first. With 100 and 200
    // units, ten steps put the last one at 1900 and make the content 2000 wide.
    m_scrollRect->Content()->SetWidth(PlaceOf(float(count - 1)) + m_firstStep);
    m_progressBar->SetWidth(PlaceOf(float(count - 1)));
    for (; int(m_stepViewsList.size()) > count; m_stepViewsList.pop_back())
        m_stepViewsList.back()->Object()->Destroy();
    while (int(m_stepViewsList.size()) < count)
        m_stepViewsList.push_back(m_step->Make(m_stagesContainer)->Get<BattlePassLadderStepView>());
    // Reused views are set up again as well, because their prizes may have changed.
    for (int i = 0; i < count; ++i) {
        const auto& view = m_stepViewsList[size_t(i)];
        view->Object()->SetLocalPosition({PlaceOf(float(i)), 0, 0});
        view->Init(m_controller, i);
    }
}

void BattlePassLadder::OnFirstFrame()
{
    // Starts where the fill ends, which is the old progress until Arrive has waited and begun to
    // move it.
    ScrollTo(m_isHeld ? 0 : m_progressFill->Width(), 0);
    ShowArrows();
}

void BattlePassLadder::ShowArrows()
{
    constexpr float tolerance = 1e-3F;
    m_back->SetActive(m_scrollRect->HorizontalPosition() > tolerance);
    m_forward->SetActive(m_scrollRect->HorizontalPosition() < 1 - tolerance);
}

// The road follows the steps, however these have come to their place.
void BattlePassLadder::OnLateFrame()
{
    if (const Vector2 place = m_scrollRect->Content()->AnchoredPosition();
        m_road->AnchoredPosition() != place)
        m_road->SetAnchoredPosition(place);
}

void BattlePassLadder::RefreshView()
{
    // The views must match the number of steps before the loop refreshes them.
    ShowSteps();
    for (const auto& step : m_stepViewsList)
        step->RefreshView(*m_model);
    // No arrival starts while the guide holds the ladder; letting go in HoldAtFirstStep starts it.
    if (m_isHeld)
        return;
    m_arrival = Arrive();
}

void BattlePassLadder::HoldAtFirstStep(bool isHeld)
{
    // Repeating the present state does nothing, so it cannot start the arrival anew.
    if (std::exchange(m_isHeld, isHeld) == isHeld)
        return;
    if (m_isHeld) {
        // A waiting arrival would otherwise scroll away from the first step later.
        m_arrival.Stop();
        ScrollTo(0, 0);
    } else {
        m_arrival = Arrive();
    }
}

Routine BattlePassLadder::Arrive()
{
    co_await engine::Seconds(untilDeparture);
    const float from = m_progressFill->Width();
    // The goal is read after the pause, so progress that came in meanwhile counts.
    const float to = PlaceOf(m_model->PositionOf(m_model->currentProgress));
    const auto drove = m_drove->GetBelow<motion::Animator>();
    // A tween ends beside its goal by less than a unit. It may belong to an arrival that this one has
    // replaced.
    if (to - from < 1)
        co_return drove->Play("rest");
    // Two steps of 200 units take 2 * 0.8 + 0.3 = 1.9 seconds. Three would take 2.7 and are cut to
    // 2.5.
    const double time = std::min(longestWay, double(to - from) / m_stepWidth * secondsPerStep + 0.3);
    // Scroll, fill and drover share one duration and easing, which keeps the drover at the end of
    // the fill.
    ScrollTo(to, time);
    drove->Play("walk");
    motion::Resize(m_progressFill, motion::Axis::X, to, time).Ease(motion::Ease::InOutSine);
    co_await motion::Move(m_drove, motion::Axis::X, to, time).Ease(motion::Ease::InOutSine);
    drove->Play("rest");
}

void BattlePassLadder::UnlockSteps()
{
    for (const auto& step : m_stepViewsList)
        step->UnlockStep();
}

float BattlePassLadder::Middle() const
{
    // With 800 of 2000 units visible, a scroll position of 0.5 means 0.5 * 1200 + 400 = 1000.
    const float visible = m_scrollRect->Object()->Width();
    const float hidden = m_scrollRect->Content()->Width() - visible;
    return m_scrollRect->HorizontalPosition() * hidden + visible / 2;
}

// The place is near the middle then, and the visible steps are whole.
float BattlePassLadder::PositionFor(float place) const
{
    const float visible = m_scrollRect->Object()->Width();
    const float hidden = m_scrollRect->Content()->Width() - visible;
    // Rounds the left edge to whole steps. With 800 of 2000 units visible and steps of 200, place
    // 1050 gives 650, rounded to 600, and 600 / 1200 = 0.5. If the whole content fits, the
    // position is 0.
    const float begin = std::round((place - visible / 2) / m_stepWidth) * m_stepWidth;
    return hidden > 0 ? std::clamp(begin / hidden, 0.F, 1.F) : 0;
}

void BattlePassLadder::ScrollTo(float place, double seconds)
{
    const float position = PositionFor(place);
    if (seconds > 0)
        motion::Scroll(m_scrollRect->Object(), motion::Axis::X, position, seconds)
            .Ease(motion::Ease::InOutSine);
    else
        m_scrollRect->SetHorizontalPosition(position);
}

void BattlePassLadder::ScrollBy(int pages)
{
    const float visible = m_scrollRect->Object()->Width();
    // A page is one step less than fits, so a view of 4 steps moves by 3 and one stays in sight. A
    // narrow view still moves by one step.
    const float steps = std::max(1.F, std::floor(visible / m_stepWidth) - 1);
    ScrollTo(Middle() + float(pages) * steps * m_stepWidth, 0.5);
}

Ref<BattlePassStepReward> BattlePassLadder::FirstReward() const
{
    return m_stepViewsList.empty() ? nullptr : m_stepViewsList.front()->FreeStepReward();
}

}

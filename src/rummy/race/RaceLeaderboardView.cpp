/*
 * Shows the standings of the race, an invitation to join or a notice that the match isn't
 * included. The owner calls SetData first, which sets the height and fills the view, and then
 * OpenLeaderBoard, which slides it in, waits and slides it out again. The owner's callback runs
 * only after that last slide. Changes of the plan, the progress or the wish to join refill the
 * view through UpdateView, whether it is in sight or not.
 */
#include "rummy/race/RaceLeaderboardView.h"

#include "common/services/LocalDataController.h"
#include "engine/scene/Members.h"
#include "engine/scene/NextFullSecond.h"
#include "foundation/Wording.h"

#include <numeric>

namespace rummy {

REGISTER_COMPONENT(RaceLeaderboardView, m_racerView, m_playerView, OnJoin, PostJoinAnimation)

using features::TollgroveBaseFeature;
using features::race::RacerData;
using features::race::RaceStatus;

namespace {

constexpr float slideTime = 0.7F;
constexpr int usualTime = 6; // in seconds
constexpr float belowThePortrait = -150;

}

void RaceLeaderboardView::OnCreated()
{
    m_join = Need("Join");
    m_race = Need("Race");
    m_notIncluded = Need("NotIncluded");
    m_rows = Need("Race/Standings/Rows");
    m_prize = Need("Race/Prize");
    m_timer = Need<ui::LabelBase>("Race/Timer");
    m_notIncludedTimer = Need<ui::LabelBase>("NotIncluded/Timer");
    // Waits two widths to the left, at -800 for a width of 400. SlideOut returns it to the same
    // place.
    Object()->SetLocalPosition({-2 * Object()->Width(), 0});
    if (const auto race = RummyRaceController::Instance()) {
        race->OnPlanChanged.Add(this, &RaceLeaderboardView::UpdateView);
        race->OnPlanProgressChanged.Add(this, &RaceLeaderboardView::UpdateView);
        race->OnJoinAfterGameSet.Add(this, &RaceLeaderboardView::UpdateView);
    }
}

void RaceLeaderboardView::SetData(bool isEndGame)
{
    m_isEndGame = isEndGame;
    // Only the height changes. The present x is kept, because the slides alone move the view
    // sideways.
    Object()->SetLocalPosition({Object()->LocalPosition().x, isEndGame ? belowThePortrait : 0});
    UpdateView();
}

void RaceLeaderboardView::UpdateView()
{
    const auto race = RummyRaceController::Instance();
    const RaceStatus status = race ? race->Status() : RaceStatus::None;
    // UpdateRows and AddRow use the progress without a check, so it is part of this condition.
    const bool isRun = race && race->IsAssignedToRace() && race->Progress();
    const bool isNotIncluded = race && race->IsMatchExcluded();
    m_join->SetActive(status == RaceStatus::Pending);
    m_race->SetActive(isRun && !isNotIncluded);
    m_notIncluded->SetActive(isNotIncluded);
    if (status == RaceStatus::Pending)
        Get<motion::Animator>()->Play(race->IsJoinAfterGame() ? "LeaderboardJoinedIdle"
                                                              : "LeaderboardJoinIdle");
    if (isRun)
        UpdateRows();
    m_countdown = CountDown();
}

void RaceLeaderboardView::UpdateRows()
{
    const auto& racers = RummyRaceController::Instance()->Progress()->racersData;
    for (const auto& row : m_rows->Children())
        row->Destroy();
    // Indices are sorted instead of the racers, because AddRow needs the original index for the
    // player's row and the avatar. Positions 2, 1, 3 give the order 1, 0, 2. Equal positions keep
    // the order of the list.
    std::vector<size_t> order(racers.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, {}, [&](size_t index) { return racers[index].position; });
    for (const size_t index : order)
        AddRow(racers[index], index);
    // The prize on show is that of the racer in first place, who need not be the player. If nobody
    // has position 1, the prize stays as it was.
    const auto first = std::ranges::find(racers, 1, &RacerData::position);
    if (first != racers.end())
        RummyRaceController::Instance()->BaseFeature()->PopulateGoods(m_prize, first->goods,
                                                                      features::GoodsPrize::Tier);
}

void RaceLeaderboardView::AddRow(const RacerData& racer, size_t index)
{
    const auto race = RummyRaceController::Instance();
    const auto& progress = *race->Progress();
    // Index 0 is the player, whatever the place, and gets a row of its own kind.
    const auto row = (index == 0 ? m_playerView : m_racerView)->Make(m_rows);
    row->Need<ui::LabelBase>("Place")->SetText(std::to_string(racer.position));
    row->Need<ui::Image>("Fill")->SetFill(progress.ProgressionOf(racer.balance));
    row->Need<ui::LabelBase>("Score")->SetText(Format("{0}/{1}",
                                                      wording::ShortAmount(progress.UpToGoal(racer.balance)),
                                                      wording::ShortAmount(progress.thresholdItems)));
    race->TrySetAvatar(row->Need("Avatar"), index);
}

Routine RaceLeaderboardView::CountDown()
{
    const auto race = RummyRaceController::Instance();
    // Without a controller the routine ends at once and leaves the labels alone. Otherwise it runs
    // on even after the race is over, so a new status shows within about a second.
    while (race) {
        const std::string left = race->Status() == RaceStatus::Completed
                                     ? "The race is over"
                                     : wording::TimeLeft(race->RaceRemainingSeconds());
        m_timer->SetText(left);
        m_notIncludedTimer->SetText(left);
        co_await engine::NextFullSecond();
    }
}

// --- sliding

void RaceLeaderboardView::OpenLeaderBoard(std::function<void()> onClosed, float duration)
{
    m_onClosed = std::move(onClosed);
    // A duration of 0 stands for the usual time, which a setting can change. Any other value is
    // taken as it is.
    if (duration == 0)
        duration = float(LocalDataController::Instance()->GetSettingAsInt(
            "race_leaderboard_show_time_seconds", usualTime));
    m_slide = ShowForAWhile(duration);
}

Routine RaceLeaderboardView::ShowForAWhile(float duration)
{
    motion::Move(this, motion::Axis::X, 0, slideTime).Ease(motion::Ease::InOutCubic);
    // The time for sliding in is added, so the duration counts from the arrival: 2.5 seconds of
    // standing still mean closing after 0.7 + 2.5 = 3.2 seconds.
    co_await Seconds(slideTime + duration);
    CloseLeaderboard();
}

void RaceLeaderboardView::CloseLeaderboard()
{
    SlideOut();
}

Routine RaceLeaderboardView::SlideOut()
{
    // Ends a slide that is still under way, which would otherwise pull the view back towards 0.
    motion::StopAllOf(this);
    motion::Move(this, motion::Axis::X, -2 * Object()->Width(), slideTime).Ease(motion::Ease::InOutCubic);
    co_await Seconds(slideTime);
    // The callback is taken out before it is called, so it runs at most once for each opening, and
    // may itself open the view again with a new one.
    if (const auto onClosed = std::exchange(m_onClosed, {}))
        onClosed();
}

// --- joining

void RaceLeaderboardView::OnJoin()
{
    const auto race = RummyRaceController::Instance();
    // Beside the results, the popup takes over. During the game only the clip starts here, and the
    // wish to join is set later, in PostJoinAnimation.
    if (m_isEndGame && race)
        race->OpenRacePopup(false);
    else
        Get<motion::Animator>()->SetTrigger("PlayAnimation");
}

void RaceLeaderboardView::PostJoinAnimation()
{
    if (const auto race = RummyRaceController::Instance())
        race->SetJoinAfterGame(true);
}

}

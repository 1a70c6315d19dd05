/*
 * Draws a race and plays the way of its racers from the balances last shown to the present ones.
 * UpdateView starts everything afresh: it stops both routines, shows the goal, shares out the
 * lanes, prepares the racers with Init and then starts MoveRacers and CountDown. Lanes come before
 * Init, because a racer's position is worked out from his lane. MoveRacers lets all run at once,
 * waits for the longest run, shows medals and prizes and reports the end to the controller.
 */
#include "features/race/RaceMainView.h"

#include "engine/scene/Members.h"
#include "engine/scene/NextFullSecond.h"
#include "engine/ui/Emitter.h"
#include "foundation/Wording.h"

namespace features::race {

REGISTER_COMPONENT(RacerView, m_start, m_line, m_finished, m_fullMoveTime, m_racer, m_tag, m_body, m_bodies,
                   m_head, m_avatar, m_name, m_wins, m_coins, m_medal, m_medals, m_place, m_prize)
REGISTER_COMPONENT(RaceEvolutionMainView, m_racers, m_racer, m_goals, m_winGames, m_coinGames, m_regular,
                   m_winners, m_emptyGate, m_timer, m_ownAvatar, m_ownFill, m_ownProgress)

namespace {

constexpr double pauseBeforeMoves = 1;
constexpr double pauseAfterMoves = 1;
constexpr double startTime = 0.4; // of the racer's start and of his stop

void Show(const std::vector<Ref<SceneObject>>& objects, bool areShown)
{
    for (const auto& object : objects)
        object->SetActive(areShown);
}

}

// --- one racer

void RacerView::Init(const Ref<TollgroveRaceEvolutionController>& controller, size_t index)
{
    m_controller = controller;
    m_index = index;
    // The place is that of the old balance, but crossing is judged by the new one. So a racer with
    // a prize who had reached the goal before stands beyond the line from the beginning.
    m_racer->SetLocalPosition(Vector3(PositionAt(Racer().previousBalance, CrossFinishLine())));
    m_medal->Object()->SetActive(false);
    m_prize->SetActive(false);
    m_name->SetText(Racer().name);
    const bool areCoins = controller->Progress()->IsEarnCoinsRace();
    m_coins->Object()->SetActive(areCoins);
    m_wins->Object()->SetActive(!areCoins);
    UpdateAmount(controller->Progress()->UpToGoal(Racer().previousBalance));
    controller->TrySetAvatar(m_avatar, index);
    controller->TrySetAvatar(m_head, index);
    // A skin without a sprite in the list leaves the body as it is.
    if (const size_t skin = controller->SkinOf(index); skin < m_bodies.size())
        m_body->SetSprite(m_bodies[skin]);
}

RacerView::Lane RacerView::GetLane() const
{
    return {m_start, m_line, m_finished, m_tag->LocalPosition().Flat(), m_prize->LocalPosition().Flat()};
}

void RacerView::SetLane(const Lane& lane, float size)
{
    m_start = lane.start;
    m_line = lane.line;
    m_finished = lane.finished;
    m_tag->SetLocalPosition(Vector3(lane.tag));
    m_prize->SetLocalPosition(Vector3(lane.prize));
    // The size is absolute, but scales are multiplied, so only the ratio to the last size is
    // applied. Going from 1 to 0.7 multiplies by 0.7, and a second call with 0.7 multiplies by 1.
    const float change = size / std::exchange(m_size, size);
    for (const auto& part : {m_racer, m_tag, m_prize})
        part->SetLocalScale(part->LocalScale() * change);
}

bool RacerView::CrossFinishLine() const
{
    // Reaching the goal is not enough: without a prize the racer stops at the line.
    return Racer().balance >= m_controller->Progress()->thresholdItems && !Racer().goods.IsEmpty();
}

Vector2 RacerView::PositionAt(int64_t balance, bool crosses) const
{
    // With a goal of 100, a balance of 50 lies halfway between start and line. ProgressionOf caps
    // at 1, so 130 lies on the line, or at m_finished if the racer crosses it.
    const float progression = m_controller->Progress()->ProgressionOf(balance);
    return m_start + ((progression == 1 && crosses ? m_finished : m_line) - m_start) * progression;
}

// Also runs while a racer moves, when the race may be gone.
void RacerView::UpdateAmount(int64_t amount) const
{
    // Both labels get the number, as Init has hidden the one that does not suit the kind of race.
    for (const auto& label : {m_coins, m_wins})
        TollgroveBaseFeature::LocaliseText(label, {wording::ShortAmount(amount)});
}

// Starts the run without waiting for it, so the caller has to wait for the returned time. The race
// must still exist.
double RacerView::MoveRacer()
{
    const RaceProgressModel& race = *m_controller->Progress();
    if (Racer().balance == Racer().previousBalance)
        return 0;
    const float way = race.ProgressionOf(Racer().balance) - race.ProgressionOf(Racer().previousBalance);
    // With a full time of 4 seconds, a quarter of the way takes 1 second, and anything below an
    // eighth takes 0.5. The balance may also fall, hence the absolute value. The first example
    // returns 1.8 seconds, as 0.4 is added at both ends.
    const double moveTime = std::max(std::abs(way) * m_fullMoveTime, 0.5F);
    Move(moveTime);
    return moveTime + 2 * startTime;
}

Routine RacerView::Move(double moveTime)
{
    const auto animator = Get<motion::Animator>();
    // Both ends are capped, so going from 80 to 130 with a goal of 100 counts up to 100.
    const int64_t from = m_controller->Progress()->UpToGoal(Racer().previousBalance);
    const int64_t to = m_controller->Progress()->UpToGoal(Racer().balance);
    const bool crosses = CrossFinishLine();
    const Vector2 target = PositionAt(to, crosses); // The race may be gone before the racer arrives.
    PlayProgressSound(m_index == 0);
    animator->Play("startMove");
    co_await engine::Seconds(startTime);
    motion::Move(m_racer, Vector3(target), float(moveTime));
    motion::Count(this, double(from), double(to), float(moveTime),
                  [this](double amount) { UpdateAmount(int64_t(amount)); });
    // The move and the counting began together and take equally long, so one wait covers both.
    co_await engine::Seconds(moveTime);
    PlayProgressSound(false);
    if (m_index == 0 && crosses)
        m_controller->BaseFeature()->PlaySound("race_racer_finish");
    animator->Play("endMove");
}

void RacerView::PlayProgressSound(bool isPlaying)
{
    constexpr const char* sound = "race_racer_progress";
    // Makes repeated calls harmless. Only the player's racer starts the loop, and the others also
    // call this with false: their flag is already false, so they return here and do not cut off
    // his sound.
    if (std::exchange(m_isPlayingProgressSound, isPlaying) == isPlaying)
        return;
    if (isPlaying)
        m_controller->BaseFeature()->PlaySound(sound, true);
    else
        m_controller->BaseFeature()->StopSound(sound);
}

void RacerView::UpdatePostMovingViews()
{
    // The list counts from 0, positions from 1. Position 3 gives index 2, and a position below 1
    // is treated like the first.
    const size_t place = size_t(std::max(Racer().position, 1)) - 1;
    const bool hasMedal = !Racer().goods.IsEmpty() && Racer().balance > 0 && place < m_medals.size();
    m_medal->Object()->SetActive(hasMedal);
    if (hasMedal)
        m_medal->SetSprite(m_controller->GetSprite(Format("medal_small_{0}", place + 1), m_medals[place]));
    m_place->SetText(std::to_string(Racer().position));
    // The prize waits beside the path until its racer has crossed the line.
    const bool showsPrize = !Racer().goods.IsEmpty() && !CrossFinishLine();
    m_prize->SetActive(showsPrize);
    if (showsPrize)
        m_controller->BaseFeature()->PopulateGoods(m_prize, Racer().goods, "goods location racer");
}

void RacerView::OnDisabled()
{
    // Ends the loop if the racer is hidden in the middle of a run. Without Init there is no
    // controller yet, and nothing to stop.
    if (m_controller)
        PlayProgressSound(false);
}

// --- all of them

void RaceEvolutionMainView::SetModel(const Ref<TollgroveRaceEvolutionController>& controller)
{
    m_controller = controller;
    // Lanes are stored from the back, while the player's racer is the first in the list. With five
    // racers the order is 1, 2, 3, 4, 0, which puts his lane last. This must happen before
    // UpdateView, which moves racers to shared lanes.
    for (size_t i = 1; i <= m_racers.size(); ++i)
        m_lanes.push_back(m_racers[i % m_racers.size()]->GetLane());
    controller->OnPlanChanged.Add(this, [this] { // A new race has no racers yet.
        if (!m_controller->IsAssignedToRace())
            UpdateView();
    });
    controller->OnPlanProgressChanged.Add(this, &RaceEvolutionMainView::UpdateView);
    UpdateView();
}

void RaceEvolutionMainView::UpdateView()
{
    const RaceProgressModel* race = m_controller->Progress();
    const bool isShown = race && m_controller->IsAssignedToRace();
    Object()->SetActive(isShown);
    m_emptyGate->SetActive(!isShown);
    m_moves.Stop();
    m_countdown.Stop();
    if (!isShown)
        return;
    ShowGoal(*race);
    ShareLanes(race->racersData.size());
    for (size_t i = 0; i < m_racers.size(); ++i) {
        // The list of racers grows but does not shrink, so those left from a fuller race are
        // hidden.
        m_racers[i]->Object()->SetActive(i < race->racersData.size());
        if (i < race->racersData.size())
            m_racers[i]->Init(m_controller, i);
    }
    m_moves = MoveRacers();
    m_countdown = CountDown();
}

// If there are more racers than lanes, they run closer to each other, and are smaller.
void RaceEvolutionMainView::ShareLanes(size_t count)
{
    // With few racers the lanes keep their usual distance and size. There must be at least two
    // lanes, as the calculations below divide by count - 1 and subtract 2 from the number of
    // lanes.
    count = std::max(count, m_lanes.size());
    while (m_racers.size() < count) {
        const auto racer = m_racer->Make(Object())->Get<RacerView>();
        racer->Object()->SetSiblingIndex(m_racers.front()->Object()->SiblingIndex());
        // Further racers take over the bodies of the first ones in turn: with five lanes, index 5
        // dresses like 0, and index 6 like 1.
        racer->DressLike(*m_racers[m_racers.size() % m_lanes.size()]);
        m_racers.push_back(racer);
    }
    constexpr float room = 1.4F; // The usual racers are smaller than their lanes.
    // Nine racers on five lanes are 4 / 8 = 0.5 lanes apart and get size 0.7. Six are 0.8 apart
    // and keep size 1, since 1.4 * 0.8 is more than 1.
    const float distance = float(m_lanes.size() - 1) / float(count - 1);
    const float size = std::min(1.F, room * distance);
    for (size_t i = 1; i <= count; ++i) {
        const float place = float(i - 1) * distance;
        // In that case of nine, the fourth is at place 1.5, halfway between lanes 1 and 2. The
        // last is at place 4; the limit keeps him between lanes 3 and 4, at the very end, so
        // behind + 1 stays in range.
        const size_t behind = std::min(size_t(place), m_lanes.size() - 2);
        const auto between = [&](Vector2 RacerView::Lane::* point) {
            const Vector2 from = m_lanes[behind].*point;
            return from + (m_lanes[behind + 1].*point - from) * (place - float(behind));
        };
        using Lane = RacerView::Lane;
        m_racers[i % count]->SetLane({between(&Lane::start), between(&Lane::line), between(&Lane::finished),
                                      between(&Lane::tag), between(&Lane::prize)},
                                     size);
    }
}

void RaceEvolutionMainView::ShowGoal(const RaceProgressModel& race)
{
    Show(m_winGames, !race.IsEarnCoinsRace());
    Show(m_coinGames, race.IsEarnCoinsRace());
    Show(m_regular, !m_controller->ActivePlan()->isWinnersRace);
    Show(m_winners, m_controller->ActivePlan()->isWinnersRace);
    const std::string goal = wording::ShortAmount(race.thresholdItems);
    for (const auto& label : m_goals)
        TollgroveBaseFeature::LocaliseText(label, {goal});
    const int64_t balance = race.UpToGoal(race.racersData.front().balance);
    m_ownFill->SetFill(race.ProgressionOf(balance));
    m_ownProgress->SetText(Format("{0}/{1}", wording::ShortAmount(balance), goal));
    m_controller->TrySetAvatar(m_ownAvatar, 0);
}

Routine RaceEvolutionMainView::MoveRacers()
{
    // Refers into the race, so it is used only before the first wait.
    const auto& data = m_controller->Progress()->racersData;
    const std::vector racers(m_racers.begin(),
                             m_racers.begin() + std::ptrdiff_t(std::min(m_racers.size(), data.size())));
    const auto hasMoved = [](const RacerData& racer) { return racer.balance != racer.previousBalance; };
    const bool isMoving = std::ranges::any_of(data, hasMoved); // If nobody has, the result comes at once.
    // The player can collect the prize meanwhile, and then there is no race any more.
    co_await engine::Seconds(isMoving ? pauseBeforeMoves : 0);
    if (!m_controller->Progress())
        co_return;
    double longest = 0;
    // They run at the same time: runs of 1.8 and 4.8 seconds need a wait of 4.8, not of their sum.
    for (const auto& racer : racers)
        longest = std::max(longest, racer->MoveRacer());
    co_await engine::Seconds(longest);
    if (!m_controller->Progress())
        co_return;
    for (const auto& racer : racers)
        racer->UpdatePostMovingViews();
    co_await engine::Seconds(isMoving ? pauseAfterMoves : 0);
    m_controller->OnRacersMoveEnd();
}

// Has no end of its own and runs until UpdateView stops it. The status is asked anew at each turn,
// so the label can change to "Finished" without another update.
Routine RaceEvolutionMainView::CountDown()
{
    while (true) {
        const bool isRunning = m_controller->Status() == RaceStatus::InProgress;
        m_timer->SetText(isRunning ? wording::TimeLeft(m_controller->RaceRemainingSeconds()) : "Finished");
        co_await engine::NextFullSecond();
    }
}

}

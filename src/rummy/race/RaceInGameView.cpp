/*
 * Shows the race as a banner, either beside the game or beside the results, as m_isEndGameBanner
 * tells. The race controller's events and the start of a match lead to UpdateView, which decides
 * whether the banner shows and which of its parts are on. The standings are a separate view, made
 * when first needed: OpenLeaderboard slides the banner away, and the callback given to that view
 * brings it back. Numbers of the race appear only while HasProgressData holds.
 */
#include "rummy/race/RaceInGameView.h"

#include "cardGames/contests/ContestsController.h"
#include "cardGames/endGame/BesideResults.h"
#include "cardGames/match/MatchLife.h"
#include "common/services/LocalDataController.h"
#include "engine/scene/Members.h"
#include "engine/scene/NextFullSecond.h"
#include "foundation/Wording.h"
#include "rummy/match/MatchServices.h"
#include "rummy/race/RaceLeaderboardView.h"
#include "rummy/race/RaceService.h"
#include "rummy/table/TableView.h"

namespace rummy {

REGISTER_COMPONENT(RaceInGameView, m_leaderboardView, m_isEndGameBanner, OnClick, PostJoinAnimation)

using features::TollgroveBaseFeature;
using features::race::RaceStatus;

namespace {

constexpr float bannerSlideTime = 0.3F;
constexpr float bannerSlideWay = 440;
constexpr float firstLook = 2.5F; // at the standings, in seconds
constexpr float lookAfterMatch = 1.5F;

// The list of contests is renewed up to a minute after one has begun.
bool IsContestRunning()
{
    const auto controller = ContestsController::Instance();
    if (!controller)
        return false;
    // A contest may still be in the future list after its time has come. With a switch at 12:00:00
    // and the clock at 12:00:30, it counts as running here.
    const auto hasBegun = [](const auto& contest) {
        return contest->timeToSwitchStatus <= DateTime::LocalNow();
    };
    return !controller->contests.OngoingContests().empty() ||
           std::ranges::any_of(controller->contests.FutureContests(), hasBegun);
}

// The progress is shown only if it is asked for after each match. Otherwise it would be out of date.
bool IsProgressCurrent()
{
    return LocalDataController::Instance()->GetSettingAsBool("RaceGetProgressOnEndGame", false);
}

}

void RaceInGameView::OnCreated()
{
    m_join = Need("Join");
    m_notIncluded = Need("NotIncluded");
    m_progress = Need("Progress");
    m_place = Need("Place");
    m_collect = Need("Collect");
    m_finished = Need("Finished");
    m_coin = Need("Coin");
    m_winners = Need("Winners");
    m_winsFill = Need<ui::Image>("Progress/Wins");
    m_coinsFill = Need<ui::Image>("Progress/Coins");
    m_timer = Need<ui::LabelBase>("Timer");
    m_progressText = Need<ui::LabelBase>("Progress/Text");
    m_placeText = Need<ui::LabelBase>("Place/Text");
}

void RaceInGameView::OnFirstFrame()
{
    // Taken before the first slide, since Slide works out both of its targets from this place.
    m_shownAt = Object()->LocalPosition().x;
    const auto race = RummyRaceController::Instance();
    // The methods below use the controller without a check. Without one, the banner hides and adds
    // no listeners.
    if (!race)
        return Object()->SetActive(false);
    m_isContestRunning = IsContestRunning();
    MatchLife::RoundStarted.Add(this, [this](const MatchLife::RoundStart& start) {
        if (!start.isFirstRound)
            return;
        m_isContestRunning = IsContestRunning(); // One may have begun since the last match.
        UpdateView();
    });
    race->OnPlanChanged.Add(this, &RaceInGameView::UpdateView);
    race->OnPlanProgressChanged.Add(this, &RaceInGameView::UpdateView);
    race->OnTableConfigsChanged.Add(this, &RaceInGameView::UpdateView);
    race->OnJoinAfterGameSet.Add(this, &RaceInGameView::UpdateView);
    UpdateView();
    // Beside the results, the standings wait for the endgame phase. Beside the game, they open at
    // once for a first look.
    if (m_isEndGameBanner)
        RaceService::Instance()->OnLeaderboardEndgamePhase.Add(
            this, [this] { m_standingsAfterMatch = ShowStandingsAfterMatch(); });
    else if (!Game().IsInReconnect()) // Over a running round it would hide cards.
        OpenLeaderboard(firstLook);
}

bool RaceInGameView::IsShowBanner() const
{
    if (m_isContestRunning)
        return false;
    // A completed race shows only beside the results. A running one shows there too, but beside
    // the game only if this match is included in it.
    switch (RummyRaceController::Instance()->Status()) {
    case RaceStatus::Pending:
        return RummyRaceController::Instance()->IsFeatureButtonActive();
    case RaceStatus::InProgress:
        return m_isEndGameBanner || RummyRaceController::Instance()->IsMatchIncluded();
    case RaceStatus::Completed:
        return m_isEndGameBanner;
    default:
        return false;
    }
}

bool RaceInGameView::HasProgressData() const
{
    return RummyRaceController::Instance()->Progress() && IsProgressCurrent();
}

void RaceInGameView::UpdateView()
{
    const auto race = RummyRaceController::Instance();
    const bool isShown = IsShowBanner();
    Object()->SetActive(isShown);
    // Stopped before the early return, so that a hidden banner has no timer running on. A visible
    // one starts a new countdown below, never a second beside the old.
    m_countdown.Stop();
    if (!isShown)
        return;
    const RaceStatus status = race->Status();
    const bool isRun = status == RaceStatus::InProgress;
    // Entry 0 is the player's own. Null hides both the progress and the place, so neither shows
    // outdated numbers.
    const auto* player = HasProgressData() ? race->TryGetRacer(0) : nullptr;
    m_winners->SetActive(race->ActivePlan()->isWinnersRace);
    m_join->SetActive(status == RaceStatus::Pending);
    m_timer->Object()->SetActive(isRun);
    m_notIncluded->SetActive(race->IsMatchExcluded());
    m_progress->SetActive(player && race->IsMatchIncluded());
    // The place depends on the rivals as well, so it also needs current data about the racers,
    // which the player's own progress doesn't.
    m_place->SetActive(player && race->IsAssignedToRace() && race->AreRacersCurrent());
    m_collect->SetActive(race->HasPrize());
    m_finished->SetActive(status == RaceStatus::Completed && !race->HasPrize());
    if (player)
        ShowProgress();
    if (isRun)
        m_countdown = CountDown();
    if (status == RaceStatus::Pending)
        Get<motion::Animator>()->Play(race->IsJoinAfterGame() ? "BannerNotJoinedIdle" : "BannerJoinedIdle");
}

// The standings lie elsewhere, and each rematch has a new banner beside its results.
void RaceInGameView::OnDestroyed()
{
    if (m_leaderboard)
        m_leaderboard->Object()->Destroy();
}

// The bar moves on from what the player has seen last.
void RaceInGameView::ShowProgress()
{
    const auto& progress = *RummyRaceController::Instance()->Progress();
    const auto& player = progress.racersData.front();
    const int64_t balance = progress.UpToGoal(player.balance);
    // Reads the balance seen last and stores the new one in one step. At first it is -1, and the
    // bar then starts at its final fill. Later, with 3 seen and 5 reached, it moves from the fill
    // for 3 to that for 5.
    const int64_t seen = std::exchange(m_lastSeenBalance, balance);
    const bool isForCoins = progress.IsEarnCoinsRace();
    m_coin->SetActive(isForCoins);
    m_winsFill->Object()->SetActive(!isForCoins);
    m_coinsFill->Object()->SetActive(isForCoins);
    const auto fill = isForCoins ? m_coinsFill : m_winsFill;
    // A count still running on this bar would go on setting the fill against the new one.
    motion::StopAllOf(fill.Get());
    motion::Count(fill.Get(), progress.ProgressionOf(seen < 0 ? balance : seen),
                  progress.ProgressionOf(balance), 1, [fill](double part) { fill->SetFill(float(part)); });
    m_progressText->SetText(
        Format("{0}/{1}", wording::ShortAmount(balance), wording::ShortAmount(progress.thresholdItems)));
    m_placeText->SetText(std::to_string(player.position));
}

Routine RaceInGameView::CountDown()
{
    // The loop has no end of its own. UpdateView stops it through m_countdown.
    while (true) {
        m_timer->SetText(wording::TimeLeft(RummyRaceController::Instance()->RaceRemainingSeconds()));
        co_await engine::NextFullSecond();
    }
}

// --- clicks

void RaceInGameView::OnClick()
{
    const auto race = RummyRaceController::Instance();
    const RaceStatus status = race->Status();
    if (race->IsMatchExcluded())
        return; // The banner says so.
    // The order decides. A running race with current progress opens the standings in both places,
    // where 0 asks for their usual time. Failing that, the banner beside the results opens the
    // popup, and beside the game a pending race plays the clip that leads to PostJoinAnimation.
    if (status == RaceStatus::InProgress && HasProgressData())
        OpenLeaderboard(0);
    else if (m_isEndGameBanner)
        race->OpenRacePopup(false);
    else if (status == RaceStatus::Pending)
        Get<motion::Animator>()->SetTrigger("PlayAnimation");
}

void RaceInGameView::PostJoinAnimation()
{
    RummyRaceController::Instance()->SetJoinAfterGame(true);
}

// --- the standings take the banner's place for a while

Routine RaceInGameView::ShowStandingsAfterMatch()
{
    co_await Until(&BesideResults::IsQuiet);
    // Read only after the wait, as the status may have changed in the meantime.
    const bool isInvitation = RummyRaceController::Instance()->Status() == RaceStatus::Pending;
    if (!isInvitation) // The match has begun with it.
        OpenLeaderboard(lookAfterMatch);
}

void RaceInGameView::OpenLeaderboard(float duration)
{
    const auto table = TableView::Instance();
    const auto race = RummyRaceController::Instance();
    const bool hasStandings = race->IsAssignedToRace() && !race->IsMatchExcluded();
    // A player with standings needs current progress to see them. Without standings, as for an
    // invitation or an excluded match, the view opens even though there is no progress.
    if (!table || !Object()->IsActive() || (hasStandings && !HasProgressData()))
        return;
    // Made once and used again for later looks, since closing only slides it out. OnDestroyed
    // removes it.
    if (!m_leaderboard)
        m_leaderboard = m_leaderboardView->Make<RaceLeaderboardView>(table->LeaderboardContainer());
    Slide(false);
    m_leaderboard->SetData(m_isEndGameBanner);
    // Called when the standings have slid out again. It returns the banner to its place and gives
    // up the voice taken below.
    m_leaderboard->OpenLeaderBoard(WhileAlive(this,
                                              [this] {
                                                  Slide(true);
                                                  m_voice.reset();
                                              }),
                                   duration);
    if (m_isEndGameBanner)
        m_voice = BesideResults::Speak();
}

void RaceInGameView::Slide(bool isShown)
{
    // An unfinished slide would pull at the same coordinate. The target is counted from m_shownAt
    // and not from the present place, so interrupted slides don't add up: shown at 100, the banner
    // hides at 100 - 440 = -340.
    motion::StopAllOf(this);
    motion::Move(this, motion::Axis::X, m_shownAt - (isShown ? 0 : bannerSlideWay), bannerSlideTime)
        .Ease(motion::Ease::InOutCubic);
}

}

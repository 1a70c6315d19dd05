/*
 * Turns the events of a match into calls on the contest's panel. At the start it records the
 * player's rank and points as a baseline in the shared ActiveContest, and later standings are
 * written beside it, so the view can compare the two. One routine, m_step, holds whatever timed
 * opening or closing is pending. Handlers stop it before they change the panel themselves, since a
 * leftover step would open or close the panel at the wrong moment.
 */
#include "rummy/contests/ContestPanelController.h"

#include "cardGames/contests/ContestModelParser.h"
#include "cardGames/contests/ContestsController.h"
#include "cardGames/endGame/EndGameExtraData.h"
#include "common/services/BackgroundController.h"
#include "rummy/contests/ContestPanelView.h"
#include "rummy/models/RummySitAndGoMatch.h"

namespace rummy {

REGISTER_COMPONENT(ContestPanelController, m_contestPanelView, m_afterRankingDelay)

void ContestPanelController::OnCreated()
{
    MatchLife::RoundStarted.Add(this, &ContestPanelController::OnRoundStarted);
    MatchLife::Knocked.Add(this, &ContestPanelController::OnKnocked);
    MatchLife::RoundEnded.Add(this, &ContestPanelController::OnRoundEnded);
    EndOfMatch::Planning.Add(this, &ContestPanelController::OnGameEnded);
    // OnGameEnded hides the button for the results, and here it comes back.
    EndOfMatch::ControlReturned.Add(this, [this] { m_contestPanelView->ShowOpenButton(); });
    BackgroundController::Instance()->OnSessionTimeout.Add(this, [this] { m_contestPanelView->HidePanel(); });
    m_contestPanelView->OnRankingAnimationDone.Add(this, [this] { m_step = CloseAfterRanking(); });
    // Once the player acts on the panel, a pending timed close must not shut it.
    m_contestPanelView->TakenOver.Add(this, [this] { m_step.Stop(); });
    m_contestPanelView->HidePanel();
}

// --- the match

void ContestPanelController::OnRoundStarted(const MatchLife::RoundStart& start)
{
    if (!start.isFirstRound && !start.isReconnect)
        return; // The contest is the same.
    const auto* match = dynamic_cast<const RummySitAndGoMatch*>(start.match.get());
    const auto contest =
        ContestModelParser::ParseStandings(start.startData, ContestsController::Instance()->contests);
    // A match of another type has no variant to tell, so the panel keeps the last one. The call
    // has to precede the assignment of m_step below, because it stops that routine.
    OnGameStarted(contest, match ? int(match->subVariant) : ContestPanelView::sameSubVariant);
    if (contest && !start.isReconnect)
        m_step = OpenAndClosePanel();
}

void ContestPanelController::OnGameStarted(const ContestPointer& contest, int subVariant)
{
    m_step.Stop();
    if (contest) {
        RecordStanding(*contest);
        ActiveContest& active = ContestsController::Instance()->contests.GetActiveContest(contest->id);
        const auto& player = active.currentPlayerInContest;
        // Rank 0 stands for a player who is not in the ranking yet. The results then play an
        // entering animation instead of a move.
        active.startGameRank = player ? player->rank : 0;
        active.startGamePoints = player ? player->points : 0;
    }
    m_contestPanelView->SetData(contest, true, subVariant);
    if (contest) // A rematch may have interrupted the ranking.
        m_contestPanelView->SelectPageToShow();
    // Has no effect when the contest is null, as SetData has just hidden the panel in that case.
    m_contestPanelView->ShowOpenButton();
}

void ContestPanelController::OnRoundEnded(const std::shared_ptr<const EndGameExtraData>& data)
{
    const auto contest =
        data ? ContestModelParser::ParseStandings(data->message, ContestsController::Instance()->contests)
             : nullptr;
    // Without a standing in the message the panel keeps what it shows.
    if (!contest)
        return;
    RecordStanding(*contest);
    // Rummy 51 raises this for the last round too, but only the end of a match brings points.
    if (ContestsController::Instance()->contests.GetActiveContest(contest->id).PointsDelta() == 0) {
        m_step.Stop();
        m_contestPanelView->SetData(contest, true, ContestPanelView::sameSubVariant);
        m_contestPanelView->ShowOpenButton();
    }
}

// Notes the player's entry in the contest's leaderboards, and marks who has moved there.
void ContestPanelController::RecordStanding(Contest& contest)
{
    auto& ranking = contest.contestPlayersMiniLeaderboardRank;
    auto& top3 = contest.contestPlayersMiniLeaderboardTop3;
    ActiveContest& active = ContestsController::Instance()->contests.GetActiveContest(contest.id);
    const auto player = std::ranges::find(ranking, true, &ContestPlayer::isMe);
    active.currentPlayerInContest =
        player == ranking.end() ? std::nullopt : std::optional<ContestPlayer>(*player);
    // The snapshot from the last call goes in and the new one replaces it, so movement is measured
    // from one recorded standing to the next. Both lists keep their own snapshot.
    active.rankPlayerIdsSnapshot =
        ContestsController::SetPlayersRanksMovement(active.rankPlayerIdsSnapshot, ranking, false);
    active.top3PlayerIdsSnapshot =
        ContestsController::SetPlayersRanksMovement(active.top3PlayerIdsSnapshot, top3, false);
}

Routine ContestPanelController::OpenAndClosePanel()
{
    constexpr double delay = 1;
    constexpr double shownFor = 4;
    co_await Seconds(delay);
    m_contestPanelView->SetOpenPanel(true);
    // The four seconds include the slide. If m_step is stopped during this wait, the panel stays
    // open.
    co_await RealSeconds(shownFor);
    m_contestPanelView->SetOpenPanel(false);
}

// It would cover the melds.
void ContestPanelController::OnKnocked()
{
    // Otherwise a knock within the first second would be followed by the panel opening over the
    // melds.
    m_step.Stop();
    m_contestPanelView->SetOpenPanel(false);
    m_contestPanelView->HideOpenButton();
}

// --- the results

void ContestPanelController::OnGameEnded(EndOfMatch::Plan& plan)
{
    m_step.Stop();
    const auto contest =
        ContestModelParser::ParseStandings(plan.data.message, ContestsController::Instance()->contests);
    // Without a paytable in force there is nothing to tell, and a null contest makes the view hide
    // itself and its button.
    if (!contest || !contest->FindActivePaytable())
        return m_contestPanelView->SetData(nullptr, false, ContestPanelView::sameSubVariant);
    m_contestPanelView->SetOpenPanel(false);
    RecordStanding(*contest);
    ContestsController::Instance()->RequestDynamicData();
    m_contestPanelView->SetData(contest, false, ContestPanelView::sameSubVariant);
    m_contestPanelView->HideOpenButton();

    // The animation goes on during the later phases.
    const auto play = [this](const Callback<>& done) {
        m_contestPanelView->StartEndGameAnimation();
        // Reports completion at once, so the plan does not wait for the animation.
        done();
    };
    const auto skip = [this](const Callback<>& done) {
        // A ranking that has begun may go on. One that has not, perhaps because the match brought
        // no points, leaves the panel hidden until the player presses the button.
        if (!m_contestPanelView->PlayedEndGameAnimation())
            m_contestPanelView->HidePanel();
        done();
    };
    plan.phases[EndOfMatch::Position::Contest] = {.play = {this, play}, .skip = {this, skip}};
}

Routine ContestPanelController::CloseAfterRanking()
{
    // Starts when the last text of the ranking has gone. The player can still cancel it by turning
    // a page.
    co_await RealSeconds(m_afterRankingDelay);
    m_contestPanelView->SetOpenPanel(false);
}

}

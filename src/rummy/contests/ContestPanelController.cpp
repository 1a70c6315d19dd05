#include "rummy/contests/ContestPanelController.h"

#include "cardGames/contests/ContestsController.h"
#include "cardGames/endGame/EndGameExtraData.h"
#include "common/services/BackgroundController.h"
#include "rummy/contests/ContestPanelView.h"
#include "rummy/match/MatchServices.h"
#include "rummy/models/RummySitAndGoMatch.h"

namespace rummy {

REGISTER_COMPONENT(ContestPanelController, m_contest_panel_view, m_afterRankingDelay)

void ContestPanelController::OnCreated()
{
    MatchLife::RoundStarted.Add(this, &ContestPanelController::OnRoundStarted);
    MatchLife::Knocked.Add(this, &ContestPanelController::OnKnocked);
    MatchLife::RoundEnded.Add(this, &ContestPanelController::OnRoundEnded);
    EndOfMatch::Planning.Add(this, &ContestPanelController::OnGameEnded);
    EndOfMatch::ControlReturned.Add(this, [this] { m_contest_panel_view->ShowOpenButton(); });
    EndOfMatch::RematchPending.Add(this,
                                   [this](bool isPending) { m_contest_panel_view->SetLocked(isPending); });
    BackgroundController::Instance()->OnSessionTimeout.Add(this,
                                                           [this] { m_contest_panel_view->HidePanel(); });
    m_contest_panel_view->OnRankingAnimationDone.Add(this, [this] { m_step = CloseAfterRanking(); });
    m_contest_panel_view->HidePanel();
}

// --- the match

void ContestPanelController::OnRoundStarted(const MatchLife::RoundStart& start)
{
    if (!start.isFirstRound && !start.isReconnect)
        return; // The contest is the same.
    const auto* match = dynamic_cast<const RummySitAndGoMatch*>(start.match.get());
    OnGameStarted(start.contest, match ? int(match->SubVariant) : ContestPanelView::sameSubVariant);
    if (start.contest && !start.isReconnect)
        m_step = OpenAndClosePanel();
}

void ContestPanelController::OnGameStarted(const ContestPointer& contest, int subVariant)
{
    m_step.Stop();
    if (contest) {
        RecordStanding(*contest);
        ActiveContest& active = Models().m_contestList->GetActiveContest(contest->m_id);
        const auto& player = active.m_current_player_in_contest;
        active.m_startGameRank = player ? player->m_rank : 0;
        active.m_startGamePoints = player ? player->m_points : 0;
    }
    m_contest_panel_view->SetData(contest, true, subVariant);
    m_contest_panel_view->ShowOpenButton();
}

void ContestPanelController::OnRoundEnded(const std::shared_ptr<const EndGameExtraData>& data)
{
    if (!data || !data->m_contest)
        return;
    RecordStanding(*data->m_contest);
    // Rummy 51 raises this for the last round too, but only the end of a match brings points.
    if (Models().m_contestList->GetActiveContest(data->m_contest->m_id).PointsDelta() == 0) {
        m_step.Stop();
        m_contest_panel_view->SetData(data->m_contest, true, ContestPanelView::sameSubVariant);
        m_contest_panel_view->ShowOpenButton();
    }
}

// Notes the player's entry in the contest's leaderboards, and marks who has moved there.
void ContestPanelController::RecordStanding(Contest& contest)
{
    auto& ranking = contest.m_contest_players_mini_leaderboard_rank;
    auto& top3 = contest.m_contest_players_mini_leaderboard_top3;
    ActiveContest& active = Models().m_contestList->GetActiveContest(contest.m_id);
    const auto player = std::ranges::find(ranking, true, &ContestPlayer::m_isMe);
    active.m_current_player_in_contest =
        player == ranking.end() ? std::nullopt : std::optional<ContestPlayer>(*player);
    active.m_rank_player_ids_snapshot =
        ContestsController::SetPlayersRanksMovement(active.m_rank_player_ids_snapshot, ranking, false);
    active.m_top3_player_ids_snapshot =
        ContestsController::SetPlayersRanksMovement(active.m_top3_player_ids_snapshot, top3, false);
}

Routine ContestPanelController::OpenAndClosePanel()
{
    constexpr double delay = 1;
    constexpr double shownFor = 4;
    co_await Seconds(delay);
    m_contest_panel_view->SetOpenPanel(true);
    co_await RealSeconds(shownFor);
    m_contest_panel_view->SetOpenPanel(false);
}

// It would cover the melds.
void ContestPanelController::OnKnocked()
{
    m_contest_panel_view->SetOpenPanel(false);
    m_step = HideAfterKnock();
}

Routine ContestPanelController::HideAfterKnock()
{
    co_await Seconds(1);
    m_contest_panel_view->HidePanel();
}

// --- the results

void ContestPanelController::OnGameEnded(EndOfMatch::Plan& plan)
{
    m_step.Stop();
    const auto& contest = plan.data.m_contest;
    if (!contest || !contest->FindActivePaytable())
        return m_contest_panel_view->SetData(nullptr, false, ContestPanelView::sameSubVariant);
    m_contest_panel_view->SetOpenPanel(false);
    RecordStanding(*contest);
    m_contest_panel_view->SetData(contest, false, ContestPanelView::sameSubVariant);
    m_contest_panel_view->HideOpenButton();

    // The animation goes on during the later phases.
    const auto play = [this](const Callback<>& done) {
        m_contest_panel_view->StartEndGameAnimation();
        done();
    };
    const auto skip = [this](const Callback<>& done) {
        if (!m_contest_panel_view->PlayedEndGameAnimation())
            m_contest_panel_view->HidePanel();
        done();
    };
    plan.phases[EndOfMatch::Position::Contest] = {.play = {this, play}, .skip = {this, skip}};
}

Routine ContestPanelController::CloseAfterRanking()
{
    co_await RealSeconds(m_afterRankingDelay);
    m_contest_panel_view->SetOpenPanel(false);
}

}

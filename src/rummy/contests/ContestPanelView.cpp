#include "rummy/contests/ContestPanelView.h"

#include "cardGames/contests/ContestSounds.h"
#include "cardGames/contests/ContestWidgets.h"
#include "cardGames/contests/PaytableView.h"
#include "cardGames/endGame/BesideResults.h"
#include "foundation/Wording.h"
#include "rummy/contests/ContestPanelPages.h"
#include "rummy/match/MatchServices.h"

#include "engine/motion/Tween.h"

namespace rummy {

REGISTER_COMPONENT(ContestPanelView, m_anim, m_pool_prize, m_contestTimerView, m_intro_page, m_info_page,
                   m_paytable_page, m_paytable, m_top3_page, m_rank_page, m_points_tooltip, m_points, m_panel,
                   m_open_button, m_trophy, m_rank_bg, m_rank, m_up, m_down, BT_ShowContestPanel,
                   BT_HideContestPanel, InfoClicked, OpenPaytableClicked, TOP3Clicked, RankClicked,
                   SelectPageToShow, Trigger_SetData, Trigger_Play_Sound)

namespace {

using Ease = motion::Ease;

// left of the screen's edge
constexpr float panelHiddenAt = -400;
constexpr float buttonHiddenAt = -200;
constexpr double slideTime = 0.3;
// In the results it stands below the player's portrait.
constexpr float heightAtTable = 30;
constexpr float heightInResults = -92;

}

const ActiveContest& ContestPanelView::Standing() const
{
    return Models().m_contestList->GetActiveContest(m_contest->m_id);
}

int ContestPanelView::Rank() const
{
    const auto& player = Standing().m_current_player_in_contest;
    return player ? player->m_rank : 0;
}

void ContestPanelView::SetData(const std::shared_ptr<Contest>& contest, bool duringGame, int subVariant)
{
    m_contest = contest;
    m_duringGame = m_showsTooltip = duringGame;
    m_panel->SetAnchoredPosition(
        {m_panel->AnchoredPosition().x, duringGame ? heightAtTable : heightInResults});
    m_tellPoints.Stop();
    m_points_tooltip->SetActive(false);
    if (!contest)
        return HidePanel();
    if (duringGame) {
        m_endGameAnimationPlayed = false;
        m_started_with_2_players = contest->m_contest_players_mini_leaderboard_rank.size() == 2;
        m_anim->Play("None");
    }
    m_contestTimerView->SetData(contest);
    m_pool_prize->SetData(contest);
    m_info_page->SetData(*contest);
    m_info_page->SetMatchInfo(subVariant);
    m_intro_page->SetData(*contest);
    m_paytable->SetData(*contest);
    m_top3_page->SetData(*contest);
    // After the match its rows keep the old standing until the clip has moved them.
    m_rank_page->SetData(*contest, duringGame);
    FillOpenButton();
}

// --- the open button

void ContestPanelView::FillOpenButton()
{
    const auto& player = Standing().m_current_player_in_contest;
    m_trophy->SetActive(!player);
    m_rank_bg->SetActive(player.has_value());
    if (!player)
        return;
    m_rank->SetText(std::to_string(player->m_rank));
    m_up->SetActive(player->m_rank_movement == ContestPlayer::RankMovement::Up);
    m_down->SetActive(player->m_rank_movement == ContestPlayer::RankMovement::Down);
}

void ContestPanelView::ShowOpenButton()
{
    if (!m_contest || std::exchange(m_hasOpenButton, true))
        return;
    m_open_button->SetActive(true);
    motion::MoveAnchored(m_open_button, motion::Axis::X, m_isOpen ? buttonHiddenAt : 0, slideTime);
    motion::Fade(m_open_button, 1, 0.4).From(0);
}

void ContestPanelView::HideOpenButton()
{
    m_hasOpenButton = false;
    m_open_button->SetActive(false);
}

void ContestPanelView::BT_ShowContestPanel()
{
    if (m_isLocked)
        return;
    if (!m_duringGame && !m_endGameAnimationPlayed)
        return PlayRanking();
    SetOpenPanel(true);
}

// --- sliding

void ContestPanelView::SetOpenPanel(bool visible)
{
    if (!m_contest || m_isOpen == visible)
        return;
    m_isOpen = visible;
    if (visible)
        SelectPageToShow();
    if (!m_duringGame)
        BesideResults::LeftSideNeeded.Raise(visible);
    ContestSounds::Trigger_Slide();
    motion::MoveAnchored(m_open_button, motion::Axis::X, visible ? buttonHiddenAt : 0, slideTime)
        .Ease(visible ? Ease::InQuad : Ease::OutQuad);
    m_panel->SetActive(true);
    motion::MoveAnchored(m_panel, motion::Axis::X, visible ? 0 : panelHiddenAt, slideTime)
        .Ease(visible ? Ease::OutQuad : Ease::InQuad)
        .Then(this, [this, visible] {
            m_panel->SetActive(visible);
            if (!visible)
                m_voice.reset();
            if (visible && std::exchange(m_showsTooltip, false))
                m_rank_page->Button_Tooltip_Clicked();
        });
}

void ContestPanelView::HidePanel()
{
    HideOpenButton();
    m_tellPoints.Stop();
    m_voice.reset();
    if (std::exchange(m_isOpen, false) && !m_duringGame)
        BesideResults::LeftSideNeeded.Raise(false);
    motion::MoveAnchored(m_panel, motion::Axis::X, panelHiddenAt, 0);
    m_panel->SetActive(false);
}

// --- the pages

void ContestPanelView::ShowPage(Pages page)
{
    m_intro_page->Object()->SetActive(page == Pages::Intro || page == Pages::Entering);
    m_info_page->Object()->SetActive(page == Pages::Info);
    m_paytable_page->SetActive(page == Pages::Paytable);
    m_top3_page->Object()->SetActive(page == Pages::Top3);
    m_rank_page->Object()->SetActive(page == Pages::Rank || page == Pages::Entering);
    if (page == Pages::Intro)
        m_anim->Play("Before_First_Game");
}

void ContestPanelView::SelectPageToShow()
{
    constexpr int ranksOfLeaders = 3;
    const int rank = Rank();
    ShowPage(rank == 0 ? Pages::Intro : m_duringGame && rank <= ranksOfLeaders ? Pages::Top3 : Pages::Rank);
}

// --- the results

void ContestPanelView::StartEndGameAnimation()
{
    if (m_contest && Standing().PointsDelta() > 0)
        PlayRanking();
}

void ContestPanelView::PlayRanking()
{
    m_endGameAnimationPlayed = true;
    BesideResults::Speaking = m_voice = std::make_shared<int>();
    SetOpenPanel(true);
    if (Rank() == 0)
        return;
    const std::string animation = RankingAnimation();
    ShowPage(Standing().m_startGameRank == 0 ? Pages::Entering : Pages::Rank);
    if (animation == "Contest_Placement_Small_up_normal")
        m_rank_page->SetFakeData(*m_contest);
    else if (animation == "None")
        m_rank_page->SetPlayersData(*m_contest);
    m_anim->Play(animation);
    if (Standing().PointsDelta() > 0)
        m_tellPoints = TooltipAnimationsOnEndGame();
}

// Tells one after the other what the player has scored, the next prize and the new rank.
Routine ContestPanelView::TooltipAnimationsOnEndGame()
{
    constexpr double COUNTER_ANIM_TIME = 1.4;
    constexpr double textTime = 2.5;
    const auto points = double(Standing().PointsDelta());

    m_points_tooltip->SetActive(true);
    ContestSounds::Trigger_NumberGrowing();
    const double start = Clock::Now();
    for (double part = 0; part < 1;) {
        part = std::min(1.0, (Clock::Now() - start) / COUNTER_ANIM_TIME);
        m_points->SetText("+" + wording::Amount(int64_t(points * part)) + "\npoints");
        co_await NextFrame();
    }
    if (const ContestPaytableLine* next = m_contest->FindNextRankAndPrize(Rank())) {
        co_await RealSeconds(textTime);
        m_points->SetText(Format("Rank {0}\nwins\n<sprite=1>{1}", next->m_maxRank,
                                 wording::ShortAmount(m_contest->CalculatePrize(*next))));
        ContestSounds::Trigger_TooltipAppear();
    }
    if (Rank() != Standing().m_startGameRank) {
        co_await RealSeconds(textTime);
        m_points->SetText(Format("Your rank\n<size=48>{0}", Rank()));
        ContestSounds::Trigger_TooltipAppear();
    }
    co_await RealSeconds(textTime);
    m_points_tooltip->SetActive(false);
    OnRankingAnimationDone.Raise();
}

std::string ContestPanelView::RankingAnimation() const
{
    const size_t players = m_contest->m_contest_players_mini_leaderboard_rank.size();
    const int rank = Rank();
    const int before = Standing().m_startGameRank;
    const bool isFirst = rank == 1;
    if (players == 1)
        return before == 0 ? "Entering_The_Contest_Rank1_empty" : "Contest_Placement_Rank1_empty";
    if (before == 0) {
        if (players == 2)
            return isFirst ? "Entering_The_Contest_Rank1_outof2" : "Entering_The_Contest_Rank2_outof2";
        return isFirst ? "Entering_The_Contest_Rank1_outof3" : "Entering_The_Contest";
    }
    if (players == 2)
        return isFirst ? "Contest_Placement_Rank1_outof2" : "Contest_Placement_Rank2_outof2";
    if (rank > before)
        return "None";
    if (rank == before)
        return isFirst ? "Contest_Placement_Nomove_Rank1" : "Contest_Placement_Nomove";
    if (m_started_with_2_players)
        return isFirst ? "Contest_Placement_Rank1_2to3" : "Contest_Placement_2to3";
    if (before == rank + 1)
        return isFirst ? "Contest_Placement_Small_up" : "Contest_Placement_Small_up_normal";
    return isFirst ? "Contest_Placement_Rank1" : "Contest_Placement";
}

void ContestPanelView::Trigger_SetData()
{
    m_rank_page->SetPlayersData(*m_contest);
}

void ContestPanelView::Trigger_Play_Sound(const std::string& soundName)
{
    static const std::map<std::string_view, const SoundsController::Cue*> cues{
        {"Bounce", &ContestSounds::Trigger_Bounce},
        {"NumberGrowing", &ContestSounds::Trigger_NumberGrowing},
        {"SnapToPosition", &ContestSounds::Trigger_SnapToPosition},
        {"SmallTrail", &ContestSounds::Trigger_SmallTrail},
        {"SmallWin", &ContestSounds::Trigger_SmallWin},
        {"BigWin", &ContestSounds::Trigger_BigWing},
        {"Enter", &ContestSounds::Trigger_Enter},
        {"BounceX3", &ContestSounds::Trigger_BounceX3},
        {"ShootUp", &ContestSounds::Trigger_ShootUp},
        {"SwitchPlaces", &ContestSounds::Trigger_SwitchPlaces},
        {"Slide", &ContestSounds::Trigger_Slide},
        {"TooltipAppear", &ContestSounds::Trigger_TooltipAppear},
    };
    if (const auto cue = cues.find(soundName); cue != cues.end())
        (*cue->second)();
}

}

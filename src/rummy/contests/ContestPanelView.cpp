/*
 * Slides the contest's panel in and out, chooses its page and plays the ranking after a match.
 * SetData has to come first, since most other calls either do nothing without a contest or rely on
 * having one. It also sets whether the match is still on, which decides the page and whether the
 * button opens the panel plainly or starts the ranking. Ranks and points come from the shared
 * ActiveContest, which the caller must update before SetData. The ranking runs as a clip and a
 * routine side by side, and the end of the routine raises OnRankingAnimationDone.
 */
#include "rummy/contests/ContestPanelView.h"

#include "cardGames/contests/ContestSounds.h"
#include "cardGames/contests/ContestWidgets.h"
#include "cardGames/contests/ContestsController.h"
#include "cardGames/contests/PaytableView.h"
#include "cardGames/endGame/BesideResults.h"
#include "foundation/Wording.h"
#include "rummy/contests/ContestPanelPages.h"

#include "engine/motion/Tween.h"

namespace rummy {

REGISTER_COMPONENT(ContestPanelView, m_anim, m_poolPrize, m_contestTimerView, m_introPage, m_infoPage,
                   m_paytablePage, m_paytable, m_top3Page, m_rankPage, m_pointsTooltip, m_points, m_panel,
                   m_openButton, m_trophy, m_rankBg, m_rank, m_up, m_down, OnShowContestPanel,
                   OnHideContestPanel, OnInfoClick, OnOpenPaytable, OnTOP3Click, OnRankClick,
                   SelectPageToShow, RefreshPlayers, PlaySound)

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

// Needs m_contest, so callers have to make sure that there is one.
const ActiveContest& ContestPanelView::Standing() const
{
    return ContestsController::Instance()->contests.GetActiveContest(m_contest->id);
}

int ContestPanelView::Rank() const
{
    const auto& player = Standing().currentPlayerInContest;
    return player ? player->rank : 0;
}

void ContestPanelView::SetData(const std::shared_ptr<Contest>& contest, bool duringGame, int subVariant)
{
    m_contest = contest;
    m_duringGame = m_showsTooltip = duringGame;
    m_panel->SetAnchoredPosition(
        {m_panel->AnchoredPosition().x, duringGame ? heightAtTable : heightInResults});
    // A rematch can arrive while the points are still being told.
    m_tellPoints.Stop();
    m_pointsTooltip->SetActive(false);
    if (!contest)
        return HidePanel();
    if (duringGame) {
        m_endGameAnimationPlayed = false;
        // Kept for RankingAnimation, which has a separate clip for a ranking that has grown from
        // two players to three.
        m_startedWith2Players = contest->contestPlayersMiniLeaderboardRank.size() == 2;
        // Leaves the pose in which the last ranking clip ended.
        m_anim->Play("None");
    }
    m_contestTimerView->SetData(contest);
    m_poolPrize->SetData(contest);
    m_infoPage->SetData(*contest);
    if (subVariant != sameSubVariant)
        m_subVariant = subVariant;
    // Repeated even for an unchanged variant, because the page's SetData has just put the
    // contest's own factors back.
    m_infoPage->SetMatchInfo(m_subVariant);
    m_introPage->SetData(*contest);
    m_paytable->SetData(*contest);
    m_top3Page->SetData(*contest);
    // After the match its rows keep the old standing until the clip has moved them.
    m_rankPage->SetData(*contest, duringGame);
    FillOpenButton();
}

// --- the open button

void ContestPanelView::FillOpenButton()
{
    const auto& player = Standing().currentPlayerInContest;
    m_trophy->SetActive(!player);
    m_rankBg->SetActive(player.has_value());
    if (!player)
        return;
    m_rank->SetText(std::to_string(player->rank));
    m_up->SetActive(player->rankMovement == ContestPlayer::RankMovement::Up);
    m_down->SetActive(player->rankMovement == ContestPlayer::RankMovement::Down);
}

void ContestPanelView::ShowOpenButton()
{
    // The order matters: without a contest the flag stays false, so a later call can still show
    // the button.
    if (!m_contest || std::exchange(m_hasOpenButton, true))
        return;
    m_openButton->SetActive(true);
    // While the panel is open the button waits beyond the edge, and slides in when the panel
    // closes.
    motion::MoveAnchored(m_openButton, motion::Axis::X, m_isOpen ? buttonHiddenAt : 0, 0);
    motion::Fade(m_openButton, 1, 0.4).From(0);
}

void ContestPanelView::HideOpenButton()
{
    m_hasOpenButton = false;
    m_openButton->SetActive(false);
}

void ContestPanelView::OnShowContestPanel()
{
    // If the match brought no points, or its ranking was skipped, the first press in the results
    // plays the ranking. Later presses just open the panel.
    if (!m_duringGame && !m_endGameAnimationPlayed)
        return PlayRanking();
    SetOpenPanel(true);
}

void ContestPanelView::OnHideContestPanel()
{
    TakenOver.Raise();
    // The stopped routine does not raise OnRankingAnimationDone, so no timed close follows.
    m_tellPoints.Stop();
    m_pointsTooltip->SetActive(false);
    SetOpenPanel(false);
}

// --- sliding

void ContestPanelView::SetOpenPanel(bool visible)
{
    if (!m_contest || m_isOpen == visible)
        return;
    // Set before the slide ends, so a repeated call during the slide does nothing.
    m_isOpen = visible;
    if (visible)
        SelectPageToShow();
    ContestSounds::triggerSlide();
    // A button that appears while the slate opens must not be seen sliding away.
    motion::MoveAnchored(m_openButton, motion::Axis::X, visible ? buttonHiddenAt : 0,
                         m_hasOpenButton ? slideTime : 0)
        .Ease(visible ? Ease::InQuad : Ease::OutQuad);
    // Has to be active for its slide to be seen, also on the way out. It is switched off when the
    // slide has ended.
    m_panel->SetActive(true);
    motion::MoveAnchored(m_panel, motion::Axis::X, visible ? 0 : panelHiddenAt, slideTime)
        .Ease(visible ? Ease::OutQuad : Ease::InQuad)
        .Then(this, [this, visible] {
            m_panel->SetActive(visible);
            if (!visible)
                m_voice.reset();
            // Opens the tooltip at the first look after SetData during a match. The exchange
            // clears the flag, so later openings leave the tooltip to the player.
            if (visible && std::exchange(m_showsTooltip, false))
                m_rankPage->OnTooltipClick();
        });
}

// Closes at once, without slide or sound, and works without a contest too. The contest is kept, so
// ShowOpenButton can bring the button back.
void ContestPanelView::HidePanel()
{
    HideOpenButton();
    m_tellPoints.Stop();
    m_voice.reset();
    m_isOpen = false;
    motion::MoveAnchored(m_panel, motion::Axis::X, panelHiddenAt, 0);
    m_panel->SetActive(false);
}

// --- the pages

void ContestPanelView::ShowPage(Pages page)
{
    // While the player enters the ranking, the intro and the rank page are both active, as the
    // clip leads from one to the other.
    m_introPage->Object()->SetActive(page == Pages::Intro || page == Pages::Entering);
    m_infoPage->Object()->SetActive(page == Pages::Info);
    m_paytablePage->SetActive(page == Pages::Paytable);
    m_top3Page->Object()->SetActive(page == Pages::Top3);
    m_rankPage->Object()->SetActive(page == Pages::Rank || page == Pages::Entering);
    if (page == Pages::Intro)
        m_anim->Play("Before_First_Game");
}

void ContestPanelView::SelectPageToShow()
{
    constexpr int ranksOfLeaders = 3;
    const int rank = Rank();
    // During a match ranks 1 to 3 open the leaders. After it the same player gets the rank page,
    // where the ranking is played.
    ShowPage(rank == 0 ? Pages::Intro : m_duringGame && rank <= ranksOfLeaders ? Pages::Top3 : Pages::Rank);
}

// --- the results

void ContestPanelView::StartEndGameAnimation()
{
    // Otherwise the animation does not count as played, which the controller asks for when it
    // skips this phase.
    if (m_contest && Standing().PointsDelta() > 0)
        PlayRanking();
}

void ContestPanelView::PlayRanking()
{
    m_endGameAnimationPlayed = true;
    m_voice = BesideResults::Speak();
    // This selects a page by itself, so the page for the clip has to be set afterwards. For a
    // player without a rank the intro page it has chosen stays.
    SetOpenPanel(true);
    if (Rank() == 0)
        return;
    const std::string animation = RankingAnimation();
    ShowPage(Standing().startGameRank == 0 ? Pages::Entering : Pages::Rank);
    // This clip swaps the player with the one just overtaken, so the rows must begin with the
    // ranks from before. With "None" nothing moves, and the rows get the current standing at once.
    if (animation == "Contest_Placement_Small_up_normal")
        m_rankPage->SetFakeData(*m_contest);
    else if (animation == "None")
        m_rankPage->SetPlayersData(*m_contest);
    m_anim->Play(animation);
    // Without points there is nothing to tell and no end to report, so the panel stays open until
    // the player closes it.
    if (Standing().PointsDelta() > 0)
        m_tellPoints = TooltipAnimationsOnEndGame();
}

// Tells one after the other what the player has scored, the next prize and the new rank.
Routine ContestPanelView::TooltipAnimationsOnEndGame()
{
    constexpr double counterAnimTime = 1.4;
    constexpr double textTime = 5;
    const auto points = double(Standing().PointsDelta());

    m_pointsTooltip->SetActive(true);
    ContestSounds::triggerNumberGrowing();
    const double start = Clock::Now();
    for (double part = 0; part < 1;) {
        // Follows the clock and not the number of frames. Halfway through, 50 points read "+25
        // points". The limit of 1 makes the last step show the exact sum and ends the loop.
        part = std::min(1.0, (Clock::Now() - start) / counterAnimTime);
        m_points->SetText("+" + wording::Count(int64_t(points * part), "point"));
        co_await NextFrame();
    }
    // Each further text first waits until the one before has been up for five seconds. A text that
    // does not apply is left out together with its wait, so the whole takes between 6.4 and 16.4
    // seconds.
    if (const ContestPaytableLine* next = m_contest->FindNextRankAndPrize(Rank())) {
        co_await RealSeconds(textTime);
        m_points->SetText(Format("Place {0} wins\n<sprite=1>{1}\nright now", next->maxRank,
                                 wording::ShortAmount(m_contest->CalculatePrize(*next))));
        ContestSounds::triggerTooltipAppear();
    }
    if (Rank() != Standing().startGameRank) {
        co_await RealSeconds(textTime);
        m_points->SetText(Format("Your place\n<size=48>{0}", Rank()));
        ContestSounds::triggerTooltipAppear();
    }
    co_await RealSeconds(textTime);
    m_pointsTooltip->SetActive(false);
    // Reached if nothing has stopped the routine. The controller then closes the panel after its
    // delay.
    OnRankingAnimationDone.Raise();
}

// Picks the clip by how many players the short ranking holds and by the rank before and after. The
// order of the checks matters, because each one relies on the cases above it being gone. With
// three players, a move from 7 to 5 gives "Contest_Placement", from 6 to 5
// "Contest_Placement_Small_up_normal", and from 2 to 1 "Contest_Placement_Small_up".
std::string ContestPanelView::RankingAnimation() const
{
    const size_t players = m_contest->contestPlayersMiniLeaderboardRank.size();
    const int rank = Rank();
    const int before = Standing().startGameRank;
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
    // A larger number is a worse place. A fall from 5 to 7 is not animated.
    if (rank > before)
        return "None";
    if (rank == before)
        return isFirst ? "Contest_Placement_Nomove_Rank1" : "Contest_Placement_Nomove";
    if (m_startedWith2Players)
        return isFirst ? "Contest_Placement_Rank1_2to3" : "Contest_Placement_2to3";
    if (before == rank + 1)
        return isFirst ? "Contest_Placement_Small_up" : "Contest_Placement_Small_up_normal";
    return isFirst ? "Contest_Placement_Rank1" : "Contest_Placement";
}

void ContestPanelView::RefreshPlayers()
{
    // Replaces the old ranks, including those from SetFakeData, at the moment the clip has chosen.
    m_rankPage->SetPlayersData(*m_contest);
}

void ContestPanelView::PlaySound(const std::string& soundName)
{
    static const std::map<std::string_view, const SoundsController::Cue*> cues{
        {"Bounce", &ContestSounds::triggerBounce},
        {"NumberGrowing", &ContestSounds::triggerNumberGrowing},
        {"SnapToPosition", &ContestSounds::triggerSnapToPosition},
        {"SmallTrail", &ContestSounds::triggerSmallTrail},
        {"SmallWin", &ContestSounds::triggerSmallWin},
        {"BigWin", &ContestSounds::triggerBigWing},
        {"Enter", &ContestSounds::triggerEnter},
        {"BounceX3", &ContestSounds::triggerBounceX3},
        {"ShootUp", &ContestSounds::triggerShootUp},
        {"SwitchPlaces", &ContestSounds::triggerSwitchPlaces},
        {"Slide", &ContestSounds::triggerSlide},
        {"TooltipAppear", &ContestSounds::triggerTooltipAppear},
    };
    // A name that is not in the table plays nothing.
    if (const auto cue = cues.find(soundName); cue != cues.end())
        (*cue->second)();
}

}

/*
 * Fills the pages of the contest's panel: how to enter, the score factors, the leaders, and the
 * player between the neighbours in rank. The pages read the lists from the Contest they are given,
 * and the player's own rank from the ActiveContest with the same id. They keep no contest, so the
 * panel has to pass it again after each change. On the info page SetData has to come before
 * SetMatchInfo, which adjusts what it has set.
 */
#include "rummy/contests/ContestPanelPages.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/avatars/MAvatarView.h"
#include "cardGames/contests/ContestRowLeaderboardView.h"
#include "cardGames/contests/ContestSounds.h"
#include "cardGames/contests/ContestsController.h"
#include "common/base/FormatUtils.h"
#include "rummy/models/RummyTableFilterData.h"

#include "engine/motion/Tween.h"

namespace rummy {

REGISTER_COMPONENT(ContestPanelIntroPageView, m_text, m_avatar)
REGISTER_COMPONENT(ContestPanelInfoPageView, m_wins, m_lose, m_badgeItem, m_wild, m_wilder, m_downText)
REGISTER_COMPONENT(ContestPanelTop3PageView, m_players, m_rankingButton)
REGISTER_COMPONENT(ContestPanelRankView, m_playerBoxFollowing, m_playerBoxMe, m_playerBoxPrior, m_buttons,
                   m_tooltip, m_tooltipContainer, OnTooltipClick)

namespace {

using Row = Ref<ContestRowLeaderboardView>;

const ActiveContest& Standing(const Contest& contest)
{
    return ContestsController::Instance()->contests.GetActiveContest(contest.id);
}

// Returns 0 for a player without an entry, so callers can compare ranks without a separate check.
int RankOf(const ActiveContest& active)
{
    return active.currentPlayerInContest ? active.currentPlayerInContest->rank : 0;
}

struct Factors {
    float win = 0;
    float loss = 0;
};

// Returns those of the tables that multiply the score. At all others the contest's own count.
std::optional<Factors> FactorsAt(SubVariant kind)
{
    // The loss factor is half the win factor in each case. With a buy-in of 100, a C4P table
    // counts 400 for a win and 200 for a loss.
    switch (kind) {
    case SubVariant::C4P:
    case SubVariant::C4PQ:
        return Factors{4, 2};
    case SubVariant::C4P2:
        return Factors{5, 2.5F};
    case SubVariant::C4P3:
        return Factors{6, 3};
    default:
        return std::nullopt;
    }
}

void Fill(const Row& row, const Contest& contest, const ContestPlayer* player)
{
    row->Object()->SetActive(player != nullptr);
    if (player)
        row->SetData(contest, *player);
}

}

std::string HowToEnter(const Contest& contest)
{
    // With a loss factor of 0 a lost match brings no points, so it takes a win to get into the
    // ranking.
    return contest.loseFactor != 0 ? "Finish one match to enter" : "Win one match to enter";
}

void ContestPanelIntroPageView::SetData(const Contest& contest)
{
    m_avatar->SetAvatarModel(MAvatarController::PlayerAvatar());
    m_text->SetText(HowToEnter(contest));
}

// --- the rules

void ContestPanelInfoPageView::SetData(const Contest& contest)
{
    ShowFactors(contest.winFactor, contest.loseFactor);
    const auto* filter = dynamic_cast<const RummyTableFilterData*>(contest.tableFilterData.get());
    m_badgeItem->SetActive(filter && filter->gameType == GameType::Gin);
    // The result is used without a check, here and below, so FactorsAt must keep its cases for C4P
    // and C4P2.
    m_wild->SetText(Format(m_wild->Pattern(), FactorsAt(SubVariant::C4P)->win));
    m_wilder->SetText(Format(m_wilder->Pattern(), FactorsAt(SubVariant::C4P2)->win));
}

void ContestPanelInfoPageView::ShowFactors(float win, float loss)
{
    m_wins->SetText(Format("Buy-in <size=40>×{0}</size>", win));
    m_lose->SetText(Format("Buy-in <size=40>×{0}</size>", loss));
}

void ContestPanelInfoPageView::SetMatchInfo(int subVariant)
{
    // The variant is still unknown, so the contest's own factors stay.
    if (subVariant < 0)
        return;
    const bool isPlain = SubVariant(subVariant) == SubVariant::Regular;
    // Compares by value and so depends on the order of the enumerators. The badge is not switched
    // on again here, as that is the task of SetData.
    if (subVariant >= int(SubVariant::C4P2))
        m_badgeItem->SetActive(false);
    // Advertises tables that multiply by more than this one. A regular table points to the wild
    // ones, and a C4P table just to the wilder ones.
    m_wild->Object()->SetActive(isPlain);
    m_downText->SetText(Format("{0} tables multiply your score.", isPlain ? "Wild" : "Wilder"));
    if (const auto factors = FactorsAt(SubVariant(subVariant)))
        ShowFactors(factors->win, factors->loss);
}

// --- the leaders

void ContestPanelTop3PageView::SetData(const Contest& contest)
{
    const auto& leaders = contest.contestPlayersMiniLeaderboardTop3;
    // There may be fewer leaders than rows, and the rows left over are hidden.
    for (size_t i = 0; i < m_players.size(); ++i)
        Fill(m_players[i], contest, i < leaders.size() ? &leaders[i] : nullptr);
    // With three rows the button appears from rank 4 on. Rank 0 does not show it either.
    m_rankingButton->SetActive(RankOf(Standing(contest)) > int(m_players.size()));
}

// --- the player's rank

void ContestPanelRankView::SetData(const Contest& contest, bool duringGame)
{
    m_buttons->SetActive(duringGame);
    ResetTooltip();
    // After a match the rows are left alone, because the panel's clip decides when the new
    // standing appears.
    if (duringGame)
        SetPlayersData(contest);
}

void ContestPanelRankView::SetPlayersData(const Contest& contest)
{
    const auto& players = contest.contestPlayersMiniLeaderboardRank;
    const auto at = [&](size_t index) { return index < players.size() ? &players[index] : nullptr; };
    const int rank = RankOf(Standing(contest));
    // The list runs from the better rank to the worse. Normally the player is in the middle, at
    // index 1. A leader has nobody above and is at index 0, so the following box takes index 1
    // instead.
    const bool isFirst = rank == 1 || players.size() == 1;
    Fill(m_playerBoxMe, contest, at(isFirst ? 0 : 1));
    Fill(m_playerBoxFollowing, contest, at(isFirst ? 1 : 0));
    Fill(m_playerBoxPrior, contest, at(2));
    // Neither a leader nor a player without a rank has a next prize to reach. The empty text then
    // keeps the tooltip from opening.
    const ContestPaytableLine* next = rank > 1 ? contest.FindNextRankAndPrize(rank) : nullptr;
    if (next)
        m_tooltip->SetText(
            Format(next->isLast ? "Reach place {0} to win coins." : "Reach place {0} for a bigger prize.",
                   next->maxRank));
    else
        m_tooltip->SetText("");
}

void ContestPanelRankView::SetFakeData(const Contest& contest)
{
    // Works on a copy, so the contest keeps the true ranks. It needs at least three entries with
    // the player at index 1. After a move from 6 to 5 the true rows are 4, 5, 6, and this shows 4,
    // 6, 5.
    auto players = contest.contestPlayersMiniLeaderboardRank;
    ++players[1].rank;
    --players[2].rank;
    Fill(m_playerBoxFollowing, contest, &players[0]);
    Fill(m_playerBoxMe, contest, &players[1]);
    Fill(m_playerBoxPrior, contest, &players[2]);
}

void ContestPanelRankView::OnTooltipClick()
{
    // A second press closes the tooltip early. The panel also calls this after sliding in,
    // whichever page is open, hence the check that this page is shown.
    if (m_tooltipContainer->IsActive())
        ResetTooltip();
    else if (!m_tooltip->Text().empty() && Object()->IsShown())
        m_autoClose = ShowTooltip();
}

Routine ContestPanelRankView::ShowTooltip()
{
    constexpr double shownFor = 3;
    m_tooltipContainer->SetActive(true);
    ContestSounds::triggerTooltipAppear();
    // Starts from 0 explicitly, since an interrupted fade may have left another opacity.
    co_await motion::Fade(m_tooltipContainer, 1, 0.2).From(0);
    co_await RealSeconds(shownFor);
    co_await motion::Fade(m_tooltipContainer, 0, 0.2);
    m_tooltipContainer->SetActive(false);
}

void ContestPanelRankView::OnDisabled()
{
    ResetTooltip(); // Its routine has ended.
}

void ContestPanelRankView::ResetTooltip()
{
    // Stopped first, or the old routine could later hide a tooltip that has been opened again.
    m_autoClose.Stop();
    m_tooltipContainer->SetActive(false);
}

}

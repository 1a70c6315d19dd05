/*
 * Fills the rows of a leaderboard with the players of a contest. LeaderBoardPrefab gives the
 * player at index i to the row at index i, and the row looks up the prize for the player's rank in
 * the contest. The helpers for the nickname and the medal are free functions, so other views can
 * use them too.
 */
#include "cardGames/contests/ContestRowLeaderboardView.h"

#include "cardGames/avatars/MAvatarView.h"
#include "common/base/TextBidiHelper.h"
#include "foundation/Wording.h"

#include "engine/motion/Tween.h"

namespace cardGames {

REGISTER_COMPONENT(ContestRowLeaderboardView, m_rank, m_medals, m_meRow, m_up, m_down, m_mavatar, m_player,
                   m_points, m_prize)
REGISTER_COMPONENT(LeaderBoardPrefab, m_leaderboardViews)

std::string ContestNickname(const ContestPlayer& player)
{
    return player.avatarData->nickName.empty() ? "Guest" : player.avatarData->nickName;
}

void ShowContestMedal(int rank, const std::vector<Ref<SceneObject>>& medals, const Ref<ui::LabelBase>& label)
{
    // The medal at index i stands for rank i + 1, so rank 2 shows the second one and hides the
    // others.
    for (size_t i = 0; i < medals.size(); ++i)
        medals[i]->SetActive(rank == int(i) + 1);
    label->SetColour(ui::Theme::GetColour(rank <= int(medals.size()) ? "ink" : "cream"));
}

void ContestRowLeaderboardView::SetData(const Contest& contest, const ContestPlayer& player)
{
    m_rank->SetText(std::to_string(player.rank));
    ShowContestMedal(player.rank, m_medals, m_rank);
    m_meRow->SetActive(player.isMe);
    m_up->SetActive(player.rankMovement == ContestPlayer::RankMovement::Up);
    m_down->SetActive(player.rankMovement == ContestPlayer::RankMovement::Down);
    m_mavatar->SetAvatarModel(player.avatarData);
    m_player->SetText(ContestNickname(player));
    TextBidiHelper::MakeRTL(m_player);
    m_points->SetText(wording::Amount(player.points));
    // Layouts without a prize label end here, so anything that every row needs must come before
    // this check.
    if (!m_prize)
        return;
    const int64_t prize = contest.FindPrizeMatch(player.rank);
    // The empty text matters when a row is filled again: it removes the prize of the player shown
    // before.
    m_prize->SetText(prize > 0 ? wording::Coins(prize) : "");
}

void LeaderBoardPrefab::SetView(const Contest& contest)
{
    const auto& players = contest.ContestPlayers();
    for (size_t i = 0; i < m_leaderboardViews.size(); ++i) {
        // The list may be absent, so it is tested before its size. With five rows and three
        // players the last two rows are hidden; players beyond the last row are not shown.
        const bool isTaken = players && i < players->size();
        m_leaderboardViews[i]->Object()->SetActive(isTaken);
        if (isTaken)
            m_leaderboardViews[i]->SetData(contest, (*players)[i]);
    }
    // Starts from 0 on each call, so setting the view again fades the whole board in anew.
    motion::Fade(Object(), 1, 0.75).From(0);
}

}

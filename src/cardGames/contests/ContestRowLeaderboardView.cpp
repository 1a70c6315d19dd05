#include "cardGames/contests/ContestRowLeaderboardView.h"

#include "cardGames/avatars/MAvatarView.h"
#include "common/base/TextBidiHelper.h"
#include "foundation/Wording.h"

#include "engine/motion/Tween.h"

namespace cardGames {

REGISTER_COMPONENT(ContestRowLeaderboardView, m_rank, m_medals, m_me_row, m_up, m_down, m_mavatar, m_player,
                   m_points, m_prize)
REGISTER_COMPONENT(LeaderBoardPrefab, m_leaderboardViews)

std::string ContestNickname(const ContestPlayer& player)
{
    return player.m_avatar_data->NickName.empty() ? "Guest" : player.m_avatar_data->NickName;
}

void ShowContestMedal(int rank, const std::vector<Ref<SceneObject>>& medals, const Ref<ui::LabelBase>& label)
{
    for (size_t i = 0; i < medals.size(); ++i)
        medals[i]->SetActive(rank == int(i) + 1);
    label->SetColour(ui::Theme::GetColour(rank <= int(medals.size()) ? "ink" : "cream"));
}

void ContestRowLeaderboardView::SetData(const Contest& contest, const ContestPlayer& player)
{
    m_rank->SetText(std::to_string(player.m_rank));
    ShowContestMedal(player.m_rank, m_medals, m_rank);
    m_me_row->SetActive(player.m_isMe);
    m_up->SetActive(player.m_rank_movement == ContestPlayer::RankMovement::Up);
    m_down->SetActive(player.m_rank_movement == ContestPlayer::RankMovement::Down);
    m_mavatar->SetAvatarModel(player.m_avatar_data);
    m_player->SetText(ContestNickname(player));
    TextBidiHelper::MakeRTL(m_player);
    m_points->SetText(wording::Amount(player.m_points));
    if (!m_prize)
        return;
    const int64_t prize = contest.FindPrizeMatch(player.m_rank);
    m_prize->SetText(prize > 0 ? wording::Coins(prize) : "");
}

void LeaderBoardPrefab::SetView(const Contest& contest)
{
    const auto& players = contest.ContestPlayers();
    for (size_t i = 0; i < m_leaderboardViews.size(); ++i) {
        const bool isTaken = players && i < players->size();
        m_leaderboardViews[i]->Object()->SetActive(isTaken);
        if (isTaken)
            m_leaderboardViews[i]->SetData(contest, (*players)[i]);
    }
    motion::Fade(Object(), 1, 0.75).From(0);
}

}

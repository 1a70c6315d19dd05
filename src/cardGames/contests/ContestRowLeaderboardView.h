#pragma once

#include "cardGames/contests/Contest.h"

#include "engine/scene/Component.h"
#include "engine/ui/LabelBase.h"

namespace cardGames {

class MAvatarView;

// A player's row in a leaderboard.
class ContestRowLeaderboardView final : public Component {
    COMPONENT(ContestRowLeaderboardView)

public:
    void SetData(const Contest& contest, const ContestPlayer& player);

private:
    Ref<ui::LabelBase> m_rank;
    std::vector<Ref<SceneObject>> m_medals; // for the first three ranks
    Ref<SceneObject> m_meRow;               // marks the player's own row
    Ref<SceneObject> m_up;
    Ref<SceneObject> m_down;
    Ref<MAvatarView> m_mavatar;
    Ref<ui::LabelBase> m_player;
    Ref<ui::LabelBase> m_points;
    Ref<ui::LabelBase> m_prize; // or null
};

// The top of a leaderboard in an offer. It has a fixed number of rows.
class LeaderBoardPrefab final : public Component {
    COMPONENT(LeaderBoardPrefab)

public:
    void SetView(const Contest& contest);

private:
    std::vector<Ref<ContestRowLeaderboardView>> m_leaderboardViews;
};

// Returns "Guest" for a player without a name.
std::string ContestNickname(const ContestPlayer& player);

// Shows the medal that the rank has earned, if any, behind the label with the rank.
void ShowContestMedal(int rank, const std::vector<Ref<SceneObject>>& medals, const Ref<ui::LabelBase>& label);

}

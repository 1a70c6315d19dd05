#pragma once

namespace rummy {

struct RummyUserStats;

// The statistics of a profile.
class StatsLoader final : public Component {
    COMPONENT(StatsLoader)

public:
    void FillStats(const RummyUserStats& stats); // and shows the block

private:
    Ref<ui::LabelBase> m_winStreak;
    Ref<ui::LabelBase> m_gamesPlayed;
    Ref<ui::LabelBase> m_roundsWon;
    Ref<ui::LabelBase> m_bestStreakEver;
    Ref<ui::LabelBase> m_winLose;
    Ref<ui::LabelBase> m_pGinKnockBig; // the way in which the player wins more often
    Ref<ui::LabelBase> m_pGinKnockSmall;
};

}

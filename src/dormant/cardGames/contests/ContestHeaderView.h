#pragma once

#include "cardGames/contests/Contest.h"

namespace cardGames {

class ContestJackPotView;
class ContestTimerView;

// A contest in one block: the time that is left, the pool, and how many prizes wait for the player.
class ContestHeaderView final : public Component {
    COMPONENT(ContestHeaderView)

public:
    void SetData(const std::shared_ptr<Contest>& contest);
    void SetUnclaimedCounterState(); // also after a claim
    void HideUnclaimedCounter() { m_unclaimedCounter->SetActive(false); }
    void OnContestInfoClicked();

private:
    Ref<ContestTimerView> m_contestTimerView;
    Ref<ContestJackPotView> m_contestJackPotView;
    Ref<SceneObject> m_unclaimedCounter;
    Ref<ui::LabelBase> m_unclaimedCounterText;
};

// Shows whether the player wants to be reminded of a contest, which nothing does.
class ContestReminderView final : public Component {
    COMPONENT(ContestReminderView)

public:
    void SetData(const Contest& contest);
};

}

// The small parts of which the contests' views are made.
#pragma once

#include "cardGames/contests/Contest.h"

#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "engine/ui/LabelBase.h"

namespace common {
class InfoBubbleContainer;
}

namespace cardGames {

// A contest's prize pool, on its label. The pool of a running contest counts up.
class ContestJackPotView final : public Component {
    COMPONENT(ContestJackPotView)

public:
    void SetData(const std::shared_ptr<Contest>& contest);

protected:
    void OnEnabled() override;

private:
    Routine CountUp();

    std::shared_ptr<Contest> m_contest;
    Routine m_count;
};

// Counts down to the beginning or the end of a contest.
class ContestTimerView final : public Component {
    COMPONENT(ContestTimerView)

public:
    void SetData(const std::shared_ptr<Contest>& contest);

protected:
    void OnEnabled() override;

private:
    Routine CountDown();

    std::shared_ptr<Contest> m_contest;
    Ref<ui::LabelBase> m_timerText;
    Ref<ui::LabelBase> m_lengthText;    // or null
    Ref<SceneObject> m_calculatingMask; // is shown in place of the time while the results are awaited
    Routine m_timer;
};

// Where a contest is played: the buy-ins, and an explanation in a bubble.
class ContestTableView : public Component {
    COMPONENT(ContestTableView)

public:
    virtual void SetData(const Contest& contest);
    void HideAvailable();

protected:
    Ref<ui::LabelBase> m_buyIns;
    Ref<common::InfoBubbleContainer> m_infoBubbleContainer;
};

std::string BuyInsOf(const Contest& contest, std::string_view separator = " to ");

// Shows "---" for a player who does not take part.
std::string ContestRankText(int rank);

}

#pragma once

#include "cardGames/contests/Contest.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "engine/ui/LabelBase.h"

namespace cardGames {
class ContestJackPotView;
class ContestTimerView;
}

namespace rummy {

class RummySitAndGoMatch;

// Floats above an offered table while that table counts for a contest. It tells the pool, and in turn the
// player's rank and the time that is left.
class ContestHatView final : public Component {
    COMPONENT(ContestHatView)

public:
    void SetTable(std::shared_ptr<RummySitAndGoMatch> table);

protected:
    void OnEnabled() override;

private:
    void ChooseContest();
    void ShowRank();
    Routine Alternate();

    std::shared_ptr<RummySitAndGoMatch> m_table;
    std::shared_ptr<Contest> m_contest;
    Ref<ui::LabelBase> m_titleText;
    Ref<ContestJackPotView> m_jackpot;
    Ref<ContestTimerView> m_timer;
    Ref<ui::LabelBase> m_rank;
    int m_shownRank = 0;
    Routine m_alternation;
};

}

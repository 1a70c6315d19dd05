#pragma once

#include "cardGames/contests/Contest.h"

#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "engine/ui/LabelBase.h"

namespace rummy {

// Advertises the contest with the largest pool in a downloaded offer or banner. It fills the texts
// "TimerText", "ContestEndText", "JackpotText" and "TablesText"; a visible "FutureContestFlag" asks for a
// contest that is still to come. Code adds it to the content.
class BestPrizeContestView final : public Component {
    COMPONENT(BestPrizeContestView)

public:
    const std::shared_ptr<Contest>& TheContest() const { return m_contest; } // or null
    Event<> OnContestChanged;
    std::string timerTextAtEnd; // without one, the timer disappears

protected:
    void OnCreated() override;
    void OnEnabled() override;

private:
    void ChooseContest();
    void Show(bool isRunning);
    Routine CountDown();

    std::shared_ptr<Contest> m_contest;
    Ref<SceneObject> m_futureContestFlag;
    Ref<ui::LabelBase> m_timerText;
    Ref<ui::LabelBase> m_contestEndText;
    Ref<ui::LabelBase> m_jackpotText;
    Routine m_timer;
};

}

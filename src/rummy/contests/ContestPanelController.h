#pragma once

#include "cardGames/match/EndOfMatch.h"
#include "cardGames/match/MatchLife.h"

#include "engine/scene/Component.h"

namespace cardGames {
class Contest;
}

namespace rummy {

class ContestPanelView;

// Leads the contest's panel at the table through the match: it records the player's standing at the start, so
// that the results can show how it has changed.
class ContestPanelController final : public Component {
    COMPONENT(ContestPanelController)

protected:
    void OnCreated() override;

private:
    using ContestPointer = std::shared_ptr<Contest>;

    void OnRoundStarted(const MatchLife::RoundStart& start);
    void OnGameStarted(const ContestPointer& contest, int subVariant);
    void OnRoundEnded(const std::shared_ptr<const EndGameExtraData>& data);
    void OnKnocked();
    void OnGameEnded(EndOfMatch::Plan& plan);
    void RecordStanding(Contest& contest);
    Routine OpenAndClosePanel();
    Routine CloseAfterRanking();

    Ref<ContestPanelView> m_contestPanelView;
    float m_afterRankingDelay = 1;
    Routine m_step;
};

}

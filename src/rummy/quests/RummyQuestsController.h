#pragma once

#include "cardGames/lobby/TableMarks.h"
#include "cardGames/quests/QuestsController.h"

namespace rummy {

class RummySitAndGoMatch;

// Tells which quest counts at a table of rummy, and follows the turns of a match.
class RummyQuestsController final : public QuestsController {
    COMPONENT(RummyQuestsController)

public:
    // Returns null if no quest counts there. The first one with a suitable filter decides.
    QuestPointer GetQuestForMatch(const Match& match) const;
    int CurrentTurn() const override;

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    void OnRoundStarted(const MatchLife::RoundStart& start);
    std::optional<TableMark> MarkOf(const Match& offer) const;
    void ShowAward(const QuestBoostAward& award) override;
    void HandleOnQuestComplete(int questId);
};

}

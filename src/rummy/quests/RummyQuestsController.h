#pragma once

#include "cardGames/lobby/Feature.h"
#include "cardGames/quests/QuestsController.h"

namespace rummy {

class RummySitAndGoMatch;

// Tells which quest counts at a table of rummy, and follows the turns of a match.
class RummyQuestsController final : public QuestsController, public Feature {
    COMPONENT(RummyQuestsController)

public:
    // Returns null if no quest counts there. The first one with a suitable filter decides.
    QuestPointer GetQuestForMatch(const Match& match) const;
    int CurrentTurn() const override;

    int MinLevel() const override { return OpeningLevel(); }
    bool IsRunning() const override;
    bool HasButton() const override;
    void OpenScreen() override { OpenQuestPopup(); }
    int64_t RemainingSeconds() const override;
    int Badge() const override;
    Progress ButtonProgress() const override;
    void DressButton(SceneObject& button) override;
    std::optional<TableMark> MarkOf(const Match& offer) const override;

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    void OnRoundStarted(const MatchLife::RoundStart& start);
    void JoinRunningMatch();
    void ShowAward(const QuestBoostAward& award) override;
    void HandleOnQuestComplete(int questId);

    int64_t m_roundStart = 0; // in Unix seconds
};

}

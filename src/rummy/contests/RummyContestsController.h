#pragma once

#include "cardGames/contests/ContestsController.h"
#include "cardGames/lobby/Feature.h"

namespace rummy {

class RummySitAndGoMatch;

// Tells at which rummy tables the contests are played, and adds their views to the lobby and the table.
class RummyContestsController final : public ContestsController, public Feature {
    COMPONENT(RummyContestsController)

public:
    // Returns the running contest for which a match at the table counts, or null.
    static ContestPointer GetContestForMatch(const RummySitAndGoMatch& match);

    int MinLevel() const override { return OpeningLevel(); }
    // The list also has the contests that are over and to come.
    bool IsRunning() const override { return !contests.AllContests().empty(); }
    void OpenScreen() override { ShowContestsPopup(); }
    int64_t RemainingSeconds() const override;            // of the contest that ends first
    bool GoesOnAfterCountdown() override { return true; } // The other contests and the prizes remain.
    int Badge() const override { return int(ToClaimContests().size()); }
    bool HasPrize() const override { return !ToClaimContests().empty(); }
    void DressButton(SceneObject& button) override;
    std::optional<TableMark> MarkOf(const Match& offer) const override;

protected:
    void OnCreated() override;

private:
    Routine RenewMarksAtEnds();

    Routine m_markEnds;
};

}

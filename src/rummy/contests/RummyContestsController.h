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
    bool IsRunning() const override;
    void OpenScreen() override { ShowContestsPopup(); }
    bool CanOpenScreen() const override;       // The list also has the contests that are over and to come.
    int64_t RemainingSeconds() const override; // of the contest that ends first
    std::optional<int64_t> SecondsUntilOpen() const override;
    bool GoesOnAfterCountdown() override { return true; } // The other contests and the prizes remain.
    void Refresh() override { GetContests(); }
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

#pragma once

#include "rummy/match/MatchTutorials.h"

namespace rummy {

// Passes what the match and its table ask of the tutorials on to them.
class Tutorials final : public Component, public MatchTutorials {
    COMPONENT(Tutorials)

public:
    Ref<MatchTutorial> StartFor(GameType game) override;
    bool ArePassingCardsDealt() const override;
    void ExplainPassing() override;
    void OnNextRoundDealt() override;
    void OnLastRoundEnded() override;
};

}

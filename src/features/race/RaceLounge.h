#pragma once

#include "features/race/TollgroveRaceEvolutionController.h"

namespace features::race {

using IRaceLoungeModule = ILoungeModuleReceiver<TollgroveRaceEvolutionController>;

// The race's screen. What it shows follows from the race's status.
class RaceEvolutionLounge final : public BaseLounge<TollgroveRaceEvolutionController> {
    COMPONENT(RaceEvolutionLounge)

protected:
    void OnLoungeFinished() override;
    void OnDisabled() override;
};

// Leaves the screen, when that is possible.
class RaceEvolutionExitButtonView final : public Component, public IRaceLoungeModule {
    COMPONENT(RaceEvolutionExitButtonView)

public:
    void SetModel(const Ref<TollgroveRaceEvolutionController>& controller) override;
};

class RaceEvolutionInfoButtonView final : public Component, public IRaceLoungeModule {
    COMPONENT(RaceEvolutionInfoButtonView)

public:
    void SetModel(const Ref<TollgroveRaceEvolutionController>& controller) override;
};

}

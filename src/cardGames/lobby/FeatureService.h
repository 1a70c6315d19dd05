#pragma once

#include "cardGames/lobby/Feature.h"

namespace cardGames {

// A feature whose controller exists only for players who have reached its level. The service lives for the
// whole run. It describes the feature in OnCreated, and answers for it also while there is no controller.
//
//     void BingoService::Open()
//     {
//         if (!m_controller) {
//             m_controller = std::make_unique<RummyBingoController>();
//             m_controller->OnPlanChanged.Add(this, [this] { OnData.Raise(); });
//         }
//         m_controller->Initialize(); // asks the server for the plan
//     }
class FeatureService : public Component, public Feature {
    COMPONENT(FeatureService)

protected:
    void OnCreated() override; // overrides call it

    // Runs after each sign-in and each match, from the level on. Both backends take requests.
    virtual void Open() = 0;
    // Another player signs in: drops the controller, and with it the data of the last player.
    virtual void Reset() = 0;

private:
    void OpenFromLevel();
};

}

/*
 * Answers the lobby from a controller that may be absent, in which case the game counts as not
 * running, without a badge and without a prize.
 */
#pragma once

#include "cardGames/lobby/FeatureService.h"
#include "rummy/miniGame/RummyMiniGameController.h"

namespace rummy {

// Gives the mini game its places in the lobby and among the offers, and creates its controller.
class RummyMiniGameService final : public FeatureService, public SingleInstance<RummyMiniGameService> {
    COMPONENT(RummyMiniGameService)

public:
    bool IsRunning() const override { return m_controller && m_controller->IsActive(); }
    void OpenScreen() override;
    int64_t RemainingSeconds() const override;
    int Badge() const override { return m_controller ? int(m_controller->Tickets()) : 0; }
    bool HasPrize() const override { return m_controller && m_controller->IsAtTheTop(); }
    void DressButton(SceneObject& button) override;

protected:
    void OnCreated() override;
    void Open() override;
    // Destroys the controller. The next Open builds a new one and subscribes to it again.
    void Reset() override { m_controller.reset(); }

private:
    void Explain();

    // Null before the first Open and after Reset, so a new method must check it as well.
    std::unique_ptr<RummyMiniGameController> m_controller;
};

}

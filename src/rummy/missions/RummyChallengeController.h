#pragma once

#include "cardGames/lobby/Feature.h"

namespace rummy {

// Decides whether the challenges are open: the missions for which marketing places a banner on the lobby's
// shelf ("F2").
class RummyChallengeController final
    : public Component,
      public Feature,
      public SingleInstance<RummyChallengeController, engine::InstancePolicy::FirstDestroysLater> {
    COMPONENT(RummyChallengeController)

public:
    bool IsRunning() const override;
    void OpenScreen() override; // runs the action of the banner
    std::optional<TableMark> MarkOf(const Match& offer) const override;

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    SpritePointer m_icon; // marks the tables that count
};

}

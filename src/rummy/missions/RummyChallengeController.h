#pragma once

namespace rummy {

// Decides whether the challenges are open: the missions for which marketing places a banner on the lobby's
// shelf ("F2").
class RummyChallengeController final
    : public Component,
      public SingleInstance<RummyChallengeController, engine::InstancePolicy::FirstDestroysLater> {
    COMPONENT(RummyChallengeController)

public:
    bool IsActive() const;
    static int GetMinLevel();

    Event<> OnChallengeDataArrived; // marketing data may have opened or closed them

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    SpritePointer m_icon; // marks the tables that count
};

}

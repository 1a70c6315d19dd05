#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

#include <cstdint>
#include <functional>

namespace cardGames {

// A screen on which the player wins coins.
class CoinSource {
public:
    virtual ~CoinSource() = default;

    Event<int64_t, Ref<SceneObject>> OnFlyComets; // the new balance, and from where
    // Passes an action that runs when the coins have landed.
    Event<std::function<void()>> OnCometsTrailExtraActionSet;
};

// Flies the coins from an album to the lobby's coin box. They are credited before the flight starts.
class CardGameCometManager final : public Component {
    COMPONENT(CardGameCometManager)

public:
    // A negative balance stands for none.
    void FlyComets(int64_t newBalance, const Ref<SceneObject>& coinsEmitter);
    void AddExtraActionOnComplete(const std::function<void()>& action); // once

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void TrailCompleted();

    Ref<CoinSource> m_collectiblesView;
    Event<> m_onTrailComplete;
};

}

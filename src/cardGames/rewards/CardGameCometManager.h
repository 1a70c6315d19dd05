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
    // For when the coins have landed.
    Event<std::function<void()>> OnCometsTrailExtraActionSet;
};

// Has the coins that an album brings fly to the lobby's coin box. The player owns them from the start.
class CardGameCometManager final : public Component {
    COMPONENT(CardGameCometManager)

public:
    void FlyComets(int64_t new_balance, const Ref<SceneObject>& coins_emitter);
    void AddExtraActionOnComplete(const std::function<void()>& action); // once

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void TrailCompleted();

    Ref<CoinSource> m_collectiblesView;
    Event<> OnTrailComplete;
};

}

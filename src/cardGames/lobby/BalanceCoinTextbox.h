#pragma once

#include "engine/core/Routine.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Component.h"
#include "engine/ui/Label.h"

#include <cstdint>

namespace cardGames {

// The number in a coin or gem box, to which coins fly. It is a component on the number's label.
class BalanceCoinTextbox final : public Component {
    COMPONENT(BalanceCoinTextbox)

public:
    enum class BalanceType : int32_t { Coins, Gems };

    int64_t Amount() const { return amount; }
    void SetAmount(int64_t value); // less than 0 shows 0
    // Shows the player's coin balance. For gems it changes nothing.
    void SetModelBalance(BalanceType balanceType);
    // Counts to the player's balance.
    void UpdateCoinsWithoutComet();

    Ref<motion::Animator> Coin_box_animator() const { return m_coin_box_animator; }
    void SetCoin_box_animator(Ref<motion::Animator> box) { m_coin_box_animator = box; }
    Ref<SceneObject> Coin_box_target() const { return m_coin_box_target; }
    void SetCoin_box_target(Ref<SceneObject> target) { m_coin_box_target = target; }

protected:
    void OnEnabled() override;

private:
    void Show(int64_t value);
    Routine CountUp();

    int64_t amount = 0;
    Ref<motion::Animator> m_coin_box_animator; // bumps on "play"
    Ref<SceneObject> m_coin_box_target;        // where coins land
    Routine m_count;
    bool m_isCounting = false;
};
ENUM_NAMES(BalanceCoinTextbox::BalanceType, Coins, Gems)

}

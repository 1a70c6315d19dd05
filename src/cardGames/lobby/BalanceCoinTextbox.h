#pragma once

#include "engine/motion/Animator.h"
#include "engine/scene/Component.h"
#include "engine/ui/Label.h"

#include <cstdint>

namespace cardGames {

// The number in a coin or gem box, to which coins or gems fly. It shows what the player owns without what is
// still held back (BalanceHold), and counts to each new balance. It is a component on the number's label.
class BalanceCoinTextbox final : public Component {
    COMPONENT(BalanceCoinTextbox)

public:
    enum class BalanceType : int32_t { Coins, Gems };

    // Returns the newest one that is shown, or null.
    static Ref<BalanceCoinTextbox> Shown(BalanceType type);

    int64_t Amount() const { return m_amount; } // what it shows
    void ShowBalance();                         // at once, without counting

    const Ref<motion::Animator>& CoinBoxAnimator() const { return m_coinBoxAnimator; }
    const Ref<SceneObject>& CoinBoxTarget() const { return m_coinBoxTarget; }

protected:
    void OnCreated() override;
    void OnEnabled() override { ShowBalance(); }
    void OnFirstFrame() override { ShowBalance(); }
    void OnLateFrame() override;
    void OnDestroyed() override;

private:
    int64_t Balance() const;
    void Show(int64_t value);

    BalanceType m_balance{};
    int64_t m_amount = 0;
    Ref<motion::Animator> m_coinBoxAnimator; // bumps on "play"
    Ref<SceneObject> m_coinBoxTarget;        // where coins land

    int64_t m_from = 0; // of the count
    int64_t m_to = 0;
    double m_countStart = 0;
};
ENUM_NAMES(BalanceCoinTextbox::BalanceType, Coins, Gems)

}

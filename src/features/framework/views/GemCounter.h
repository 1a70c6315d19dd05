#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/LabelBase.h"

#include <optional>

namespace features::framework {

// Shows how many gems the player has. Those that still fly there count when they land.
class GemCounter final : public Component {
    COMPONENT(GemCounter)

public:
    void SetBalance(int64_t balance) { m_balance = balance; }

protected:
    void OnLateFrame() override;

private:
    Ref<ui::LabelBase> m_amount;
    int64_t m_balance = 0;
    std::optional<int64_t> m_shown;
};

}

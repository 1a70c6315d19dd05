#pragma once

#include "engine/core/Event.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

namespace app::proving {

// Counts an amount up or down in the label beside it, whose text is the pattern.
class CoinCounter final : public engine::Component {
    COMPONENT(CoinCounter)

public:
    engine::Event<> OnStep; // about ten times a second
    engine::Event<> OnReached;

    void Show(int64_t amount);
    void CountTo(int64_t amount);

private:
    int64_t m_amount = 0;
    int64_t m_shown = 0;
    float m_seconds = 1.2F;
    double m_lastStep = 0;
    engine::motion::Tween m_counting;
};

}

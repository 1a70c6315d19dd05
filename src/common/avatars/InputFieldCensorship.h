#pragma once

#include "common/avatars/CensorshipEngine.h"

#include "engine/scene/Component.h"

namespace common {

// Checks the input field on its object for forbidden words.
class InputFieldCensorship final : public Component {
    COMPONENT(InputFieldCensorship)

public:
    // Whether the text holds a forbidden word.
    bool IsCensored() const;

protected:
    void OnFirstFrame() override { m_engine.emplace(); }

private:
    std::optional<CensorshipEngine> m_engine;
};

}

#pragma once

#include "engine/scene/Component.h"

namespace common::views {

// Stands where an offer of the makers will appear once it has arrived.
class IMSLoader final : public engine::Component {
    COMPONENT(IMSLoader)

public:
    void ShowStillLoadingText();

protected:
    void OnCreated() override;

private:
    engine::Ref<engine::SceneObject> m_stillLoadingText;
};

}

#pragma once

#include "engine/scene/Component.h"

namespace common {

// Stands where an offer of the makers will appear once it has arrived.
class IMSLoader final : public Component {
    COMPONENT(IMSLoader)

public:
    void ShowStillLoadingText();

protected:
    void OnCreated() override;

private:
    Ref<SceneObject> m_stillLoadingText;
};

}

#pragma once

#include "engine/scene/Component.h"

namespace common {

// A placeholder that is shown while the content of a marketing offer is downloading.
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

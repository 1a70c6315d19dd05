#pragma once

#include "engine/scene/Template.h"

namespace qa {

// Holds a view that only testers may see. The view exists while their tools are available, so players never
// load it.
//
//     <object name="CheatButton" anchor="top"><ForTesters view="qa/TestersMenuButton"/></object>
class ForTesters final : public Component {
    COMPONENT(ForTesters)

protected:
    void OnCreated() override;

private:
    void Update();

    TemplatePointer m_view;
    Ref<SceneObject> m_made;
};

}

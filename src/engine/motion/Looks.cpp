#include "engine/motion/Looks.h"

#include "engine/scene/SceneObject.h"

namespace engine::motion {

Looks* FindLooks(const SceneObject& object, Look look)
{
    Looks* found = nullptr;
    for (const auto& component : object.ComponentList()) {
        auto* looks = dynamic_cast<Looks*>(component.get());
        if (!looks || !looks->ReadLook(look))
            continue;
        // A group fades all that stands below, so it goes before the picture beside it.
        if (look != Look::Alpha || !looks->ReadLook(Look::Colour))
            return looks;
        if (!found)
            found = looks;
    }
    return found;
}

}

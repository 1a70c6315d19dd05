#pragma once

#include "engine/core/Enum.h"
#include "engine/motion/Value.h"
#include "engine/scene/Component.h"

#include <functional>
#include <string>

namespace engine::motion {

// What tweens and clips can change beside an object's place, size, turn and scale.
enum class ComponentProperty { Alpha, Colour, Fill, ScrollX, ScrollY };
ENUM_NAMES(ComponentProperty, Alpha, Colour, Fill, ScrollX, ScrollY)

// A look of one component.
struct PropertyAccess {
    Ref<Component> component;
    std::function<Value()> read;
    std::function<void(const Value&)> write;

    explicit operator bool() const { return bool(component); }
};

// Motion knows none of the components that have looks: the room that has them tells how to read and
// write each, in a static object. Where an object has several, the one that was told first is meant.
//
//     static const PropertyBinding alpha(ComponentProperty::Alpha, &Image::Alpha, &Image::SetAlpha);
class PropertyBinding {
public:
    template <class T, class Read, class Write>
    PropertyBinding(ComponentProperty property, Read (T::*read)() const, void (T::*write)(Write))
    {
        Add(property, [read, write](Component& component) {
            PropertyAccess access;
            if (T* target = dynamic_cast<T*>(&component)) {
                access.component = target;
                access.read = [target, read] { return Value((target->*read)()); };
                access.write = [target, write](const Value& value) {
                    (target->*write)(value.As<std::decay_t<Write>>());
                };
            }
            return access;
        });
    }

private:
    static void Add(ComponentProperty property, std::function<PropertyAccess(Component&)> find);
};

// The component's own look if it has it, else that of its object. Empty if there is none.
PropertyAccess FindProperty(const SceneObject& object, ComponentProperty property, Component* preferred = nullptr);

// Shows another sprite on an object, by name. Told by the room that has sprites.
void SetSpriteChanger(std::function<bool(SceneObject&, const std::string&)> change);
bool ChangeSprite(SceneObject& object, const std::string& name); // false if it shows none

}

#pragma once

#include "engine/core/Enum.h"
#include "engine/motion/Value.h"
#include "engine/scene/Component.h"

#include <functional>
#include <string>

namespace engine::motion {

// The properties that tweens and clips can change besides an object's position, size, rotation and scale.
enum class ComponentProperty { Alpha, Colour, Fill, ScrollX, ScrollY };
ENUM_NAMES(ComponentProperty, Alpha, Colour, Fill, ScrollX, ScrollY)

// Reads and writes one property of one component.
struct PropertyAccess {
    Ref<Component> component;
    std::function<Value()> read;
    std::function<void(const Value&)> write;

    explicit operator bool() const { return bool(component); }
};

// The motion module does not know the components that have these properties. Their module registers a
// getter and a setter for each, in a static object. If several components of an object have the property,
// the one registered first is used.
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

// Returns the property of the preferred component if it has it, else that of another component of the
// object. The result is empty if there is none.
PropertyAccess FindProperty(const SceneObject& object, ComponentProperty property,
                            Component* preferred = nullptr);

// Changes an object's sprite by name. The UI module installs the function.
void SetSpriteChanger(std::function<bool(SceneObject&, const std::string&)> change);
bool ChangeSprite(SceneObject& object, const std::string& name); // false if it shows none

}

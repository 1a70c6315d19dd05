/*
 * Keeps a registry that maps a property to functions able to find it on a component, plus one
 * replaceable function for sprites. PropertyBinding::Add fills the registry during static
 * initialisation, and FindProperty searches it later for an object.
 */
#include "engine/motion/ComponentProperty.h"

namespace engine::motion {

namespace {

struct KnownProperty {
    ComponentProperty property;
    std::function<PropertyAccess(Component&)> find;
};

// This is filled during static initialisation, in no fixed order.
std::vector<KnownProperty>& KnownProperties()
{
    // A local static is built on first use, so a binding in another file can register however
    // early it is initialised.
    static std::vector<KnownProperty> known;
    return known;
}

std::function<bool(SceneObject&, const std::string&)>& SpriteChanger()
{
    static std::function<bool(SceneObject&, const std::string&)> change;
    return change;
}

}

void PropertyBinding::Add(ComponentProperty property, std::function<PropertyAccess(Component&)> find)
{
    KnownProperties().push_back({property, std::move(find)});
}

PropertyAccess FindProperty(const SceneObject& object, ComponentProperty property, Component* preferred)
{
    const auto find = [&](auto&& components) {
        // The registry is the outer loop, so registration order outranks the order of the
        // components. A null component is skipped, which lets preferred be null.
        for (const KnownProperty& known : KnownProperties())
            if (known.property == property)
                for (const auto& component : components)
                    if (auto access = component ? known.find(*component) : PropertyAccess())
                        return access;
        return PropertyAccess();
    };
    auto access = find(std::array{preferred});
    return access ? access : find(object.ComponentList());
}

void SetSpriteChanger(std::function<bool(SceneObject&, const std::string&)> change)
{
    SpriteChanger() = std::move(change);
}

bool ChangeSprite(SceneObject& object, const std::string& name)
{
    // Calling an empty std::function would throw, so without an installed function the result is
    // simply false.
    return SpriteChanger() && SpriteChanger()(object, name);
}

}

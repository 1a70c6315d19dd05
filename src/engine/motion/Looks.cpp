/*
 * Gives access to a look of a scene object through finder functions that are registered with Add,
 * and passes sprite changes by name to one installed function; ChangeSprite returns false while
 * none is installed.
 */
#include "engine/motion/Looks.h"

namespace engine::motion {

namespace {

struct Known {
    Look look;
    std::function<LookAccess(Component&)> find;
};

// Filled while static objects come to life, in no fixed order.
std::vector<Known>& KnownLooks()
{
    static std::vector<Known> known;
    return known;
}

std::function<bool(SceneObject&, const std::string&)>& SpriteChanger()
{
    static std::function<bool(SceneObject&, const std::string&)> change;
    return change;
}

}

void LookKind::Add(Look look, std::function<LookAccess(Component&)> find)
{
    KnownLooks().push_back({look, std::move(find)});
}

LookAccess FindLook(const SceneObject& object, Look look, Component* preferred)
{
    // Finders go in the order of registration, each over all the components, so the finder
    // registered first outranks the component listed first.
    const auto find = [&](auto&& components) {
        for (const Known& known : KnownLooks())
            if (known.look == look)
                for (const auto& component : components)
                    if (auto access = component ? known.find(*component) : LookAccess())
                        return access;
        return LookAccess();
    };
    // If the preferred component is null or lacks the look, the whole component list is searched.
    auto access = find(std::array{preferred});
    return access ? access : find(object.ComponentList());
}

void SetSpriteChanger(std::function<bool(SceneObject&, const std::string&)> change)
{
    SpriteChanger() = std::move(change);
}

bool ChangeSprite(SceneObject& object, const std::string& name)
{
    return SpriteChanger() && SpriteChanger()(object, name);
}

}

#pragma once

#include "engine/core/Enum.h"
#include "engine/motion/Value.h"

#include <optional>
#include <string_view>

namespace engine {
class SceneObject;
}

namespace engine::motion {

enum class Look { Alpha, Colour, Fill, Scroll };
ENUM_NAMES(Look, Alpha, Colour, Fill, Scroll)

// What tweens and clips can change in a component beside its object's place. Images, labels, canvas
// groups and scroll views derive from this.
class Looks {
public:
    virtual ~Looks() = default;
    virtual std::optional<Value> ReadLook(Look look) const = 0; // nothing if it has no such look
    virtual void WriteLook(Look look, const Value& value) = 0;
    virtual bool ShowSprite(std::string_view) { return false; } // by name; false if it shows none
};

// The component that is meant when an object is faded, tinted and so on: the first that has the look,
// for alpha a canvas group before pictures. Null if there is none.
Looks* FindLooks(const SceneObject& object, Look look);

}

#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Ref.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <variant>

namespace engine {

class Component;
class SceneObject;

// The argument that a binding, a clip or a call by name passes to an operation: nothing, a value, a text
// that is parsed as the parameter's type, an object or a component.
using Argument =
    std::variant<std::monostate, bool, int64_t, double, std::string, Ref<SceneObject>, Ref<Component>>;

// These parse a value from the text of a template, a clip or an argument, and return false unless the whole
// text is valid. A double may also be a named length of the style.
bool ReadValue(std::string_view text, bool& value);
bool ReadValue(std::string_view text, int64_t& value);
bool ReadValue(std::string_view text, double& value);

}

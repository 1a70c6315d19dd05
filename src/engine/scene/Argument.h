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

// What a binding, a clip or a call by name hands to an operation: nothing, a value, a text that
// is read as whatever the operation takes, or a thing of the scene.
using Argument =
    std::variant<std::monostate, bool, int64_t, double, std::string, Ref<SceneObject>, Ref<Component>>;

// Reading of plain values from the text of templates, clips and arguments. All or nothing.
bool ReadValue(std::string_view text, bool& value);
bool ReadValue(std::string_view text, int64_t& value);
bool ReadValue(std::string_view text, double& value);

}

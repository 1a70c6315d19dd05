#pragma once

#include "engine/scene/SceneObject.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Finds objects as a player sees them. docs/scripts.md describes the paths.
namespace app {

using ObjectRef = engine::Ref<engine::SceneObject>;
using Objects = std::vector<ObjectRef>;

enum class Among {
    Shown, // active, and not faded out by a canvas group; a list may have scrolled it away
    All
};
// The matches come in the order of the tree. Throws if the path is malformed.
Objects FindObjects(std::string_view path, Among among = Among::Shown);

// Whether a part of the object lies on the screen and inside its masks.
bool IsInSight(const engine::SceneObject& object);
// The texts of the shown labels at and below the object, without tags.
std::vector<std::string> TextsOf(const engine::SceneObject& object);
// A star in the pattern stands for any letters.
bool Matches(std::string_view text, std::string_view pattern);

// A point at which a press reaches an object, or else what is in the way.
struct Reach {
    std::optional<engine::Vector2> point{};
    std::string obstacle{};
};
Reach ReachFor(const ObjectRef& object);

// A line for each visible label and control.
std::string DescribeScreen();

}

// Helpers for the tags of controls, which add their parts to a template's node.
#pragma once

#include "engine/core/Geometry.h"
#include "engine/scene/NodeDraft.h"

namespace engine::ui {

void SetDefault(NodeDraft& node, std::string_view attribute, std::string value);
// Sets the size on each axis that is not stretched and for which the template gives none.
void SetDefaultSize(NodeDraft& node, Vector2 size);
void AddChild(NodeDraft& node, std::string tag, std::vector<AttributeDraft> attributes);
void AddComponent(NodeDraft& node, std::string_view className, std::vector<AttributeDraft> attributes);

}

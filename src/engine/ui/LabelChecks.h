#pragma once

#include "engine/core/Enum.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

namespace engine::ui {

class LabelBase;

enum class LabelCheck {
    Box,         // the text stays inside the label's rectangle
    Screen,      // the edge of the screen does not cut it
    Words,       // no line ends inside a word
    Size,        // no letter is smaller than the smallest readable font size
    Cut,         // it fits at that size, unless the label is one that cuts
    Overlap,     // it does not lie over another label
    Placeholder, // no "{0}" is left in it
    Tags,        // a plain label shows no tag that only a rich one obeys
    Caption      // on a button, it keeps clear of the rim without shrinking much
};
ENUM_NAMES(LabelCheck, Box, Screen, Words, Size, Cut, Overlap, Placeholder, Tags, Caption)

struct LabelFault {
    Ref<LabelBase> label;
    LabelCheck check;
    std::string description; // names the label and its text
};

// Checks every label that can be seen. Text that a mask hides is left out.
std::vector<LabelFault> CheckLabels();

// The letters that a label shows, without tags and sprites.
std::string ShownText(const LabelBase& label);
// The names from the root down to the object: "Canvas/Table/Menu". A star stands for an object without one.
std::string PathOf(const SceneObject& object);

// Exempts the labels of its object and all below: <SkipLabelChecks/> or <SkipLabelChecks only="Overlap"/>.
class SkipLabelChecks final : public Component {
    COMPONENT(SkipLabelChecks)

public:
    std::vector<LabelCheck> only; // empty means all
};

}

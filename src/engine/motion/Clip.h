#pragma once

#include "engine/core/Enum.h"
#include "engine/motion/Ease.h"
#include "engine/motion/Value.h"
#include "engine/scene/Fields.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine::motion {

class Clip;
using ClipPointer = std::shared_ptr<const Clip>;

enum class ParameterKind { Trigger, Flag, Whole, Number };
ENUM_NAMES(ParameterKind, Trigger, Flag, Whole, Number)

// The data that an animator plays: layers of states with their tracks, calls and transitions. Clips are
// written by hand (docs/clips.md), parsed once and shared.
class Clip {
public:
    enum class Property { Move, Depth, Turn, Scale, Size, Alpha, Colour, Fill, Sprite, Active, Enabled };
    struct Key {
        double time;
        Value value;
        std::string text{}; // the name of a sprite
        Easing ease{};      // on the way to this key
    };
    struct Track {
        Property property;
        std::string node;      // below the animator's object; empty for itself
        std::string component; // the component that an Enabled track switches
        std::vector<Key> keys; // sorted by time; without one at 0 it starts from the current value
    };
    struct Call {
        double time;
        std::string text; // as written
        std::string node;
        std::string className;
        std::string operation;
        std::string argument;
    };
    struct Condition {
        enum class Test { Is, IsNot, Above, Below };
        size_t parameter;
        Test test;
        double value;
    };
    struct Exit {
        size_t state;
        bool atEnd; // at the end of the pass, else at once
        std::vector<Condition> conditions;
    };
    struct State {
        std::string name;
        double length = 0;
        bool loops = false;
        std::vector<Track> tracks{};
        std::vector<Call> calls{}; // by time
        std::vector<Exit> exits{}; // its own transitions, then those from any state
    };
    struct Parameter {
        std::string name;
        ParameterKind kind;
        double value; // at the start
    };

    // Finds a shipped clip by name: "table/Shuffle" is clips/table/Shuffle.xml. An invalid clip throws an
    // Error that names the line.
    static ClipPointer Find(std::string_view name);
    static std::vector<std::string> AllNames();
    static void ReleaseUnused();
    // Parses a downloaded clip. An invalid or oversized one is logged, and the result is null.
    static ClipPointer ReadDownloaded(std::string_view name, std::string_view text);

    Clip(std::string name, std::string_view text);

    std::string name;
    std::string forClass;   // the view whose operations it calls
    bool isForeign = false; // calls nothing above its own node
    std::vector<Parameter> parameters;
    std::vector<std::vector<State>> layers; // each begins in its first state
};

}

template <>
struct engine::FieldKind<engine::motion::ClipPointer> {
    static engine::motion::ClipPointer Read(const FieldSource& source);
};

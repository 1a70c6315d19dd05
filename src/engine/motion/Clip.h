#pragma once

#include "engine/core/Enum.h"
#include "engine/motion/Ease.h"
#include "engine/motion/Value.h"
#include "engine/scene/Fields.h"

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine::motion {

class Clip;
using ClipPointer = std::shared_ptr<const Clip>;

enum class ParameterKind { Trigger, Flag, Whole, Number };

// What animators play: layers of states with their tracks, calls and ways out. Written by hand as
// XML (docs/clips.md), read once and shared by all animators that play it.
class Clip {
public:
    enum class Property { Position, Rotation, Scale, Size, Alpha, Colour, Fill, Sprite, Active, Enabled };

    struct Key {
        double time;
        Value value;
        std::string text{};                 // the name of a sprite
        Easing ease = motion::Ease::Linear; // on the way to this key
    };
    struct Track {
        Property property;
        std::string node;      // path below the animator's object, empty for itself
        std::string component; // whose switch it is
        std::vector<Key> keys; // without one at 0 it begins at the present value
    };
    struct Call {
        double time;
        std::string node;
        std::string operation; // or Class.Operation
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
        bool atEnd; // of the pass, otherwise at once
        std::vector<Condition> conditions;
    };
    struct State {
        std::string name;
        double length = 0;
        bool loops = false;
        std::vector<Track> tracks;
        std::vector<Call> calls; // by time
        std::vector<Exit> exits; // the layer's own are among them
    };
    struct Layer {
        std::string name;
        std::vector<State> states; // it begins in the first
    };
    struct Parameter {
        std::string name;
        ParameterKind kind;
        double value; // at the start
    };

    // Throws an Error that names the file and the line.
    static ClipPointer Parse(std::string_view file, std::string_view text);
    // Of a downloaded clip: a broken or oversized one is logged, and null.
    static ClipPointer ParseDownloaded(std::string_view name, std::string_view text);
    // Shipped clips by name: "table/shuffle" is table/shuffle.xml in the folder of clips.
    static ClipPointer Find(std::string_view name);
    static void SetFolder(std::filesystem::path folder);
    static void ReleaseUnused();

    std::string name;
    std::string forClass; // the view whose operations it calls
    std::vector<Parameter> parameters;
    std::vector<Layer> layers;
};

}

template <>
struct engine::FieldKind<engine::motion::ClipPointer> {
    static engine::motion::ClipPointer Read(const FieldSource& source);
};

/*
 * Turns the text of a clip into layers of states with tracks, calls and exits, and hands out clips
 * by name. The reader puts the exits aside and resolves them to state and parameter indices once
 * the states are known. A mistake in the text is thrown as an error that ends the reading. Shipped
 * clips are kept in a map that later lookups share, but an open bundle is asked first. Downloaded
 * clips are marked as foreign, which limits the calls they can make.
 */
#include "engine/motion/Clip.h"

#include "engine/content/Assets.h"
#include "engine/content/OpenBundle.h"
#include "engine/core/Console.h"
#include "engine/data/Text.h"
#include "engine/data/Xml.h"

namespace engine::motion {

ENUM_NAMES(Clip::Property, Move, Depth, Turn, Scale, Size, Alpha, Colour, Fill, Sprite, Active, Enabled)

namespace {

// The size limit holds only for downloaded clips. The others hold for shipped ones too.
constexpr size_t largestDownload = 256 * 1024;
constexpr double longestState = 3600;
constexpr int mostStates = 100;
constexpr size_t mostConditions = 10; // of one transition
constexpr double mostSteps = 1000;    // between two keys

// Element names are the enumeration's values in lower case.
template <class E>
std::optional<E> FindElement(std::string_view element)
{
    // Only the enumeration's name is lowered, so <Move> is not accepted in place of <move>.
    for (const auto& [name, value] : NamesOf(E()).Entries())
        if (std::ranges::equal(element, name, {}, {}, [](char letter) { return char(std::tolower(letter)); }))
            return E(value);
    return std::nullopt;
}

template <class T>
T Read(std::string text)
{
    return FieldKind<T>::Read({std::move(text)});
}

double ReadTime(const std::string& text)
{
    const double time = Read<double>(text);
    // The test is written as a negation so that a value that is not a number is refused too.
    if (!(time >= 0 && time <= longestState))
        throw Error("\"" + text + "\" is no time of a state");
    return time;
}

// Returns the easing as a staircase, which begins its last step at the end.
Easing InSteps(const Easing& ease, int count)
{
    // Two steps of a linear easing give the keys 0:0, 0.5:0, 0.5:0.5, 1:0.5 and 1:1. The value
    // holds, jumps at 0.5 and reaches its goal only at the end.
    std::vector<Curve::Key> keys;
    for (int step = 0; step < count; ++step) {
        const double progress = ease(double(step) / count);
        keys.push_back({double(step) / count, progress});
        keys.push_back({double(step + 1) / count, progress});
    }
    keys.push_back({1, 1});
    return Curve(std::move(keys));
}

// A single number is a turn about z, or a scale of all three axes. Two numbers scale x and y and
// leave z at 1. Switches become 1 or 0. A sprite has no value here, because its name is kept in
// the key's text.
Value ReadKeyValue(Clip::Property property, const std::string& text)
{
    const size_t numbers = data::SplitList(text, ' ').size();
    switch (property) {
    case Clip::Property::Move:
    case Clip::Property::Size:
        return Read<Vector2>(text);
    case Clip::Property::Turn:
        return numbers == 1 ? Value(0, 0, Read<double>(text)) : Read<Vector3>(text);
    case Clip::Property::Scale:
        if (numbers == 1) {
            const double scale = Read<double>(text);
            return {scale, scale, scale};
        }
        return Value(Vector3(Read<Vector2>(text), 1));
    case Clip::Property::Colour:
        return Read<Colour>(text);
    case Clip::Property::Active:
    case Clip::Property::Enabled:
        return double(Read<bool>(text));
    case Clip::Property::Sprite:
        return {};
    default:
        return Read<double>(text);
    }
}

// Parses a clip. Its errors name the line of the element that is being read.
class Reader {
public:
    // Does all the work, so the object is not needed afterwards. The handler takes the place of an
    // error from m_element, so the methods must set it when they move on to another element.
    Reader(Clip& clip, const data::XmlNode& root) : m_clip(clip), m_element(&root)
    {
        try {
            ReadClip(root);
        } catch (const Error& error) {
            throw Error(m_element->Where() + ": " + error.what());
        }
    }

private:
    // Indices stay valid while the lists of layers and states grow, which references would not.
    // The elements belong to the XML tree, which must outlive the reader.
    struct Way {
        const data::XmlNode* element;
        size_t layer;
        size_t state;
    };

    void Enter(const data::XmlNode& element, std::initializer_list<std::string_view> attributes)
    {
        m_element = &element;
        for (const auto& attribute : element.attributes)
            if (std::ranges::find(attributes, attribute.name) == attributes.end())
                throw Error("<" + element.name + "> has no \"" + attribute.name + "\"");
    }

    std::string Get(std::string_view attribute) const
    {
        const std::string* found = m_element->Find(attribute);
        return found ? *found : "";
    }

    void ReadClip(const data::XmlNode& root)
    {
        Enter(root, {"for"});
        m_clip.forClass = Get("for");
        std::vector<const data::XmlNode*> layers;
        // States directly below the root form the first layer. The <layer> elements are put off
        // until the whole root has been read, so this holds wherever those states stand in the
        // text.
        m_clip.layers.emplace_back();
        for (const data::XmlNode& element : root.children) {
            if (element.name == "state") {
                ReadState(element, 0);
            } else if (element.name == "layer") {
                layers.push_back(&element);
            } else {
                ReadParameter(element);
            }
        }
        for (const data::XmlNode* layer : layers) {
            Enter(*layer, {});
            // An empty last layer is used again. A clip with two filled <layer> elements and no
            // states below the root thus gets layers 0 and 1, without an empty one in front.
            if (!m_clip.layers.back().empty())
                m_clip.layers.emplace_back();
            for (const data::XmlNode& element : layer->children)
                ReadState(element, m_clip.layers.size() - 1);
        }
        // Transitions are resolved last, because they may name states that are declared later.
        for (const Way& way : m_ways)
            ReadExit(way);
        // These are added behind the states' own exits. The animator takes the first exit that
        // holds, so a state's own exits win.
        for (const Way& way : m_entries)
            ReadEntry(way);
    }

    void ReadParameter(const data::XmlNode& element)
    {
        Enter(element, {"name", "value"});
        const auto kind = FindElement<ParameterKind>(element.name);
        if (!kind)
            throw Error("unknown element <" + element.name + ">");
        double value = 0;
        if (element.Find("value"))
            value = *kind == ParameterKind::Flag ? Read<bool>(Get("value")) : Read<double>(Get("value"));
        m_clip.parameters.push_back({Get("name"), *kind, value});
    }

    void ReadState(const data::XmlNode& element, size_t layer)
    {
        if (element.name != "state")
            throw Error("a layer holds states, not <" + element.name + ">");
        Enter(element, {"name", "length", "loop", "on", "if"});
        if (++m_states > mostStates)
            throw Error("there are too many states");
        auto& states = m_clip.layers[layer];
        const Way way{&element, layer, states.size()};
        if (element.Find("on") || element.Find("if"))
            m_entries.push_back(way);
        Clip::State state{Get("name")};
        if (std::ranges::find(states, state.name, &Clip::State::name) != states.end())
            throw Error("there is a state \"" + state.name + "\" already");
        if (element.Find("loop"))
            state.loops = Read<bool>(Get("loop"));

        // Calls wait until the tracks are read, because a call at "end" needs the final length.
        std::vector<const data::XmlNode*> calls;
        for (const data::XmlNode& child : element.children) {
            m_element = &child;
            if (const auto property = FindElement<Clip::Property>(child.name))
                state.tracks.push_back(ReadTrack(child, *property));
            else if (child.name == "call")
                calls.push_back(&child);
            else if (child.name == "exit")
                m_ways.push_back({&child, layer, way.state});
            else
                throw Error("a state has no <" + child.name + ">");
        }
        // With a last key at 0.3 and a call at 0.5 the state lasts 0.5 seconds. A given length may
        // extend that, say to 1, but a length of 0.4 is refused.
        for (const Clip::Track& track : state.tracks)
            state.length = std::max(state.length, track.keys.back().time);
        for (const data::XmlNode* call : calls)
            if (call->Find("at") && *call->Find("at") != "end")
                state.length = std::max(state.length, ReadTime(*call->Find("at")));
        m_element = &element;
        if (element.Find("length")) {
            const double length = ReadTime(Get("length"));
            if (length < state.length)
                throw Error("something in the state comes after its end");
            state.length = length;
        }
        // The animator divides the time of an idle loop by its length, which must not be 0.
        if (state.loops && state.length == 0)
            throw Error("a loop needs a length");
        for (const data::XmlNode* call : calls)
            ReadCalls(*call, state);
        // The animator walks through the calls in order and searches them by time. Calls at the
        // same time keep the order of the text.
        std::ranges::stable_sort(state.calls, {}, &Clip::Call::time);
        states.push_back(std::move(state));
    }

    // "0: 10 20; 0.3: 40 20 out-back"
    Clip::Track ReadTrack(const data::XmlNode& element, Clip::Property property)
    {
        Enter(element, {"node", "component", "ease", "steps"});
        Clip::Track track{property, Get("node"), Get("component"), {}};
        // Both mistakes make the two sides equal: an <enabled> without a component, and a
        // component on any other element.
        if ((property == Clip::Property::Enabled) == track.component.empty())
            throw Error("<enabled> names a component, and only that");
        const Easing usual = element.Find("ease") ? Read<Ease>(Get("ease")) : Ease::Linear;
        for (std::string text : data::SplitList(element.text, ';')) {
            Clip::Key key{0, {}, {}, usual};
            if (const size_t colon = text.find(':'); colon != text.npos) {
                key.time = ReadTime(data::Trim(text.substr(0, colon)));
                text = data::Trim(text.substr(colon + 1));
            }
            // The last word is cut off only if it names an easing. Otherwise it stays part of the
            // value, like the 20 in "40 20".
            if (const size_t blank = text.rfind(' '); blank != text.npos) {
                if (const auto ease = FindEase(text.substr(blank + 1))) {
                    key.ease = *ease;
                    text = data::Trim(text.substr(0, blank));
                }
            }
            key.value = ReadKeyValue(property, text);
            if (property == Clip::Property::Sprite)
                key.text = text;
            // The animator finds keys by binary search, which needs the order. Equal times are
            // allowed and make a jump, because the later key wins.
            if (!track.keys.empty() && key.time < track.keys.back().time)
                throw Error("the keys are not in order");
            track.keys.push_back(std::move(key));
        }
        if (track.keys.empty())
            throw Error("a track without keys");
        if (element.Find("steps")) {
            double before = 0;
            for (Clip::Key& key : track.keys) {
                // The attribute counts steps per second. With 12, a key 0.5 seconds after the one
                // before it gets 6 steps. A key at 0 would get none, so the count is raised to 1.
                const double steps =
                    (key.time - std::exchange(before, key.time)) * Read<double>(Get("steps"));
                key.ease = InSteps(key.ease, int(std::clamp(std::round(steps), 1.0, mostSteps)));
            }
        }
        return track;
    }

    // Calls have the same syntax as in templates: "Operation", "Class.Operation(argument)", "path:Operation".
    void ReadCalls(const data::XmlNode& element, Clip::State& state)
    {
        Enter(element, {"at"});
        const std::string at = Get("at");
        const double time = at.empty() ? 0 : at == "end" ? state.length : ReadTime(at);
        for (const std::string& text : data::SplitList(element.text, ';')) {
            Clip::Call call{time, text, {}, {}, text, {}};
            // The text is cut up in place, and the order matters: the argument may contain colons
            // and points, and the path may contain points. "box/lid:Door.Open(now)" gives the
            // argument "now", the node "box/lid", the class "Door" and the operation "Open".
            std::string& rest = call.operation;
            if (const size_t open = rest.find('('); open != rest.npos && rest.ends_with(')')) {
                call.argument = rest.substr(open + 1, rest.size() - open - 2);
                rest.resize(open);
            }
            if (const size_t colon = rest.find(':'); colon != rest.npos) {
                call.node = rest.substr(0, colon);
                rest.erase(0, colon + 1);
            }
            if (const size_t point = rest.rfind('.'); point != rest.npos) {
                call.className = rest.substr(0, point);
                rest.erase(0, point + 1);
            }
            state.calls.push_back(std::move(call));
        }
    }

    size_t FindParameter(const std::string& name) const
    {
        const auto found = std::ranges::find(m_clip.parameters, name, &Clip::Parameter::name);
        if (found == m_clip.parameters.end())
            throw Error("no parameter \"" + name + "\"");
        return size_t(found - m_clip.parameters.begin());
    }

    // on="trigger" if="open; not open; score above 3; kind is 2"
    std::vector<Clip::Condition> ReadConditions()
    {
        using Test = Clip::Condition::Test;
        std::vector<Clip::Condition> conditions;
        // A trigger needs no declaration of its own and is added here with the value 0. The
        // condition waits for the 1 that SetTrigger stores.
        if (const std::string trigger = Get("on"); !trigger.empty()) {
            if (std::ranges::find(m_clip.parameters, trigger, &Clip::Parameter::name) ==
                m_clip.parameters.end())
                m_clip.parameters.push_back({trigger, ParameterKind::Trigger, 0});
            conditions.push_back({FindParameter(trigger), Test::Is, 1});
        }
        for (const std::string& text : data::SplitList(Get("if"), ';')) {
            // " is not " must come before " is ". Otherwise "kind is not 2" would be split after
            // "kind is" and leave "not 2" to be read as a number.
            constexpr std::array<std::pair<std::string_view, Test>, 4> tests{{{" is not ", Test::IsNot},
                                                                              {" is ", Test::Is},
                                                                              {" above ", Test::Above},
                                                                              {" below ", Test::Below}}};
            const auto test = std::ranges::find_if(
                tests, [&](const auto& known) { return text.find(known.first) != text.npos; });
            if (test != tests.end()) {
                const size_t place = text.find(test->first);
                conditions.push_back({FindParameter(text.substr(0, place)), test->second,
                                      Read<double>(text.substr(place + test->first.size()))});
            } else if (text.starts_with("not ")) {
                // "not open" asks for exactly 0, while a bare "open" holds for anything else.
                conditions.push_back({FindParameter(text.substr(4)), Test::Is, 0});
            } else {
                conditions.push_back({FindParameter(text), Test::IsNot, 0});
            }
        }
        if (conditions.size() > mostConditions)
            throw Error("there are too many conditions");
        return conditions;
    }

    void ReadExit(const Way& way)
    {
        Enter(*way.element, {"to", "on", "if", "at"});
        auto& states = m_clip.layers[way.layer];
        const auto target = std::ranges::find(states, Get("to"), &Clip::State::name);
        if (target == states.end())
            throw Error("no state \"" + Get("to") + "\"");
        const std::string at = Get("at");
        if (!at.empty() && at != "end")
            throw Error("a way out is taken at once or at the end");
        auto conditions = ReadConditions();
        // Without conditions an exit would be taken at once and cut the state short, so it waits
        // for the end. With at="end" the conditions must hold there as well.
        const bool atEnd = conditions.empty() || at == "end";
        states[way.state].exits.push_back({size_t(target - states.begin()), atEnd, std::move(conditions)});
    }

    // An any-state transition becomes an exit of every other state. With a trigger it also restarts its own
    // state.
    void ReadEntry(const Way& way)
    {
        m_element = way.element;
        const Clip::Exit entry{way.state, false, ReadConditions()};
        auto& states = m_clip.layers[way.layer];
        // Without a trigger the state gets no exit to itself, because it would restart in each
        // step for as long as the condition holds. A trigger is used up when the exit is taken.
        for (size_t i = 0; i < states.size(); ++i)
            if (i != way.state || m_element->Find("on"))
                states[i].exits.push_back(entry);
    }

    Clip& m_clip;
    const data::XmlNode* m_element;
    std::vector<Way> m_ways;
    std::vector<Way> m_entries;
    int m_states = 0;
};

std::map<std::string, ClipPointer, std::less<>>& Known()
{
    static std::map<std::string, ClipPointer, std::less<>> known;
    return known;
}

}

Clip::Clip(std::string name, std::string_view text) : name(std::move(name))
{
    const data::XmlNode root = data::ParseXml(text, this->name);
    Reader(*this, root);
}

ClipPointer Clip::Find(std::string_view name)
{
    // A clip of the open bundle hides a shipped one of the same name and is not entered in the
    // map.
    if (const auto* bundle = content::OpenBundle::Current())
        if (auto own = bundle->Clip(name))
            return own;
    if (const auto known = Known().find(name); known != Known().end())
        return known->second;
    const std::string file = "clips/" + std::string(name) + ".xml";
    const auto text = content::ReadAsset(file);
    if (!text)
        throw Error("no clip " + file);
    return Known().emplace(name, std::make_shared<const Clip>(file, *text)).first->second;
}

std::vector<std::string> Clip::AllNames()
{
    return content::ListAssets("clips", ".xml");
}

void Clip::ReleaseUnused()
{
    // A count of 1 means that only the map still holds the clip. Layers that play it count as
    // well, because their pointers share its ownership.
    std::erase_if(Known(), [](const auto& known) { return known.second.use_count() == 1; });
}

// Errors are logged and give a null pointer instead of being thrown on. The size is checked before
// any parsing, and the mark is set while the clip can still be changed.
ClipPointer Clip::ReadDownloaded(std::string_view name, std::string_view text)
{
    try {
        if (text.size() > largestDownload)
            throw Error(std::string(name) + ": the clip is too large");
        const auto clip = std::make_shared<Clip>(std::string(name), text);
        clip->isForeign = true;
        return clip;
    } catch (const Error& error) {
        console::Error(error.what());
        return nullptr;
    }
}

}

engine::motion::ClipPointer engine::FieldKind<engine::motion::ClipPointer>::Read(const FieldSource& source)
{
    const motion::ClipPointer clip = source.text.empty() ? nullptr : motion::Clip::Find(source.text);
    if (!clip || clip->isForeign || !content::OpenBundle::Current())
        return clip;
    // A downloaded view gains no rights by playing a shipped clip.
    const auto restricted = std::make_shared<motion::Clip>(*clip);
    // The mark goes on a copy, because the clip in the map is shared with views outside the
    // bundle, whose calls must keep their full reach.
    restricted->isForeign = true;
    return restricted;
}

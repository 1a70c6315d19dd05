/*
 * Connects the names in templates with C++ members. Classes enter a registry through
 * ClassInfo::Add, and the member list of a class is put together at its first lookup, its own
 * members before those of its bases. A field's value takes two steps: its source is prepared into
 * a setter, which later writes to an owner with the nodes of one copy. Binding::Connect ties an
 * event to an operation and settles argument and target each time the event is raised. The
 * registry and the two name lookups are shared by the whole program.
 */
#include "engine/scene/Members.h"

#include "engine/core/Console.h"
#include "engine/data/Numbers.h"
#include "engine/data/Text.h"
#include "engine/scene/CallChain.h"

#include <cctype>
#include <charconv>
#include <cxxabi.h>
#include <deque>
#include <typeindex>

namespace engine {

namespace {

// All component classes. It is filled during static initialisation, in no fixed order.
struct Registry {
    // A deque never moves its elements when it grows. The maps rely on this, since they hold
    // pointers to the classes and views of their names.
    std::deque<ClassInfo> classes;
    std::unordered_map<std::type_index, const ClassInfo*> byType;
    std::unordered_map<std::string_view, const ClassInfo*> byFullName;
    std::unordered_map<std::string_view, const ClassInfo*> byShortName; // null if several classes share it
};

Registry& Classes()
{
    // Being local, it is built on first use, so a class can register from any source file's static
    // initialisation.
    static Registry registry;
    return registry;
}

// Visits the class and its bases, using the compiler's type information, so that no class has to list them.
// It stops as soon as the visitor has found a match.
template <class Visit>
bool WalkBases(const std::type_info& type, Visit&& visit)
{
    if (visit(type))
        return true;
    // The ABI has one description for a class with a single plain base and another for several or
    // virtual bases. A class without bases matches neither and ends the walk. A base that is
    // reached by two paths is visited twice.
    if (auto* single = dynamic_cast<const abi::__si_class_type_info*>(&type))
        return WalkBases(*single->__base_type, visit);
    if (auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&type)) {
        for (unsigned i = 0; i < several->__base_count; ++i)
            if (WalkBases(*several->__base_info[i].__base_type, visit))
                return true;
    }
    return false;
}

template <class Info>
const Info* Named(const std::vector<Info>& list, std::string_view name)
{
    // The first match wins, so a member of a derived class hides one of the same name in a base.
    // The pointer is valid only until the list grows.
    const auto found = std::ranges::find(list, name, &Info::name);
    return found == list.end() ? nullptr : &*found;
}

// Returns the name of a member in templates: "nickname" for m_nickname, "click" for OnClick.
std::string AttributeName(std::string_view member, std::string_view prefix)
{
    std::string name(member.substr(member.starts_with(prefix) ? prefix.size() : 0));
    // A capital in second place marks an acronym, which keeps its case: m_URL becomes "URL", while
    // OnClick becomes "click".
    const bool startsWithAcronym = name.size() > 1 && std::isupper(name[1]);
    if (!startsWithAcronym)
        name.front() = char(std::tolower(name.front()));
    return name;
}

template <class T>
bool ReadNumber(std::string_view text, T& value)
{
    // On failure the value keeps what it had before.
    const auto number = data::ParseNumber<T>(text);
    value = number.value_or(value);
    return number.has_value();
}

std::function<std::optional<Colour>(std::string_view)>& ColourNames()
{
    // Empty until SetColourNames is called, so it has to be tested before each use.
    static std::function<std::optional<Colour>(std::string_view)> find;
    return find;
}

std::function<std::optional<float>(std::string_view)>& LengthNames()
{
    static std::function<std::optional<float>(std::string_view)> find;
    return find;
}

// Reads a number or a named length, such as "gap" or "-gap".
template <class T>
bool ReadLength(std::string_view text, T& value)
{
    constexpr T largest = 1e6; // keeps sums and products of lengths finite
    // A number that is too large is refused, but it has already been written to the value. Named
    // lengths skip this limit.
    if (ReadNumber(text, value))
        return std::abs(value) <= largest;
    // With "gap" at 12, "-gap" is looked up without its first character and gives -12.
    const bool negative = text.starts_with('-');
    const auto length = LengthNames() ? LengthNames()(text.substr(negative)) : std::nullopt;
    if (length)
        value = negative ? -*length : *length;
    return length.has_value();
}

Component& OuterTarget(const Component& source, const ClassInfo& type)
{
    // The search begins at the source's own object, so a sibling component or even the source
    // itself can be the target.
    for (Ref<SceneObject> object = source.Object(); object; object = object->Parent())
        for (const auto& component : object->ComponentList())
            if (component->Class().IsA(*type.type))
                return *component;
    throw Error("no " + std::string(type.shortName) + " above \"" + source.Object()->Name() + "\"");
}

template <size_t count>
std::array<float, count> ReadCoordinates(const std::string& text)
{
    const auto words = data::SplitList(text, ' ');
    std::array<float, count> numbers{};
    bool isRight = words.size() == count;
    for (size_t i = 0; isRight && i < count; ++i)
        isRight = ReadLength(words[i], numbers[i]);
    if (!isRight)
        throw Error("\"" + text + "\" is not " + std::to_string(count) + " numbers");
    return numbers;
}

}

bool ReadValue(std::string_view text, bool& value)
{
    // Only these two words are accepted. Any other text leaves the value false and returns false.
    value = text == "true";
    return value || text == "false";
}
bool ReadValue(std::string_view text, int64_t& value)
{
    return ReadNumber(text, value);
}
// Unlike whole numbers, these also accept named lengths and are held to the limit of ReadLength.
bool ReadValue(std::string_view text, double& value)
{
    return ReadLength(text, value);
}

Vector2 FieldKind<Vector2>::Read(const FieldSource& source)
{
    const auto [x, y] = ReadCoordinates<2>(source.text);
    return {x, y};
}

Vector3 FieldKind<Vector3>::Read(const FieldSource& source)
{
    const auto [x, y, z] = ReadCoordinates<3>(source.text);
    return {x, y, z};
}

void SetColourNames(std::function<std::optional<Colour>(std::string_view)> find)
{
    ColourNames() = std::move(find);
}

void SetLengthNames(std::function<std::optional<float>(std::string_view)> find)
{
    LengthNames() = std::move(find);
}

Colour FieldKind<Colour>::Read(const FieldSource& source)
{
    const std::string& text = source.text;
    if (text.starts_with('#') && (text.size() == 7 || text.size() == 9)) {
        uint32_t value = 0;
        const char* end = text.data() + text.size();
        // All characters after the # must be hex digits, or the text is tried as a name instead.
        // "#FF8000" becomes 0xFF8000FF, which gives the parts 1, 0.502, 0 and 1.
        if (std::from_chars(text.data() + 1, end, value, 16).ptr == end) {
            if (text.size() == 7)
                value = value << 8 | 0xFF;
            const auto part = [&](int shift) { return float(value >> shift & 0xFF) / 255; };
            return {part(24), part(16), part(8), part(0)};
        }
    }
    if (const auto named = ColourNames() ? ColourNames()(text) : std::nullopt)
        return *named;
    throw Error("\"" + text + "\" is no colour");
}

std::vector<FieldSource> ItemsOf(const FieldSource& source)
{
    // Empty text means an empty list, not a list with one empty item. Otherwise "a;b" becomes two
    // items, which take over the nodes so that references in them can still be resolved.
    if (!source.items.empty() || source.text.empty())
        return source.items;
    std::vector<FieldSource> items;
    for (std::string& item : data::SplitList(source.text, ';'))
        items.push_back({std::move(item), {}, {}, source.nodes});
    return items;
}

FieldSetter PrepareReference(const FieldSource& source, bool (*point)(void* field, SceneObject& node))
{
    // The path is looked up once, here. The setter keeps only the node's index and finds the
    // counterpart among the nodes of the copy it is given, so one setter serves many copies. The
    // path itself is kept for the error message.
    return [node = source.nodes->Find(source.text), path = source.text, point](void* field,
                                                                               const CopiedNodes& copied) {
        if (!point(field, *copied[size_t(node)]))
            throw Error("nothing fitting at \"" + path + "\"");
    };
}

FieldSetter FieldKind<Ref<SceneObject>>::Prepare(const FieldSource& source)
{
    return PrepareReference(source, [](void* field, SceneObject& node) {
        *static_cast<Ref<SceneObject>*>(field) = &node;
        return true;
    });
}

void FieldKind<Ref<SceneObject>>::Copy(const Ref<SceneObject>& from, Ref<SceneObject>& to,
                                       const LiveCopy& copy)
{
    to = copy.Of(from.Get());
}

FieldSetter PrepareRecord(const MemberLists& members, const FieldSource& source)
{
    std::vector<FieldValue> values;
    // An unknown name or a bad value throws here, before any record is touched. The prepared
    // values point into the member list, which must therefore outlive the setter. Fields that the
    // source does not mention keep their value.
    for (const auto& member : source.members)
        values.push_back(members.PrepareField(member.name, member));
    return [values = std::move(values)](void* record, const CopiedNodes& copied) {
        for (const FieldValue& value : values)
            value.Apply(record, copied);
    };
}

void CopyRecord(const MemberLists& members, const void* from, void* to, const LiveCopy& copy)
{
    for (const FieldInfo& field : members.fields)
        field.type->copy(field.find(const_cast<void*>(from)), field.find(to), copy);
}

void OperationInfo::Call(Component& component, const Argument& argument) const
{
    // An operation without a parameter ignores the argument. One with a parameter accepts an empty
    // argument and gets a default value.
    if (!call(component, argument))
        throw Error(std::string(name) + " does not take this argument");
}

void MemberLists::AddField(std::string_view member, void* (*find)(void* owner), const FieldType& type)
{
    fields.push_back({AttributeName(member, "m_"), find, &type});
}

void MemberLists::AddOperation(const OperationInfo& operation)
{
    // Operations keep their C++ name, such as "BuyCoins", whereas fields and events lose their
    // prefix.
    operations.push_back(operation);
}

void MemberLists::AddEvent(std::string_view member, decltype(EventInfo::bind) bind)
{
    events.push_back({AttributeName(member, "On"), bind});
}

FieldValue MemberLists::PrepareField(std::string_view name, const FieldSource& source) const
{
    const FieldInfo* field = Named(fields, name);
    if (!field)
        throw Error("no field \"" + std::string(name) + "\"");
    try {
        return {field, field->type->prepare(source)};
    } catch (const Error& error) {
        // Records prepare their fields through this method too, so the names add up to a path, as
        // in "header: place: ...".
        throw Error(std::string(name) + ": " + error.what());
    }
}

const MemberLists& ClassInfo::AllMembers() const
{
    // This waits for the first lookup because a base may register after the class derived from it.
    // The list is not rebuilt, so a base that registers later would be left out.
    if (!m_members) {
        m_members = std::make_unique<MemberLists>();
        WalkBases(*type, [this](const std::type_info& base) {
            const auto& known = Classes().byType;
            if (const auto found = known.find(base); found != known.end())
                found->second->describe(*m_members);
            // Returning false keeps the walk going through all bases. Those that are not
            // registered add nothing.
            return false;
        });
    }
    return *m_members;
}

const OperationInfo* ClassInfo::FindOperation(std::string_view name) const
{
    return Named(AllMembers().operations, name);
}
const EventInfo* ClassInfo::FindEvent(std::string_view name) const
{
    return Named(AllMembers().events, name);
}

bool ClassInfo::IsA(const std::type_info& base) const
{
    // This compares type information and not registry entries, so plain interfaces count as well.
    return WalkBases(*type, [&](const std::type_info& known) { return known == base; });
}

bool ClassInfo::IsCalled(std::string_view name) const
{
    return WalkBases(*type, [&](const std::type_info& base) {
        const std::string known = FullName(base);
        return known == name || ShortName(known) == name;
    });
}

void Binding::Connect(Component& source) const
{
    // The handler holds its own copy, so it does not depend on how long this binding lives. The
    // source can be held by reference because the event is one of its members.
    const Binding binding = *this;
    event->bind(source, target.Get(), [binding, &source](const Argument& value) {
        // Without an argument of its own, the operation gets the event's value, or else the sender. One that
        // takes neither is called without an argument.
        Argument argument = binding.argument;
        // The event's value comes before the sender. If a text parameter meets a whole number,
        // neither fits, and the operation gets an empty text. An argument set in the template is
        // never replaced, so Call throws if it does not fit.
        if (argument.index() == 0 && binding.operation->takesArgument) {
            const Argument sender = Ref<Component>(&source);
            if (binding.operation->accepts(value))
                argument = value;
            else if (binding.operation->accepts(sender))
                argument = sender;
        }
        Component& target = binding.outerClass ? OuterTarget(source, *binding.outerClass) : *binding.target;
        // The chain lives until the operation returns, so events that the operation raises are
        // handled within it.
        if (const CallChain chain; chain.MayContinue())
            binding.operation->Call(target, argument);
    });
    source.KeepBinding(binding);
}

// The short name is made from fullName, so fullName must stay declared before it.
ClassInfo::ClassInfo(const ClassFacts& facts)
    : ClassFacts(facts), fullName(FullName(*type)), shortName(ShortName(fullName))
{
}

const ClassInfo& ClassInfo::Add(const ClassFacts& facts)
{
    Registry& known = Classes();
    const ClassInfo& added = known.classes.emplace_back(facts);
    known.byType.emplace(*added.type, &added);
    known.byFullName.emplace(added.fullName, &added);
    // The null stays in the map as a mark. After "a.Popup" and "b.Popup", the name "Popup" finds
    // null, and a third such class changes nothing, while both full names still work.
    const auto [sameName, isNew] = known.byShortName.emplace(added.shortName, &added);
    if (!isNew)
        sameName->second = nullptr;
    return added;
}

const ClassInfo* ClassInfo::Find(std::string_view name)
{
    const Registry& known = Classes();
    // Full names go first, so an exact one is found even if it is also an ambiguous short name.
    if (const auto found = known.byFullName.find(name); found != known.byFullName.end())
        return found->second;
    const auto found = known.byShortName.find(name);
    if (found == known.byShortName.end())
        return nullptr;
    if (!found->second)
        console::Warn("two classes are called \"" + std::string(name) + "\": use the full name");
    return found->second;
}

std::vector<const ClassInfo*> ClassInfo::All()
{
    // The order is that of registration, which is not fixed between source files.
    std::vector<const ClassInfo*> all;
    for (const ClassInfo& info : Classes().classes)
        all.push_back(&info);
    return all;
}

}

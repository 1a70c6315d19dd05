#pragma once

#include "engine/core/Geometry.h"
#include "engine/scene/Argument.h"
#include "engine/scene/SceneObject.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

struct MemberLists;

// Resolves paths to node indices while a template is prepared, so that no copy has to.
class TemplateNodes {
public:
    virtual ~TemplateNodes() = default;
    virtual int Find(std::string_view path) const = 0; // throws an Error that names the path
};

// The value that a template gives a field: a text, a list, or a record with members.
struct FieldSource {
    std::string text;
    std::vector<FieldSource> items{};
    std::vector<FieldSource> members{}; // each has a name
    const TemplateNodes* nodes = nullptr;
    std::string name{};

    const FieldSource* Member(std::string_view name) const
    {
        for (const auto& member : members)
            if (member.name == name)
                return &member;
        return nullptr;
    }
};

// The objects of a fresh copy, by the number of their node in the template.
using CopiedNodes = std::vector<SceneObject*>;

// Maps the objects and components of a tree to their counterparts in its copy.
class LiveCopy {
public:
    virtual ~LiveCopy() = default;
    virtual SceneObject* Of(SceneObject* original) const = 0; // itself if it is outside the tree
    virtual Component* Of(Component* original) const = 0;
};

// Sets a field of a copy. The field is passed by its address: one type of setter for all types of fields
// saves much compile time.
using FieldSetter = std::function<void(void* field, const CopiedNodes&)>;

// Specialise this to make a type usable as a field. `Read` returns a value that every copy gets. `Prepare`
// returns a setter, for values that differ from copy to copy.
template <class T>
struct FieldKind;

template <class T>
concept ValueField = requires(const FieldSource& source) {
    { FieldKind<T>::Read(source) } -> std::convertible_to<T>;
};

template <class T>
FieldSetter PrepareField(const FieldSource& source)
{
    if constexpr (ValueField<T>)
        return [value = T(FieldKind<T>::Read(source))](void* field, const CopiedNodes&) {
            *static_cast<T*>(field) = value;
        };
    else
        return FieldKind<T>::Prepare(source);
}

// Copies a field of a live object into its copy.
template <class T>
void CopyField(const T& from, T& to, const LiveCopy& copy)
{
    if constexpr (requires { FieldKind<T>::Copy(from, to, copy); })
        FieldKind<T>::Copy(from, to, copy);
    else
        to = from;
}

// What the engine does with all fields of one type.
struct FieldType {
    FieldSetter (*prepare)(const FieldSource&);
    void (*copy)(const void* from, void* to, const LiveCopy&);
};
template <class T>
inline constexpr FieldType fieldTypeOf{
    &PrepareField<T>, [](const void* from, void* to, const LiveCopy& copy) {
        CopyField(*static_cast<const T*>(from), *static_cast<T*>(to), copy);
    }};

template <class T>
    requires std::is_arithmetic_v<T>
struct FieldKind<T> {
    using Wide = std::conditional_t<std::is_same_v<T, bool>, bool,
                                    std::conditional_t<std::is_integral_v<T>, int64_t, double>>;
    static T Read(const FieldSource& source)
    {
        Wide value{};
        if (!ReadValue(source.text, value) || (std::is_integral_v<T> && Wide(T(value)) != value))
            throw Error("\"" + source.text + "\" is no such value");
        return T(value);
    }
};

template <>
struct FieldKind<std::string> {
    static std::string Read(const FieldSource& source) { return source.text; }
};

template <NamedEnum E>
struct FieldKind<E> {
    static E Read(const FieldSource& source)
    {
        if (auto value = FromName<E>(source.text))
            return *value;
        throw Error("\"" + source.text + "\" is none of its values");
    }
};

template <>
struct FieldKind<Vector2> {
    static Vector2 Read(const FieldSource& source); // "12 30"
};
template <>
struct FieldKind<Vector3> {
    static Vector3 Read(const FieldSource& source);
};
template <>
struct FieldKind<Colour> {
    static Colour Read(const FieldSource& source); // "#RRGGBB", "#RRGGBBAA" or a name of the style
};

// The theme, which lies above this module, installs the lookups for its named colours and lengths.
void SetColourNames(std::function<std::optional<Colour>(std::string_view name)> find);
void SetLengthNames(std::function<std::optional<float>(std::string_view name)> find);

// Returns a setter that calls `point` with the node at the source's path. It throws if `point` returns false.
FieldSetter PrepareReference(const FieldSource& source, bool (*point)(void* field, SceneObject& node));

template <>
struct FieldKind<Ref<SceneObject>> {
    static FieldSetter Prepare(const FieldSource& source);
    static void Copy(const Ref<SceneObject>& from, Ref<SceneObject>& to, const LiveCopy& copy);
};

// A component, or an interface of one, on the node at a path.
template <class T>
struct FieldKind<Ref<T>> {
    static FieldSetter Prepare(const FieldSource& source)
    {
        return PrepareReference(source, [](void* field, SceneObject& node) {
            return bool(*static_cast<Ref<T>*>(field) = node.template Get<T>());
        });
    }
    static void Copy(const Ref<T>& from, Ref<T>& to, const LiveCopy& copy)
    {
        auto* component = dynamic_cast<Component*>(from.Get());
        to = component ? Ref<T>(dynamic_cast<T*>(copy.Of(component))) : from;
    }
};

// "one; two; three", or <item> elements.
std::vector<FieldSource> ItemsOf(const FieldSource& source);

template <class T>
struct FieldKind<std::vector<T>> {
    static FieldSetter Prepare(const FieldSource& source)
    {
        std::vector<FieldSetter> setters;
        for (const auto& item : ItemsOf(source))
            setters.push_back(PrepareField<T>(item));
        return [setters = std::move(setters)](void* field, const CopiedNodes& copied) {
            auto& list = *static_cast<std::vector<T>*>(field);
            list.clear();
            for (const FieldSetter& set : setters) {
                T value{};
                set(&value, copied);
                list.push_back(std::move(value));
            }
        };
    }
    static void Copy(const std::vector<T>& from, std::vector<T>& to, const LiveCopy& copy)
    {
        to.clear();
        for (const T& item : from) {
            T value{};
            CopyField<T>(item, value, copy);
            to.push_back(std::move(value));
        }
    }
};

// <item key="..." .../> elements, or members by name.
template <class T>
struct FieldKind<std::map<std::string, T>> {
    static FieldSetter Prepare(const FieldSource& source)
    {
        std::vector<std::pair<std::string, FieldSetter>> setters;
        for (const auto& member : source.members)
            setters.emplace_back(member.name, PrepareField<T>(member));
        return [setters = std::move(setters)](void* field, const CopiedNodes& copied) {
            auto& values = *static_cast<std::map<std::string, T>*>(field);
            values.clear();
            for (const auto& [key, set] : setters)
                set(&values[key], copied);
        };
    }
    static void Copy(const std::map<std::string, T>& from, std::map<std::string, T>& to, const LiveCopy& copy)
    {
        to.clear();
        for (const auto& [key, value] : from)
            CopyField<T>(value, to[key], copy);
    }
};

template <class T>
struct FieldKind<std::optional<T>> {
    static FieldSetter Prepare(const FieldSource& source)
    {
        return [set = PrepareField<T>(source)](void* field, const CopiedNodes& copied) {
            set(&static_cast<std::optional<T>*>(field)->emplace(), copied);
        };
    }
    static void Copy(const std::optional<T>& from, std::optional<T>& to, const LiveCopy& copy)
    {
        to.reset();
        if (from)
            CopyField<T>(*from, to.emplace(), copy);
    }
};

// A record: a plain struct that declares `static const engine::MemberLists& Members()` and is registered with
// REGISTER_RECORD in a source file.
FieldSetter PrepareRecord(const MemberLists& members, const FieldSource& source);
void CopyRecord(const MemberLists& members, const void* from, void* to, const LiveCopy& copy);

template <class T>
    requires requires {
        { T::Members() } -> std::same_as<const MemberLists&>;
    }
struct FieldKind<T> {
    static FieldSetter Prepare(const FieldSource& source) { return PrepareRecord(T::Members(), source); }
    static void Copy(const T& from, T& to, const LiveCopy& copy)
    {
        CopyRecord(T::Members(), &from, &to, copy);
    }
};

}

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

template <class T>
class Members;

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
    std::vector<std::pair<std::string, FieldSource>> members{};
    const TemplateNodes* nodes = nullptr;

    const FieldSource* Member(std::string_view name) const
    {
        for (const auto& [known, source] : members)
            if (known == name)
                return &source;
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

template <class T>
using FieldSetter = std::function<void(T&, const CopiedNodes&)>;

// Specialise this to make a type usable as a field. `Read` returns a value that every copy gets. `Prepare`
// returns a setter, for values that differ from copy to copy.
template <class T>
struct FieldKind;

template <class T>
concept ValueField = requires(const FieldSource& source)
{
    {
        FieldKind<T>::Read(source)
        } -> std::convertible_to<T>;
};

template <class T>
FieldSetter<T> PrepareField(const FieldSource& source)
{
    if constexpr (ValueField<T>)
        return [value = FieldKind<T>::Read(source)](T& target, const CopiedNodes&) { target = value; };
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

template <>
struct FieldKind<Ref<SceneObject>> {
    static FieldSetter<Ref<SceneObject>> Prepare(const FieldSource& source)
    {
        return [node = source.nodes->Find(source.text)](Ref<SceneObject>& target, const CopiedNodes& copied) {
            target = copied[node];
        };
    }
    static void Copy(const Ref<SceneObject>& from, Ref<SceneObject>& to, const LiveCopy& copy)
    {
        to = copy.Of(from.Get());
    }
};

// A component, or an interface of one, on the node at a path.
template <class T>
struct FieldKind<Ref<T>> {
    static FieldSetter<Ref<T>> Prepare(const FieldSource& source)
    {
        return [node = source.nodes->Find(source.text), path = source.text](Ref<T>& target,
                                                                            const CopiedNodes& copied) {
            target = copied[node]->template Get<T>();
            if (!target)
                throw Error("nothing fitting at \"" + path + "\"");
        };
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
    static FieldSetter<std::vector<T>> Prepare(const FieldSource& source)
    {
        std::vector<FieldSetter<T>> setters;
        for (const auto& item : ItemsOf(source))
            setters.push_back(PrepareField<T>(item));
        return [setters = std::move(setters)](std::vector<T>& target, const CopiedNodes& copied) {
            target.resize(setters.size());
            for (size_t i = 0; i < setters.size(); ++i) {
                T value{};
                setters[i](value, copied);
                target[i] = std::move(value);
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
    static FieldSetter<std::map<std::string, T>> Prepare(const FieldSource& source)
    {
        std::vector<std::pair<std::string, FieldSetter<T>>> setters;
        for (const auto& [key, member] : source.members)
            setters.emplace_back(key, PrepareField<T>(member));
        return [setters = std::move(setters)](std::map<std::string, T>& target, const CopiedNodes& copied) {
            target.clear();
            for (const auto& [key, setter] : setters)
                setter(target[key], copied);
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
    static FieldSetter<std::optional<T>> Prepare(const FieldSource& source)
    {
        return [setter = PrepareField<T>(source)](std::optional<T>& target, const CopiedNodes& copied) {
            setter(target.emplace(), copied);
        };
    }
    static void Copy(const std::optional<T>& from, std::optional<T>& to, const LiveCopy& copy)
    {
        to.reset();
        if (from)
            CopyField<T>(*from, to.emplace(), copy);
    }
};

// A record: a plain struct with `static void Describe(engine::Members<Record>&)`.
template <class T>
requires requires(Members<T>& members)
{
    T::Describe(members);
}
struct FieldKind<T> {
    static FieldSetter<T> Prepare(const FieldSource& source)
    {
        std::vector<std::function<void(void*, const CopiedNodes&)>> setters;
        for (const auto& [name, member] : source.members)
            setters.push_back(Members<T>::Of().PrepareMember(name, member));
        return [setters = std::move(setters)](T& target, const CopiedNodes& copied) {
            for (const auto& setter : setters)
                setter(&target, copied);
        };
    }
    static void Copy(const T& from, T& to, const LiveCopy& copy)
    {
        Members<T>::Of().CopyMembers(&from, &to, copy);
    }
};

}

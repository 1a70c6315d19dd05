#pragma once

#include "engine/core/ErrorBoundary.h"
#include "engine/core/Event.h"
#include "engine/core/Instance.h"
#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

namespace engine {

struct FieldInfo {
    std::string_view name;
    // Parses the template's value once and returns a function that sets the field of each copy.
    std::function<std::function<void(void*, const CopiedNodes&)>(const FieldSource&)> prepare;
    std::function<void(const void*, void*, const LiveCopy&)> copy;
};

struct OperationInfo {
    std::string_view name;
    bool takesArgument;
    std::function<void(Component&, const Argument&)> call;
    std::function<bool(const Argument&)> accepts;
};

struct EventInfo {
    std::string_view name;
    // Adds a template's binding; the operation gets the event's own value if it has one.
    std::function<void(Component&, const Owner* owner, std::function<void(const Argument&)>)> bind;
};

// An event that a template connected with an operation. It is kept, so that copies get it too.
struct Binding {
    const EventInfo* event;
    Ref<Component> target;
    const OperationInfo* operation;
    Argument argument;
    // If set, the target is the nearest such component above the source when the event is raised.
    const ClassInfo* outerClass = nullptr;

    void Connect(Component& source) const;
};

struct MemberLists {
    std::vector<FieldInfo> fields;
    std::vector<OperationInfo> operations;
    std::vector<EventInfo> events;

    // These are out of line to save compile time, since every class of the game uses them.
    void Add(FieldInfo&& field);
    void Add(OperationInfo&& operation);
    void Add(EventInfo&& event);
    std::function<void(void*, const CopiedNodes&)> PrepareMember(std::string_view name,
                                                                 const FieldSource& source) const;
    void CopyMembers(const void* from, void* to, const LiveCopy& copy) const;
};

inline bool IsNothing(const Argument& argument)
{
    return argument.index() == 0;
}

template <class T>
Argument ToArgument(const T& value)
{
    if constexpr (std::is_same_v<T, bool>)
        return value;
    else if constexpr (std::is_enum_v<T>)
        return int64_t(value);
    else if constexpr (std::is_integral_v<T>)
        return int64_t(value);
    else if constexpr (std::is_floating_point_v<T>)
        return double(value);
    else if constexpr (std::is_convertible_v<T, std::string>)
        return std::string(value);
    else if constexpr (std::is_convertible_v<T, Ref<Component>>)
        return Ref<Component>(value);
    else if constexpr (std::is_convertible_v<T, Ref<SceneObject>>)
        return Ref<SceneObject>(value);
    else
        return {};
}

// Converts an argument to the parameter type of an operation. Returns false if it does not fit.
template <class T>
bool FromArgument(const Argument& argument, T& value)
{
    if constexpr (std::is_same_v<T, Ref<SceneObject>>) {
        if (auto* component = std::get_if<Ref<Component>>(&argument))
            return (value = *component ? (*component)->Object() : nullptr), true;
        auto* object = std::get_if<Ref<SceneObject>>(&argument);
        return object && (value = *object, true);
    } else if constexpr (requires { value.template As<Component>(); }) {
        if (auto* component = std::get_if<Ref<Component>>(&argument)) {
            using Target = std::remove_reference_t<decltype(*value)>;
            value = component->template As<Target>();
            if (!value && *component)
                value = (*component)->template Get<Target>();
            return true;
        }
        auto* object = std::get_if<Ref<SceneObject>>(&argument);
        return object &&
               (value =
                    *object ? (*object)->template Get<std::remove_reference_t<decltype(*value)>>() : nullptr,
                true);
    } else {
        if (auto* text = std::get_if<std::string>(&argument)) {
            try {
                value = FieldKind<T>::Read({*text});
                return true;
            } catch (const Error&) {
                return false;
            }
        }
        if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
            if (auto* flag = std::get_if<bool>(&argument))
                return (value = T(*flag)), true;
            if (auto* whole = std::get_if<int64_t>(&argument))
                return (value = T(*whole)), true;
            if (auto* number = std::get_if<double>(&argument))
                return (value = T(*number)), true;
        }
        return false;
    }
}

// The list of what templates, clips and calls by name may touch in a class. Each class names only
// its own members; those of its bases are inherited.
template <class T>
class Members {
public:
    explicit Members(MemberLists& lists) : m_lists(lists) {}

    template <class Value, class Base>
    Members& Field(std::string_view name, Value Base::*member)
    {
        FieldInfo info{name, {}, {}};
        info.prepare = [member](const FieldSource& source) -> std::function<void(void*, const CopiedNodes&)> {
            if constexpr (ValueField<Value>)
                return [member, value = FieldKind<Value>::Read(source)](void* target, const CopiedNodes&) {
                    Target(target).*member = value;
                };
            else
                return [member, set = FieldKind<Value>::Prepare(source)](
                           void* target, const CopiedNodes& copied) { set(Target(target).*member, copied); };
        };
        info.copy = [member](const void* from, void* to, const LiveCopy& copy) {
            CopyField<Value>(Target(const_cast<void*>(from)).*member, Target(to).*member, copy);
        };
        m_lists.Add(std::move(info));
        return *this;
    }

    template <class Result, class Base>
    Members& Operation(std::string_view name, Result (Base::*operation)())
    {
        m_lists.Add(OperationInfo{
            name, false,
            [operation](Component& component, const Argument&) { (Target(&component).*operation)(); },
            IsNothing});
        return *this;
    }

    template <class Result, class Base, class Parameter>
    Members& Operation(std::string_view name, Result (Base::*operation)(Parameter))
    {
        using Value = std::decay_t<Parameter>;
        m_lists.Add(OperationInfo{name, true,
                                  [operation, name](Component& component, const Argument& argument) {
                                      Value value{};
                                      if (!FromArgument(argument, value) && argument.index() != 0)
                                          throw Error(std::string(name) + " does not take this argument");
                                      (Target(&component).*operation)(value);
                                  },
                                  [](const Argument& argument) {
                                      Value value{};
                                      return FromArgument(argument, value);
                                  }});
        return *this;
    }

    template <class Base, class... Args>
    Members& Event(std::string_view name, engine::Event<Args...> Base::*event)
    {
        m_lists.Add(EventInfo{
            name,
            [event](Component& component, const Owner* owner, std::function<void(const Argument&)> call) {
                (Target(&component).*event).Bind(owner, [call = std::move(call)](const Args&... args) {
                    if constexpr (sizeof...(Args) == 1)
                        call(ToArgument(args...));
                    else
                        call({});
                });
            }});
        return *this;
    }

    // The members of a record.
    static const MemberLists& Of()
    {
        static const MemberLists lists = [] {
            MemberLists made;
            Members<T> members(made);
            T::Describe(members);
            return made;
        }();
        return lists;
    }

private:
    // Components are passed as Component*, so that the members of a base class work on derived classes.
    static T& Target(void* target)
    {
        if constexpr (std::derived_from<T, Component>)
            return static_cast<T&>(*static_cast<Component*>(target));
        else
            return *static_cast<T*>(target);
    }

    MemberLists& m_lists;
};

// What the compiler knows of a component class.
struct ClassFacts {
    const std::type_info* type = nullptr;
    FrameHooks hooks;
    std::unique_ptr<Component> (*make)() = nullptr; // null for abstract classes
    void (*claimInstance)(Component&) = nullptr;    // null if it has no single instance
    void (*describe)(MemberLists&) = nullptr;
};

// A component class of the program: its names, its members and how to make one.
struct ClassInfo : ClassFacts {
    explicit ClassInfo(const ClassFacts& facts);

    std::string fullName;       // "common.LocalDataController"
    std::string_view shortName; // "LocalDataController"

    // These search the bases too, and return null if there is no match.
    const FieldInfo* FindField(std::string_view name) const;
    const OperationInfo* FindOperation(std::string_view name) const;
    const EventInfo* FindEvent(std::string_view name) const;
    const MemberLists& AllMembers() const;      // the class's own first
    bool IsA(const std::type_info& base) const; // any base class or interface
    bool IsCalled(std::string_view name) const; // the class itself or a base, by full or short name

    // Finds a class by its full or short name. An ambiguous short name finds nothing.
    static const ClassInfo* Find(std::string_view name);
    static std::vector<const ClassInfo*> All();
    static const ClassInfo& Add(const ClassFacts& facts);

private:
    mutable std::unique_ptr<MemberLists> m_members;
};

template <class T>
const ClassInfo& RegisterClass()
{
    ClassFacts facts;
    facts.type = &typeid(T);
    facts.hooks = T::HooksOfClass();
    if constexpr (!std::is_abstract_v<T>)
        facts.make = []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
    if constexpr (std::derived_from<T, InstanceSlot>)
        facts.claimInstance = [](Component& component) { static_cast<T&>(component).ClaimInstance(); };
    facts.describe = [](MemberLists& lists) {
        Members<T> members(lists);
        T::Describe(members);
    };
    return ClassInfo::Add(facts);
}

}

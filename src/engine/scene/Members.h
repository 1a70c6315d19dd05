#pragma once

#include "engine/core/ErrorBoundary.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Instance.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

namespace engine {

struct FieldInfo {
    std::string name;
    void* (*find)(void* owner); // components are passed as Component*
    const FieldType* type;
};

struct OperationInfo {
    std::string_view name;
    bool takesArgument;
    bool (*accepts)(const Argument&);
    bool (*call)(Component&, const Argument&); // returns false, without a call, if the argument does not fit

    void Call(Component& component, const Argument& argument) const; // throws an Error if it does not fit
};

struct EventInfo {
    std::string name;
    // Adds a template's binding; the operation gets the event's own value if it has one.
    void (*bind)(Component&, const Owner* owner, std::function<void(const Argument&)>);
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

// The value that a template gives one field.
struct FieldValue {
    const FieldInfo* field;
    FieldSetter set;

    void Apply(void* owner, const CopiedNodes& copied) const { set(field->find(owner), copied); }
};

struct MemberLists {
    std::vector<FieldInfo> fields;
    std::vector<OperationInfo> operations;
    std::vector<EventInfo> events;

    // These are out of line to save compile time, since every class of the game uses them.
    void AddField(std::string_view member, void* (*find)(void* owner), const FieldType& type);
    void AddOperation(const OperationInfo& operation);
    void AddEvent(std::string_view member, decltype(EventInfo::bind) bind);
    FieldValue PrepareField(std::string_view name, const FieldSource& source) const; // throws an Error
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

template <class T>
T& OwnerOf(void* owner)
{
    // Components are passed as Component*, so that the members of a base class work on derived classes.
    if constexpr (std::derived_from<T, Component>)
        return static_cast<T&>(*static_cast<Component*>(owner));
    else
        return *static_cast<T*>(owner);
}

// These add a member of T to its lists: a field, an event, or an operation without or with a parameter.
template <class T, auto member, class Value, class Base>
void AddMember(MemberLists& lists, std::string_view name, Value Base::*)
{
    lists.AddField(
        name, [](void* owner) -> void* { return &(OwnerOf<T>(owner).*member); }, fieldTypeOf<Value>);
}

template <class T, auto member, class Base, class... Args>
void AddMember(MemberLists& lists, std::string_view name, Event<Args...> Base::*)
{
    lists.AddEvent(
        name, [](Component& source, const Owner* owner, std::function<void(const Argument&)> call) {
            (static_cast<T&>(source).*member).Bind(owner, [call = std::move(call)](const Args&... args) {
                if constexpr (sizeof...(Args) == 1)
                    call(ToArgument(args...));
                else
                    call({});
            });
        });
}

template <class T, auto member, class Result, class Base>
void AddMember(MemberLists& lists, std::string_view name, Result (Base::*)())
{
    lists.AddOperation({name, false, IsNothing, [](Component& component, const Argument&) {
                            (static_cast<T&>(component).*member)();
                            return true;
                        }});
}

template <class Value>
bool AcceptsArgument(const Argument& argument)
{
    Value value{};
    return FromArgument(argument, value);
}

template <class T, auto member, class Result, class Base, class Parameter>
void AddMember(MemberLists& lists, std::string_view name, Result (Base::*)(Parameter))
{
    using Value = std::decay_t<Parameter>;
    lists.AddOperation(
        {name, true, AcceptsArgument<Value>, [](Component& component, const Argument& argument) {
             Value value{};
             if (!FromArgument(argument, value) && !IsNothing(argument))
                 return false;
             (static_cast<T&>(component).*member)(value);
             return true;
         }});
}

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
const ClassInfo& RegisterClass(void (*describe)(MemberLists&))
{
    ClassFacts facts;
    facts.type = &typeid(T);
    facts.hooks = T::HooksOfClass();
    if constexpr (!std::is_abstract_v<T>)
        facts.make = []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
    if constexpr (std::derived_from<T, InstanceSlot>)
        facts.claimInstance = [](Component& component) { static_cast<T&>(component).ClaimInstance(); };
    facts.describe = describe;
    return ClassInfo::Add(facts);
}

template <class T, auto member>
void AddMember(MemberLists& lists, std::string_view name, int)
{
    AddMember<T, member>(lists, name, member);
}
// Of an overloaded operation, templates call the one without a parameter or with a text.
template <class T, void (T::*operation)()>
void AddMember(MemberLists& lists, std::string_view name, long)
{
    AddMember<T, operation>(lists, name, operation);
}
template <class T, void (T::*operation)(const std::string&)>
void AddMember(MemberLists& lists, std::string_view name, long)
{
    AddMember<T, operation>(lists, name, operation);
}

}

// Registers a component class in its source file, with the members that templates and clips may use:
//
//     REGISTER_COMPONENT(LobbyHeaderView, m_nickname, OnOpened, BuyCoins)
//
// Templates set the field "nickname", connect the event "opened" and call the operation "BuyCoins". Members
// of base classes are inherited.
#define REGISTER_COMPONENT(Name, ...)                                                                        \
    const engine::ClassInfo& Name::StaticClass()                                                             \
    {                                                                                                        \
        static const engine::ClassInfo& info = engine::RegisterClass<Name>(                                  \
            []([[maybe_unused]] engine::MemberLists& lists) { ENGINE_ADD_MEMBERS(Name, __VA_ARGS__) });      \
        return info;                                                                                         \
    }                                                                                                        \
    [[maybe_unused]] static const engine::ClassInfo& registered##Name = Name::StaticClass();

// Does the same for the fields of a record, a plain struct that a component's field holds. The struct
// declares `static const engine::MemberLists& Members();`.
#define REGISTER_RECORD(Name, ...)                                                                           \
    const engine::MemberLists& Name::Members()                                                               \
    {                                                                                                        \
        static const engine::MemberLists members = [] {                                                      \
            engine::MemberLists lists;                                                                       \
            ENGINE_ADD_MEMBERS(Name, __VA_ARGS__)                                                            \
            return lists;                                                                                    \
        }();                                                                                                 \
        return members;                                                                                      \
    }

// Repeats itself for each member. The preprocessor expands a macro inside itself only when it reads the
// result again, so ENGINE_READ_AGAIN makes it do that often enough for 300 members.
#define ENGINE_ADD_MEMBERS(Name, ...) __VA_OPT__(ENGINE_READ_AGAIN(ENGINE_ADD_MEMBER(Name, __VA_ARGS__)))
#define ENGINE_ADD_MEMBER(Name, member, ...)                                                                 \
    engine::AddMember<Name, &Name::member>(lists, #member, 0);                                               \
    __VA_OPT__(ENGINE_NEXT_MEMBER ENGINE_EMPTY_PARENTHESES(Name, __VA_ARGS__))
#define ENGINE_NEXT_MEMBER() ENGINE_ADD_MEMBER
#define ENGINE_EMPTY_PARENTHESES ()
#define ENGINE_READ_AGAIN(...) ENGINE_READ_3(ENGINE_READ_3(ENGINE_READ_3(ENGINE_READ_3(__VA_ARGS__))))
#define ENGINE_READ_3(...) ENGINE_READ_2(ENGINE_READ_2(ENGINE_READ_2(ENGINE_READ_2(__VA_ARGS__))))
#define ENGINE_READ_2(...) ENGINE_READ_1(ENGINE_READ_1(ENGINE_READ_1(ENGINE_READ_1(__VA_ARGS__))))
#define ENGINE_READ_1(...) ENGINE_READ(ENGINE_READ(ENGINE_READ(ENGINE_READ(__VA_ARGS__))))
#define ENGINE_READ(...) __VA_ARGS__

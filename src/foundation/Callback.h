#pragma once

#include "engine/core/Ref.h"

#include <functional>
#include <type_traits>

namespace foundation {

// A function that is called later and does nothing once its owner is gone. Calling an empty one does
// nothing either.
//
//     popups->Show<RulesPopup>(mode, {this, &MenuView::OnRulesClosed});
//     popups->Show<RulesPopup>(mode, {this, [this] { Refresh(); }});
template <class... Values>
class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    Callback(const engine::Owner* owner, std::function<void(Values...)> function)
    {
        if (function)
            m_function = engine::WhileAlive(owner, std::move(function));
    }
    template <class Target, class Result, class Base, class... Parameters>
    Callback(Target* owner, Result (Base::*member)(Parameters...))
        : Callback(owner, [owner, member](Values... values) { (owner->*member)(std::move(values)...); })
    {
    }

    explicit operator bool() const { return bool(m_function); }
    void operator()(Values... values) const
    {
        if (m_function)
            m_function(std::move(values)...);
    }

private:
    template <class Function>
    friend struct Unowned;

    std::function<void(Values...)> m_function;
};

// Marks a function that captures nothing that could be destroyed before it runs.
template <class Function>
struct Unowned {
    explicit Unowned(Function function) : m_function(std::move(function)) {}

    template <class... Values>
    operator Callback<Values...>() &&
    {
        Callback<Values...> callback;
        callback.m_function = std::move(m_function);
        return callback;
    }

private:
    Function m_function;
};

}

#pragma once

#include "engine/core/Error.h"

#include <string>

// What the action complains about; empty when it does not.
template <class Action>
std::string ErrorText(Action action)
{
    try {
        action();
    } catch (const engine::Error& error) {
        return error.what();
    }
    return {};
}

#pragma once

#include "engine/core/Error.h"

#include <string>

// Returns the message of the error that the action throws, or an empty text.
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

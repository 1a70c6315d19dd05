#pragma once

#include <cstdio>
#include <exception>

namespace server {

// Runs the action and reports an exception on the standard error stream, so that one bad request cannot end
// the server. Returns whether the action completed.
bool RunGuarded(const auto& action)
{
    try {
        action();
        return true;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "server: %s\n", error.what());
        return false;
    }
}

}

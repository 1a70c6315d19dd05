#pragma once

#include <stdexcept>

namespace engine {

// What game code throws. Errors stop at the border of the callback they were thrown in: they are
// logged there, and the next callback runs.
class Error : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// A caller passed something that no caller may pass.
class ArgumentError : public Error {
public:
    using Error::Error;
};

}

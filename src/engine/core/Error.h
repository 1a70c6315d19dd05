#pragma once

#include <stdexcept>

namespace engine {

// The exception that game code throws. It stops at the error boundary around the callback, where it is
// logged, and the next callback runs.
class Error : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// A caller passed an invalid argument.
class ArgumentError : public Error {
public:
    using Error::Error;
};

}

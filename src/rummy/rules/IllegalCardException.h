#pragma once

#include "engine/core/Error.h"

namespace rummy {

// A card was thrown that the hand does not hold.
class IllegalCardException : public Error {
public:
    using Error::Error;
};

}

#pragma once

#include "engine/core/Error.h"

namespace rummy {

// Thrown when a card is discarded that the hand does not hold.
class IllegalCardException : public Error {
public:
    using Error::Error;
};

}

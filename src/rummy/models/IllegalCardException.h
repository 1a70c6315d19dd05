#pragma once

#include "engine/core/Error.h"

namespace rummy::models {

// A card was thrown that the hand does not hold.
class IllegalCardException : public engine::Error {
public:
    using Error::Error;
};

}

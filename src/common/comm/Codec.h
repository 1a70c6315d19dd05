#pragma once

#include "features/framework/comm/MMessage.h"

#include <string>
#include <string_view>

namespace common {

using features::framework::CompositeParam;
using features::framework::MMessage;
using features::framework::Param;
using features::framework::SimpleParam;

// Messages of the game server as they travel: C4{77,{3,AS},{}} in UTF-8. Nothing is escaped.
class Encoder {
public:
    // Values can't hold braces and commas. Where a player has typed some, look-alikes travel in their place.
    static std::string Encode(const MMessage& message);
};

class Decoder {
public:
    // Lists in lists: the game needs four, and each takes a place on the stack.
    static constexpr int DeepestList = 32;

    // An Error tells of what is no message. A list that breaks off keeps what is complete.
    static MMessage Decode(std::string_view payload);
};

}

#pragma once

#include "features/framework/comm/MMessage.h"

#include <string>
#include <string_view>

namespace common {

using features::framework::CompositeParam;
using features::framework::MMessage;
using features::framework::Param;
using features::framework::SimpleParam;

// The wire format of the game server's messages: C4{77,{3,AS},{}} in UTF-8. Nothing is escaped.
class Encoder {
public:
    // Values can't hold braces and commas. Where a player has typed some, similar characters replace them.
    static std::string Encode(const MMessage& message);
};

class Decoder {
public:
    // Limits the recursion. The game nests lists four deep.
    static constexpr int deepestList = 32;

    // Throws an Error if the payload is not a message. A truncated list keeps its complete entries.
    static MMessage Decode(std::string_view payload);
};

}

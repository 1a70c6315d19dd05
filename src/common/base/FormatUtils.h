#pragma once

#include "engine/data/Collections.h"
#include "engine/data/Format.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace common {

// Converts texts for the servers and the log. What players read is written by foundation/Wording.h.
class FormatUtils {
public:
    // Converts 1.2.3 to 1,002,003. Throws an Error if a part is not a number.
    static int VersionToVersionCode(std::string_view version);
    static std::string VersionCodeToVersion(int versionCode);

    template <class Items>
    static std::string FormatList(const Items& items, std::string_view separator)
    {
        return engine::data::Join(items, separator);
    }
    // Formats the name of a friend on the social network.
    template <class FacebookData>
    static std::string FormatFacebookName(const FacebookData& data)
    {
        return data.firstName + " " + data.lastName;
    }

    // JSON inside messages of the game server uses ( ) and ~ in place of braces and commas. This restores
    // them.
    static std::string ConvertJSONChars(std::string text);
};

// A formatter for FormatWith: "{0:game;games}" prints 1 game, 2 games.
class PluralFormatProvider {
public:
    std::string operator()(std::string_view format, const engine::data::FormatArgument& argument) const;
};

}

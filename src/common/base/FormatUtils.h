#pragma once

#include "engine/data/Collections.h"
#include "engine/data/Format.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace common {

// Formats the numbers that players see: balances, buy-ins, prices and prizes. A missing amount gives an empty
// text. Short forms choose their suffix before rounding, so they may round up to 1000K.
class FormatUtils {
public:
    static std::string FormatBalance(int64_t amount);                      // 12,345
    static std::string FormatBuyIn(std::optional<int64_t> amount);         // 12.35K
    static std::string FormatPrice(std::optional<int64_t> amount);         // 12,345, from 100K on
    static std::string FormatContestPrize(std::optional<int64_t> amount);  // 12.35K, 10.00K
    static std::string FormatBuyInRoundDown(int64_t amount);               // 12.3K: three digits
    static std::string ShortenedFormat(int64_t amount);                    // 12K
    static std::string FormatRoundedNumber(std::optional<int64_t> amount); // short if nothing is lost
    static std::string FormatRoundedNineDigitsNumber(std::optional<int64_t> amount); // without the K
    static std::string FormatJackpot(double amount);
    static int64_t SignificantDigits(int64_t amount); // the first three, then zeros

    // These add an inline sprite, such as the coin, to the number.
    static std::string FormatBalanceWithCoinSprite(int64_t amount, int spriteIndex, bool addSpace,
                                                   bool toTheLeft);
    static std::string FormatBuyInWithCoinSprite(int64_t amount, int spriteIndex, bool addSpace,
                                                 bool toTheLeft);

    // Converts 1.2.3 to 1,002,003. Throws an Error if a part is not a number.
    static int VersionToVersionCode(std::string_view version);
    static std::string VersionCodeToVersion(int versionCode);

    template <class Items>
    static std::string FormatList(const Items& items, std::string_view separator)
    {
        return engine::data::Join(items, separator);
    }
    template <class Map>
    static std::string FormatDictionary(const Map& map)
    {
        std::vector<std::string> pairs;
        for (const auto& [key, value] : map)
            pairs.push_back(Format("{0}={1}", key, value));
        return engine::data::Join(pairs, ",");
    }
    // Formats the name of a friend on the social network.
    template <class FacebookData>
    static std::string FormatFacebookName(const FacebookData& data)
    {
        return data.firstName + " " + data.lastName;
    }

    static std::string GetLogTime(); // 9:05:07.25, local

    // JSON inside messages of the game server uses ( ) and ~ in place of braces and commas. This restores
    // them.
    static std::string ConvertJSONChars(std::string text);
    // The same for text that may also be compressed.
    static std::string ConvertCompressedJSONChars(const std::string& text);
};

// A formatter for FormatWith: "{0:game;games}" prints 1 game, 2 games.
class PluralFormatProvider {
public:
    std::string operator()(std::string_view format, const engine::data::FormatArgument& argument) const;
};

}

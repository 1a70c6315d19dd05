#pragma once

#include "engine/data/Collections.h"
#include "engine/data/Format.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace common {

// The game's numbers as players see them: balances, buy-ins, prices, prizes. No amount prints as no
// text where it is allowed. Short forms cross a step by rounding without taking the next letter.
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

    // With a picture such as the coin beside the number.
    static std::string FormatBalanceWithCoinSprite(int64_t amount, int spriteIndex, bool addSpace,
                                                   bool toTheLeft);
    static std::string FormatBuyInWithCoinSprite(int64_t amount, int spriteIndex, bool addSpace,
                                                 bool toTheLeft);

    // 1.2.3 is 1,002,003. An Error tells of a part that is no number.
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
    // Of a friend on the social network.
    template <class FacebookData>
    static std::string FormatFacebookName(const FacebookData& data)
    {
        return data.First_name + " " + data.Last_name;
    }

    static std::string GetLogTime(); // 9:05:07.25, local

    // JSON in messages of the game server carries ( ) and ~ for the braces and commas that are its own.
    static std::string ConvertJSONChars(std::string text);
    // The same for text that may be packed as well.
    static std::string ConvertCompressedJSONChars(const std::string& text);
};

// A formatter for FormatWith: "{0:game;games}" prints 1 game, 2 games.
class PluralFormatProvider {
public:
    std::string operator()(std::string_view format, const engine::data::FormatArgument& argument) const;
};

}

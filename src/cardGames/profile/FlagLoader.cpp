/*
 * Turns a country code into its index in the table, and the index into the sprite "flag/" plus the
 * code. Callers that pass an index depend on the table's order.
 */
#include "cardGames/profile/FlagLoader.h"

#include "common/base/Log.h"

namespace cardGames {

namespace {

constexpr std::string_view countries[] = {"BR", "US", "AU", "NZ", "CA", "GB", "BE", "AT", "DK", "FI", "FR",
                                          "DE", "IE", "IL", "IT", "LU", "NO", "ES", "SE", "CH", "AE"};

}

SpritePointer FlagLoader::GetFlag(const std::string& countryCode)
{
    // The comparison is exact: "US" is found at index 1, while "us" isn't found and is logged.
    if (const auto found = std::ranges::find(countries, countryCode); found != std::end(countries))
        return GetFlag(int(found - countries));
    if (countryCode != "ZZ")
        LogError("There is no flag for the country " + countryCode);
    return nullptr;
}

SpritePointer FlagLoader::GetFlag(int index)
{
    if (index < 0 || index >= std::ssize(countries))
        throw ArgumentError(index < 0 ? "OOB negative index" : "OOB index");
    return ui::Theme::GetSprite("flag/" + std::string(countries[index]));
}

}

/*
 * Converts the text that a concrete source finds for a key into the type that the caller wants.
 * Each read goes through GetString to TryGetConfigValue, and GetInt also goes through GetDouble,
 * so a whole number may be written with a fraction.
 */
#include "common/services/ISettingsDataSource.h"

#include "common/base/LowerCase.h"

#include <limits>

namespace common {

std::string ISettingsDataSource::GetString(const std::string& key, std::string_view defaultValue,
                                           bool getExplicit) const
{
    return TryGetConfigValue(key, getExplicit).value_or(std::string(defaultValue));
}

int ISettingsDataSource::GetInt(const std::string& key, int defaultValue) const
{
    const double value = engine::data::RoundHalfEven(GetDouble(key, defaultValue));
    // Checked before the cast, because converting a double that int cannot hold is undefined. A
    // setting of 3000000000 therefore gives the default.
    const bool fits = value >= std::numeric_limits<int>::min() && value <= std::numeric_limits<int>::max();
    return fits ? int(value) : defaultValue;
}

bool ISettingsDataSource::GetBool(const std::string& key, bool defaultValue) const
{
    // Case does not matter: TRUE reads as true. A word in neither list, such as 2, gives the
    // default.
    const std::string word = LowerCase(GetString(key, ""));
    if (word == "1" || word == "true" || word == "yes" || word == "on")
        return true;
    if (word == "0" || word == "false" || word == "no" || word == "off")
        return false;
    return defaultValue;
}

double ISettingsDataSource::GetDouble(const std::string& key, double defaultValue) const
{
    return engine::data::ParseNumber<double>(GetString(key, "")).value_or(defaultValue);
}

Json ISettingsDataSource::GetSerializedObject(const std::string& key) const
{
    return Json::TryParse(GetString(key, ""));
}

}

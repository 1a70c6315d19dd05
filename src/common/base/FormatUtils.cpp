/*
 * Packs versions into numbers and back, restores JSON punctuation, and adds the singular or plural
 * to a count. A version code holds three decimal digits for each part after the first, so the way
 * back works only for parts up to 999.
 */
#include "common/base/FormatUtils.h"

#include "engine/core/Error.h"
#include "engine/data/Text.h"

using engine::data::ParseNumber;

namespace common {

namespace {

constexpr int64_t thousand = 1'000;
constexpr int64_t million = 1'000'000;

}

int FormatUtils::VersionToVersionCode(std::string_view version)
{
    int64_t code = 0;
    int64_t unit = million;
    // The unit goes from 1,000,000 to 1,000, 1 and then 0: "1.2" gives 1,002,000, and a fourth
    // part must be a number but adds nothing.
    for (const std::string& part : engine::data::Split(version, ".")) {
        const auto number = ParseNumber<int>(part);
        if (!number)
            throw Error(Format("\"{0}\" is no version", version));
        code += *number * unit;
        unit /= thousand;
    }
    return int(code);
}

std::string FormatUtils::VersionCodeToVersion(int versionCode)
{
    return Format("{0}.{1}.{2}", versionCode / million, versionCode % million / thousand,
                  versionCode % thousand);
}

std::string FormatUtils::ConvertJSONChars(std::string text)
{
    // Works letter by letter without parsing, so these signs change inside string values too.
    for (char& letter : text)
        letter = letter == '~' ? ',' : letter == '(' ? '{' : letter == ')' ? '}' : letter;
    return text;
}

std::string PluralFormatProvider::operator()(std::string_view format,
                                             const engine::data::FormatArgument& argument) const
{
    const std::string text = argument.Text();
    if (format.empty())
        return text;
    const auto forms = engine::data::Split(format, ";");
    const auto count = ParseNumber<int>(text);
    // An empty count also picks form 1, but is rejected below. With "game;games", 0 takes the
    // plural.
    const size_t form = count == 1 ? 0 : 1;
    if (!count || form >= forms.size())
        throw Error(Format("\"{0}\" does not fit {1}", format, text));
    return text + " " + forms[form];
}

}

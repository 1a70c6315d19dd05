#include "common/base/FormatUtils.h"

#include "common/base/GZipCompressor.h"
#include "engine/core/Error.h"
#include "engine/data/DateTime.h"
#include "engine/data/Text.h"

using engine::data::ParseNumber;
using engine::data::ToText;

namespace common {

namespace {

constexpr int64_t thousand = 1'000;
constexpr int64_t million = 1'000'000;
constexpr int64_t billion = 1'000'000'000;

// The pattern for amounts from a threshold upwards. The largest comes first, and the last covers all smaller
// amounts.
struct Step {
    int64_t from;
    std::string_view pattern;
};

std::string FormatBySize(int64_t size, int64_t amount, std::initializer_list<Step> steps)
{
    for (const Step& step : steps)
        if (size >= step.from)
            return ToText(amount, step.pattern);
    return ToText(amount, std::prev(steps.end())->pattern);
}

std::string FormatIfRound(std::optional<int64_t> amount, int64_t leastInThousands)
{
    if (!amount)
        return {};
    if (*amount >= billion && *amount % (billion / 10) == 0)
        return ToText(*amount, "#,,,.##B");
    if (*amount >= million && *amount % (million / 10) == 0)
        return ToText(*amount, "#,,.##M");
    if (*amount >= leastInThousands && *amount % thousand == 0)
        return ToText(*amount, "#,.##K");
    return FormatUtils::FormatBalance(*amount);
}

std::string WithSprite(const std::string& number, int spriteIndex, bool addSpace, bool toTheLeft)
{
    const std::string sprite = Format("<sprite={0}>", spriteIndex);
    const std::string space = addSpace ? " " : "";
    return toTheLeft ? sprite + space + number : number + space + sprite;
}

}

std::string FormatUtils::FormatBalance(int64_t amount)
{
    return ToText(amount, "#,##0");
}

std::string FormatUtils::FormatBuyIn(std::optional<int64_t> amount)
{
    if (!amount)
        return {};
    // The most negative amount has no absolute value.
    const int64_t size = std::abs(std::max(*amount, -std::numeric_limits<int64_t>::max()));
    return FormatBySize(size, *amount,
                        {{billion, "#,,,.##B"}, {million, "#,,.##M"}, {10'000, "#,.##K"}, {0, "#,##0"}});
}

std::string FormatUtils::FormatPrice(std::optional<int64_t> amount)
{
    if (!amount)
        return {};
    return FormatBySize(*amount, *amount,
                        {{billion, "#,#,,,.##B"}, {million, "#,#,,.##M"}, {100'000, "#,#,K"}, {0, "#,0"}});
}

std::string FormatUtils::FormatContestPrize(std::optional<int64_t> amount)
{
    if (!amount)
        return {};
    return FormatBySize(*amount, *amount,
                        {{billion, "#,#,,,.00B"}, {million, "#,#,,.00M"}, {10'000, "#,#,.00K"}, {0, "#,0"}});
}

int64_t FormatUtils::SignificantDigits(int64_t amount)
{
    int64_t unit = 1;
    while (amount / unit >= thousand)
        unit *= 10;
    return amount - amount % unit;
}

std::string FormatUtils::FormatBuyInRoundDown(int64_t amount)
{
    amount = SignificantDigits(amount);
    return FormatBySize(
        amount, amount,
        {{billion, "0,,,.##B"}, {million, "0,,.##M"}, {100'000, "0,k"}, {thousand, "0,.##K"}, {0, "#,0"}});
}

std::string FormatUtils::ShortenedFormat(int64_t amount)
{
    amount = SignificantDigits(amount);
    if (amount >= billion)
        return ToText(amount, "0,,,B");
    if (amount >= million)
        return ToText(amount / million, "0M");
    if (amount >= thousand)
        return ToText(amount / thousand, amount < 100'000 ? "0K" : "0k");
    return ToText(amount, "#,0");
}

std::string FormatUtils::FormatRoundedNumber(std::optional<int64_t> amount)
{
    return FormatIfRound(amount, 10'000);
}

std::string FormatUtils::FormatRoundedNineDigitsNumber(std::optional<int64_t> amount)
{
    return FormatIfRound(amount, std::numeric_limits<int64_t>::max());
}

std::string FormatUtils::FormatJackpot(double amount)
{
    return ToText(amount, "#,##0");
}

std::string FormatUtils::FormatBalanceWithCoinSprite(int64_t amount, int spriteIndex, bool addSpace,
                                                     bool toTheLeft)
{
    return WithSprite(FormatBalance(amount), spriteIndex, addSpace, toTheLeft);
}

std::string FormatUtils::FormatBuyInWithCoinSprite(int64_t amount, int spriteIndex, bool addSpace,
                                                   bool toTheLeft)
{
    return WithSprite(FormatBuyIn(amount), spriteIndex, addSpace, toTheLeft);
}

int FormatUtils::VersionToVersionCode(std::string_view version)
{
    int64_t code = 0;
    int64_t unit = million;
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

std::string FormatUtils::GetLogTime()
{
    return ToText(DateTime::LocalNow(), "H:mm:ss.ff");
}

std::string FormatUtils::ConvertJSONChars(std::string text)
{
    for (char& letter : text)
        letter = letter == '~' ? ',' : letter == '(' ? '{' : letter == ')' ? '}' : letter;
    return text;
}

std::string FormatUtils::ConvertCompressedJSONChars(const std::string& text)
{
    return ConvertJSONChars(GZipCompressor::DecompressString(text));
}

std::string PluralFormatProvider::operator()(std::string_view format,
                                             const engine::data::FormatArgument& argument) const
{
    const std::string text = argument.Text();
    if (format.empty())
        return text;
    const auto forms = engine::data::Split(format, ";");
    const auto count = ParseNumber<int>(text);
    const size_t form = count == 1 ? 0 : 1;
    if (!count || form >= forms.size())
        throw Error(Format("\"{0}\" does not fit {1}", format, text));
    return text + " " + forms[form];
}

}

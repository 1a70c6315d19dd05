/*
 * Turns name and value pairs into a query string and back, without escaping in either direction.
 * Building therefore admits only characters that need no escape, and parsing returns the text as
 * it stands.
 */
#include "foundation/HttpUtils.h"

#include "engine/core/Error.h"
#include "engine/data/Format.h"
#include "engine/data/Text.h"

#include <algorithm>

namespace foundation {

namespace {

bool IsSafe(std::string_view text)
{
    // Empty text passes, so a pair with an empty value is written as "key=". A percent sign does
    // not, so values that are already escaped count as unsafe.
    return text.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~") ==
           text.npos;
}

}

std::string HttpUtils::CreateQueryParamsString(const QueryParams& data, bool throwOnUnsafeParam)
{
    std::string query, unsafe;
    for (const auto& [key, value] : data) {
        if (AreParamsSafe(key, value))
            query += (query.empty() ? "?" : "&") + key + "=" + value;
        else
            unsafe += Format("{0}key: {1}, value: {2}", unsafe.empty() ? "" : ", ", key, value);
    }
    if (throwOnUnsafeParam && !unsafe.empty())
        throw ArgumentError("Unsafe param detected. " + unsafe);
    return query;
}

bool HttpUtils::AreParamsSafe(std::string_view key, std::string_view value)
{
    return IsSafe(key) && IsSafe(value);
}

QueryParams HttpUtils::ParseQueryParams(std::string_view url)
{
    QueryParams params;
    const size_t begin = url.find('?');
    if (begin == url.npos)
        return params;
    // Without a "#", find returns npos and the count stays huge, which substr cuts to the rest of
    // the text.
    for (const std::string& piece :
         engine::data::Split(url.substr(begin + 1, url.find('#') - begin - 1), "&")) {
        const auto sides = engine::data::Split(piece, "=");
        if (sides.size() != 2)
            continue;
        // A repeated name keeps its first place but takes its last value: "?a=1&b=2&a=3" gives
        // a=3, b=2.
        const auto known = std::ranges::find(params, sides[0], &QueryParams::value_type::first);
        if (known == params.end())
            params.emplace_back(sides[0], sides[1]);
        else
            known->second = sides[1];
    }
    return params;
}

}

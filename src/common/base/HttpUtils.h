#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace common {

using QueryParams = std::vector<std::pair<std::string, std::string>>;

// The part of an address behind its question mark.
class HttpUtils {
public:
    // "?retry=1&a=b", or nothing. Names and values that no address may hold are left out, or with the flag
    // an ArgumentError tells of them.
    static std::string CreateQueryParamsString(const QueryParams& data, bool throwOnUnsafePram);
    static bool AreParamsSafe(std::string_view key, std::string_view value);
    // Nothing is unescaped; pieces without exactly one "=" are skipped.
    static QueryParams ParseQueryParams(std::string_view url);
};

}

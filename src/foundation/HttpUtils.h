#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace foundation {

using QueryParams = std::vector<std::pair<std::string, std::string>>;

// Builds and parses the query string of a URL.
class HttpUtils {
public:
    // Returns a query such as "?retry=1&a=b", or an empty text. Names and values that are unsafe in a URL are
    // left out, or with the flag cause an ArgumentError.
    static std::string CreateQueryParamsString(const QueryParams& data, bool throwOnUnsafeParam);
    static bool AreParamsSafe(std::string_view key, std::string_view value);
    // Values are not unescaped, and parts without exactly one "=" are skipped.
    static QueryParams ParseQueryParams(std::string_view url);
};

}

/*
 * Stores the first part of broken downloads in a short list, from which Take removes an entry as
 * it hands it out.
 */
#include "engine/net/BrokenDownloads.h"

#include <algorithm>

namespace engine::net {

void BrokenDownloads::Keep(const std::string& url, const HttpResponse& partial)
{
    constexpr size_t mostKept = 8;
    const std::string_view version = partial.Version();
    // A weak ETag also matches files whose bytes differ, and joining two such parts would damage
    // the result.
    const bool allowsForOtherBytes = version.starts_with("W/");
    if (version.empty() || allowsForOtherBytes || partial.body.empty())
        return;
    m_beginnings.emplace_front(url, Beginning{partial.body, std::string(version)});
    if (m_beginnings.size() > mostKept)
        m_beginnings.pop_back();
}

BrokenDownloads::Beginning BrokenDownloads::Take(const std::string& url)
{
    // Finds the newest entry if a URL was kept twice.
    const auto known = std::ranges::find(m_beginnings, url, &std::pair<std::string, Beginning>::first);
    if (known == m_beginnings.end())
        return {};
    Beginning beginning = std::move(known->second);
    m_beginnings.erase(known);
    return beginning;
}

}

/*
 * Funnels launch links, notification links and links followed during the run into Parse, which
 * replaces the held parameters and raises LinkFollowed. GetParam then hands them out, and can
 * remove them as it does.
 */
#include "common/startup/ExternalParamsManager.h"

#include "common/base/Log.h"
#include "engine/device/Machine.h"

#include <algorithm>

namespace common {

namespace {

// A link's query can hold bonus codes, which stay out of the log.
std::string WithoutQuery(const std::string& url)
{
    // Without a question mark, find returns npos and the whole link is kept.
    return url.substr(0, url.find('?'));
}

}

REGISTER_COMPONENT(ExternalParamsManager)

void ExternalParamsManager::Init()
{
    const std::string& url = engine::device::Machine::Instance()->Info().launchAddress;
    if (!url.empty())
        Log("A link has led to the game: " + WithoutQuery(url));
    Parse(url);
}

void ExternalParamsManager::InitParamsWithPushUrl(const std::string& launchUrl)
{
    Log("A notification brings the link " + WithoutQuery(launchUrl));
    Parse(launchUrl);
}

void ExternalParamsManager::Follow(const std::string& url)
{
    // Parse would reject a link that it has seen, so it is forgotten first.
    m_processedAppUrls.erase(url);
    Parse(url);
}

void ExternalParamsManager::Parse(const std::string& url)
{
    // The insertion fails for a known link, which then neither replaces the parameters nor raises
    // the event.
    if (url.empty() || !m_processedAppUrls.insert(url).second)
        return;
    m_queryParams = HttpUtils::ParseQueryParams(url);
    LinkFollowed.Raise();
}

std::optional<std::string> ExternalParamsManager::GetParam(const std::string& name, bool deleteAfterGet)
{
    const auto found = std::ranges::find(m_queryParams, name, &QueryParams::value_type::first);
    if (found == m_queryParams.end())
        return std::nullopt;
    // The value is copied first, because erasing invalidates the iterator.
    std::string value = found->second;
    if (deleteAfterGet)
        m_queryParams.erase(found);
    return value;
}

std::optional<std::string> ExternalParamsManager::GetBonus()
{
    return GetParam(bonusCodeParam, true);
}

}

#include "engine/device/Attribution.h"

#include "engine/core/Error.h"
#include "engine/device/Reports.h"

namespace engine::device {

using data::Json;

void LocalAttribution::SetCustomerId(const std::string& id)
{
    Write(Json::Object({{"user", id}}));
}

void LocalAttribution::Start()
{
    m_isStarted = true;
    RaiseLink();
}

void LocalAttribution::Follow(std::optional<std::string> linkValue)
{
    m_linkValue = std::move(linkValue);
    if (m_isStarted)
        RaiseLink();
}

void LocalAttribution::RaiseLink()
{
    // The exchange empties m_linkValue, so calling Start twice raises a link once.
    if (const auto value = std::exchange(m_linkValue, std::nullopt))
        Later(this, [this, value] { OnDeepLink.Raise({LinkStatus::Found, value}); });
}

void LocalAttribution::SendEvent(const std::string& name, const Json& parameters)
{
    Write(Json::Object({{"event", name}, {"parameters", parameters}}));
}

void LocalAttribution::LogAdRevenue(const AdRevenue& revenue)
{
    Write(Json::Object({{"adRevenue", revenue.amount},
                        {"currency", revenue.currency},
                        {"network", revenue.network},
                        {"parameters", revenue.parameters}}));
}

void LocalAttribution::Write(const Json& values) const
{
    if (IsFailing())
        throw Error("the attribution service has failed");
    Report("attribution", values);
}

}

#include "engine/device/Analytics.h"

#include "engine/core/Error.h"
#include "engine/device/Reports.h"

namespace engine::device {

using data::Json;

void LocalAnalytics::CheckDependencies(std::function<void(const std::string&)> answer)
{
    // The state is read when the answer is given, not when it is requested.
    Later(this, [this, answer = std::move(answer)] { answer(IsFailing() ? "Unavailable" : ""); });
}

void LocalAnalytics::LogEvent(const std::string& name, const Json& parameters)
{
    Write(Json::Object({{"event", name}, {"parameters", parameters}}));
}

void LocalAnalytics::SetUserId(const std::string& id)
{
    Write(Json::Object({{"user", id}}));
}

void LocalAnalytics::SetUserProperty(const std::string& name, const std::string& value)
{
    Write(Json::Object({{"property", name}, {"value", value}}));
}

void LocalAnalytics::Write(const Json& values) const
{
    if (IsFailing())
        throw Error("the analytics service has failed");
    Report("analytics", values);
}

}

#pragma once

#include "engine/data/Json.h"
#include "engine/device/StandIn.h"
#include "engine/scene/Instance.h"

#include <string>

namespace engine::device {

// The service that collects named events about how the game is played. Any call may throw.
class Analytics : public Owner, public SingleInstance<Analytics> {
public:
    static constexpr const char* purchaseEvent = "purchase";
    static constexpr const char* loginEvent = "login";
    static constexpr const char* adImpressionEvent = "ad_impression";

    // The answer is empty if the service is available, or else names the problem.
    virtual void CheckDependencies(std::function<void(const std::string& problem)> answer) = 0;
    virtual void SetVerbose(bool isVerbose) = 0;
    virtual void LogEvent(const std::string& name, const data::Json& parameters) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;

protected:
    Analytics() { ClaimInstance(); }
};

// The desktop stand-in, which writes to the report file.
class LocalAnalytics final : public Analytics, public StandIn {
public:
    void CheckDependencies(std::function<void(const std::string& problem)> answer) override;
    void SetVerbose(bool) override {}
    void LogEvent(const std::string& name, const data::Json& parameters) override;
    void SetUserId(const std::string& id) override;
    void SetUserProperty(const std::string& name, const std::string& value) override;

private:
    void Write(const data::Json& values) const;
};

}

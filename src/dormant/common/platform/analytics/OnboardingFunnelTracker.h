#pragma once

#include <string>

namespace common {

// Reports onboarding steps to the social network, tagged with the player's group in an experiment.
class OnboardingFunnelTracker {
public:
    explicit OnboardingFunnelTracker(std::string expId) : m_expId(std::move(expId)) {}

    void LogEvent(const std::string& eventName) const;

    bool trackEvents = false;

private:
    std::string m_expId;
};

}

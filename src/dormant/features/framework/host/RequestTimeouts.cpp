/*
 * Holds the waiting times of a feature together with defaults that all features share. A new
 * object copies the defaults and then listens for global changes. A global change therefore
 * reaches existing objects through the event and later ones through the defaults.
 */
#include "dormant/features/framework/host/RequestTimeouts.h"

#include "engine/scene/PerRun.h"
#include "features/framework/util/TollgroveLogger.h"

namespace features::framework {

namespace {

struct Durations {
    int timeout = 30;
    int shortTimeout = 5;
};
engine::PerRun<Durations> defaults;
Event<int, int> OnGlobalTimeoutChange;

// Equal times pass: 5 and 5 are accepted, 4 and 5 are refused.
bool AreInOrder(int timeout, int shortTimeout)
{
    if (timeout < shortTimeout)
        TollgroveLogger::Warn("Cannot set a short timeout higher than default timeout.");
    return timeout >= shortTimeout;
}

}

RequestTimeouts::RequestTimeouts() : m_timeout(defaults->timeout), m_shortTimeout(defaults->shortTimeout)
{
    OnGlobalTimeoutChange.Add(this, &RequestTimeouts::SetTimeoutDurations);
}

void RequestTimeouts::SetTimeoutDurations(int timeout, int shortTimeout)
{
    if (!AreInOrder(timeout, shortTimeout))
        return;
    m_timeout = timeout;
    m_shortTimeout = shortTimeout;
}

void RequestTimeouts::SetTimeoutDurationsGlobally(int timeout, int shortTimeout)
{
    if (!AreInOrder(timeout, shortTimeout))
        return;
    *defaults = {timeout, shortTimeout};
    OnGlobalTimeoutChange.Raise(timeout, shortTimeout);
}

int RequestTimeouts::GetTimeoutForCommand(const std::string& command, std::optional<int> customTimeout) const
{
    // A custom time wins over both others, even if it is 0. Otherwise a listed command gets 5
    // seconds by default, another one 30.
    return customTimeout.value_or(shortTimeoutCommands.contains(command) ? m_shortTimeout : m_timeout);
}

}

#pragma once

#include <set>

namespace features::framework {

// How long a feature waits for the answers of its service, in seconds. Some commands have a shorter time, and
// some don't report or log their failures.
class RequestTimeouts : public Owner {
public:
    RequestTimeouts();

    void SetTimeout(int seconds) { m_timeout = seconds; }
    void SetShortTimeout(int seconds) { m_shortTimeout = seconds; }
    // These do nothing, with a log message, if the short time is the longer one. The second one is for all
    // features, also for those that begin later.
    void SetTimeoutDurations(int timeout, int shortTimeout);
    static void SetTimeoutDurationsGlobally(int timeout, int shortTimeout);

    int GetTimeoutForCommand(const std::string& command, std::optional<int> customTimeout = {}) const;

    std::set<std::string> shortTimeoutCommands;
    std::set<std::string> errorIgnoreCommands;
    std::set<std::string> logIgnoreCommands;

private:
    int m_timeout;
    int m_shortTimeout;
};

}

#pragma once

#include "common/base/SingletonBehaviour.h"

#include <string>
#include <utility>
#include <vector>

namespace common {

using EventParameters = std::vector<std::pair<std::string, std::string>>;

Json ToJson(const EventParameters& parameters);

// Reports named events to the analytics service, unless the player has refused that. It never throws.
//
//     AnalyticsController::Instance()->LogEvent("Share_wingame", {{"type", "Shown"}});
class AnalyticsController final : public Component, public SingletonBehaviour<AnalyticsController> {
    COMPONENT(AnalyticsController)

public:
    void LogEvent(const std::string& eventName, const EventParameters& parameters = {});

    // The service's predefined events.
    void LogPurchase(const EventParameters& parameters);
    void LogLogin(const EventParameters& parameters);
    void LogImpression(const EventParameters& parameters);
};

// Logs whether the analytics service is available. Events are reported whatever it finds.
class FirebaseManager final : public Component {
    COMPONENT(FirebaseManager)

protected:
    void OnFirstFrame() override;
};

}

#pragma once

#include "common/store/StorePackage.h"
#include "foundation/MarketingCodes.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace common {

// A parameter of an action.
struct IMSActionValue {
    StorePackage Package() const { return {value, externalPackageId}; }

    std::string value;                    // of a direct purchase, the package
    std::string externalPackageId;        // the platform store's
    std::optional<std::string> extraData; // goes back to the server with the requests that the action makes
    int32_t planId = 0;
};

// What a click does.
struct IMSAction {
    marketing::Action id{};
    std::vector<std::shared_ptr<IMSActionValue>> values;
};

// A step that runs when an event is raised, such as showing the popups of some zones.
struct IMSDecision {
    marketing::Decision id{};
    int32_t weight = 0; // ignored: every decision of an event runs
    std::vector<std::string> interactionZoneIds;
    std::vector<std::string> values;
    std::shared_ptr<IMSActionValue> actionValue;
    marketing::Event imsEvent{}; // to which it belongs
};

// What marketing does at a moment in the game.
struct IMSEvent {
    marketing::Event id{};
    std::vector<IMSDecision> decisions; // they run in this order
};

}

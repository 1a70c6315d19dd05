#pragma once

#include "common/marketing/IMSEvent.h"

#include "engine/data/DateTime.h"
#include "engine/data/Json.h"

#include <map>
#include <optional>

namespace common {

// What the view of a zone shows.
struct IMSDynamicContent {
    std::vector<Json> content; // objects, one for each value of the action
    std::vector<Json> style;
    Json placeholders = Json::Object();
};

struct IMSViewLimit {
    int64_t expires = 0; // in Unix seconds
    std::string position;
    bool isVisible = false;
};

struct IMSUseLimit {
    int32_t count = 0;
    int32_t max = 0;
};

// One marketing placement: a popup, or a banner at a location on a screen.
class IMSInteractionZone {
public:
    std::optional<std::string> OptionalParam(const std::string& key) const
    {
        const auto found = optionalParams.find(key);
        return found == optionalParams.end() ? std::nullopt : std::optional(found->second);
    }

    // Such a popup stays open while the player is in the platform's store.
    bool IsForcedUpdate() const
    {
        return action.id == marketing::Action::OpenAppStore && closeBtnType == "N";
    }

    std::string id;
    std::string location; // of a banner: "L1", "H3"
    std::string metadata; // the server's, sent back with reports and purchases
    std::string source;   // the address of the image or bundle
    std::string templateId;
    std::string closeBtnType; // "N" for a view that can't be closed
    int32_t order = 0;        // among the banners of a location; the largest comes first
    IMSAction action;
    std::vector<std::string> childIds; // an action that opens a popup takes the first
    IMSDynamicContent dynamicContent;
    std::vector<std::string> languages;
    std::shared_ptr<IMSViewLimit> viewLimit;
    bool trackImpressions = false;
    bool trackClicks = false;
    Json trackingData = Json::Object();
    int32_t popupIndex = 0;
    bool isAssetBundle = false;
    bool isBanner = false;
    std::map<std::string, std::string> optionalParams;
    std::optional<IMSUseLimit> useLimit;

    // The code that shows the zone sets these.
    std::string originMetadata;      // of the zone that opened this one
    marketing::Event openingEvent{}; // that opened it
    bool addModeRemove = true;       // popups that it opens replace the open ones
    std::optional<DateTime> loadingStartTime;
    std::optional<DateTime> loadingFinishTime;
    bool loadedFromCache = false;
    std::string questTableGraphicLink;
};

}

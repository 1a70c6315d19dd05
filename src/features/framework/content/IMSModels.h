// The marketing offers that a host can give to its features. They are built like the game's own ones.
#pragma once

namespace features::framework {

struct IMSActionValue {
    std::string value;
    std::string externalPackageId; // a product of the store
    std::string extraData;
    int planId = 0; // of a feature
};

struct IMSAction {
    int id = 0;
    std::vector<IMSActionValue> values{};
    Json dynamicContent{};

    const IMSActionValue* Value() const { return values.empty() ? nullptr : &values.front(); }
};

// One of the things that can happen at an event, which is drawn by its weight.
struct IMSDecision {
    int id = 0;
    int weight = 0;
    std::vector<std::string> values{};
    std::vector<std::string> interactionZoneIds{};
};

struct IMSEvent {
    std::string id; // a number
    std::vector<IMSDecision> decisions{};
};

struct IMSDynamicContent {
    std::vector<Json> content{};
    std::vector<Json> style{};
    Json placeholders{};
};

struct IMSUseLimit {
    int count = 0;
    int max = 0;
};

struct IMSViewLimit {
    int64_t expires = 0;
    std::string position{}; // where the remaining time is shown
    bool isVisible = false;
};

// A placement: a popup, a banner or an action.
struct IMSInteractionZone {
    std::string id;
    std::string location{};
    std::string metadata{};
    std::string originMetadata{};
    std::string source{};
    std::string templateId{};
    std::string closeBtnType{};
    int order = 0;
    std::vector<IMSAction> actionsList{};
    std::vector<std::string> childIds{};
    IMSDynamicContent dynamicContent{};
    std::vector<std::string> languages{};
    std::optional<IMSViewLimit> viewLimit{};
    std::optional<IMSUseLimit> useLimit{};
    bool trackImpressions = false;
    bool trackClicks = false;
    Json trackingData{};
    int popupIndex = 0;
    bool isAssetBundle = false;
    bool isBanner = false;
    bool addModeRemove = true;
    std::shared_ptr<const IMSEvent> openingEvent{};
    std::map<std::string, std::string> optionalParams{};
    std::optional<DateTime> loadingStartTime{};

    const IMSAction* Action() const { return actionsList.empty() ? nullptr : &actionsList.front(); }
};

}

#pragma once

#include "common/models/MarketingData.h"

namespace common::parsers {

// Reads marketing data, the "ims" of many replies.
class IMSModelParser {
    using Json = engine::data::Json;

public:
    // Adds what a reply brings. Answers whether it took banners away.
    static bool ParseIMSData(const Json& ims, models::MarketingData& data);

    static std::shared_ptr<models::IMSInteractionZone> ParseInteractionZone(std::string id, const Json& zone);
    static std::shared_ptr<models::IMSActionValue> ParseActionValue(const Json& value);
    static std::shared_ptr<models::IMSViewLimit> ParseViewLimit(const Json& limit);
    // As requests send it; null for none.
    static Json SerializeActionValue(const models::IMSActionValue* actionValue);

private:
    static std::shared_ptr<models::IMSEvent> ParseEvent(const std::string& id, const Json& event);
    static models::IMSDecision ParseDecision(const Json& decision);
    static models::IMSAction ParseAction(const Json& action);
    static void ParseZones(const Json& zones, models::MarketingData& data);
};

}

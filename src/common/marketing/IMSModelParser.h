#pragma once

#include "common/marketing/MarketingData.h"

namespace common {

// Reads marketing data, the "ims" of many replies.
class IMSModelParser {

public:
    // Adds the reply's data. Returns whether it removed banners.
    static bool ParseIMSData(const Json& ims, MarketingData& data);

    static std::shared_ptr<IMSInteractionZone> ParseInteractionZone(std::string id, const Json& zone);
    static std::shared_ptr<IMSActionValue> ParseActionValue(const Json& value);
    static std::shared_ptr<IMSViewLimit> ParseViewLimit(const Json& limit);
    // Returns the form in which requests send it, or null for no value.
    static Json SerializeActionValue(const IMSActionValue* actionValue);

private:
    static std::shared_ptr<IMSEvent> ParseEvent(marketing::Event id, const Json& event);
    static IMSDecision ParseDecision(const Json& decision);
    static IMSAction ParseAction(const Json& action);
    static void ParseZones(const Json& zones, MarketingData& data);
};

}

#pragma once

#include "foundation/HttpUtils.h"

#include <optional>
#include <set>
#include <string>

namespace common {

// Holds the query parameters of the link that opened the game. Each link is parsed once in a run, so a bonus
// code that was taken does not come back.
class ExternalParamsManager final
    : public Component,
      public SingleInstance<ExternalParamsManager, engine::InstancePolicy::FirstStays> {
    COMPONENT(ExternalParamsManager)

public:
    static constexpr const char* bonusCodeParam = "bc";
    static constexpr const char* messengerIdParam = "mesID";
    static constexpr const char* referralRedeemCodeParam = "iNTn";
    static constexpr const char* inviteCodeParam = "ic";

    void Init(); // parses the machine's launch address
    void InitParamsWithPushUrl(const std::string& launchUrl);

    std::optional<std::string> GetParam(const std::string& name, bool deleteAfterGet);
    std::optional<std::string> GetBonus(); // only once
    void ClearParams() { m_queryParams.clear(); }

private:
    void Parse(const std::string& url);

    QueryParams m_queryParams;
    std::set<std::string> m_processedAppUrls;
};

}

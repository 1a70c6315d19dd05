#pragma once

#include "foundation/HttpUtils.h"

#include <optional>
#include <set>
#include <string>

namespace common {

// Holds the query parameters of the last link that the player has followed: the one that started the game,
// one that was followed while it runs, or that of a notification. Each link counts once in a run.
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
    // For a link that is followed while the game runs. It counts again, because it may be for another player.
    void Follow(const std::string& url);
    static inline Event<> LinkFollowed; // Its parameters can be read.

    std::optional<std::string> GetParam(const std::string& name, bool deleteAfterGet);
    std::optional<std::string> GetBonus(); // only once
    void ClearParams() { m_queryParams.clear(); }

private:
    void Parse(const std::string& url);

    QueryParams m_queryParams;
    std::set<std::string> m_processedAppUrls;
};

}

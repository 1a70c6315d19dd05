#include "common/comm/MainCommands.h"

#include <algorithm>
#include <iterator>

namespace common::comm {

using engine::data::Json;

RequestSignature MainCommands::UpdateUserAvatar(const Json& avatar, const Text& nickName,
                                                bool withFacebookPicture)
{
    Request request = Plain("updateUserInfo", {{"avr", avatar}});
    if (!nickName.empty())
        request.RequestData.Set("nie", nickName);
    if (withFacebookPicture)
        request.RequestData.Set("uFA", true);
    return request;
}

RequestSignature MainCommands::ClaimBonus(const Bonus& bonus)
{
    Request request = Signed("claimBonus", {{"bTe", bonus.type},
                                            {"bSTe", bonus.subType},
                                            {"nFs", bonus.numOfFriends},
                                            {"iCe", bonus.referralToken}});
    if (!bonus.token.empty())
        request.RequestData.Set("bTn", bonus.token);
    Json source = Json::Object({{"uRe", bonus.leaderboardRank}});
    if (!bonus.senderIds.empty())
        source.Set("sId", bonus.senderIds);
    request.RequestData.Set("eUD", source).Set("iRm", int(bonus.isRedeem));
    if (!bonus.imsMetadata.empty())
        request.RequestData.Set("mDa", bonus.imsMetadata);
    return request;
}

RequestSignature MainCommands::SendAdData(const Text& kind, double revenue, std::string_view precision)
{
    constexpr std::string_view known[] = {"publisher_defined", "exact", "estimated", "undefined"};
    const auto code = std::ranges::find(known, precision) - std::begin(known) + 1; // 5 for all others
    return Signed("saveAdsData", {{"tye", kind}, {"pRe", revenue}, {"ePe", code}});
}

}

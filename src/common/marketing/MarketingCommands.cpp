/*
 * Builds the marketing requests and reads their replies. Each reply handler here passes the reply
 * through TakeOffers, so the offers are updated before the caller gets the result. The two pull
 * requests share AskForOffers and differ in the signature and in the form of the event id.
 */
#include "common/marketing/MarketingCommands.h"

#include "common/base/OrLeaveOut.h"
#include "common/marketing/IMSController.h"
#include "common/marketing/IMSModelParser.h"
#include "common/models/ModelParser.h"

namespace common {

void MarketingCommands::TakeOffers(const Json& reply)
{
    OrLeaveOut("set of offers", [&] { IMSController::SimpleImsParse(true, reply); });
}

Query<MarketingCommands::Exchange> MarketingCommands::IMSExchange(int eventId, const Text& imsMetadata,
                                                                  const IMSActionValue* actionValue)
{
    return {Signed("imsExchange", {{"eId", eventId},
                                   {"mDa", imsMetadata},
                                   {"aVe", IMSModelParser::SerializeActionValue(actionValue)}})
                .ThatFailsQuietly(),
            [](const Json& reply) {
                // The goods are read outside the OrLeaveOut of TakeOffers: unreadable offers still
                // leave the caller a complete exchange.
                Exchange exchange{ModelParser::ParseGoodsList(reply["cGs"]),
                                  ModelParser::ParseGoodsList(reply["rGs"]), reply["chs"],
                                  reply["cBe"].Long(-1)};
                TakeOffers(reply);
                return exchange;
            }};
}

namespace {

Query<Json> AskForOffers(Json data, bool isSigned)
{
    // Asking moves no goods and fails quietly, whether signed or not.
    return {{.command = "ims",
             .requestData = std::move(data),
             .signRequest = isSigned,
             .movesGoods = false,
             .failsQuietly = true},
            [](const Json& reply) {
                MarketingCommands::TakeOffers(reply);
                return reply;
            }};
}

}

Query<Json> MarketingCommands::IMSPullRequest(int eventId, Json additionalRequestData)
{
    // Here the event goes out as a number; the signed form below sends 12 as "12".
    return AskForOffers(additionalRequestData.Set("eId", eventId), false);
}

Query<Json> MarketingCommands::IMSPullRequestOfFeature(int eventId, Json additionalRequestData)
{
    return AskForOffers(additionalRequestData.Set("eId", std::to_string(eventId)), true);
}

}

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
                Exchange exchange{ModelParser::ParseGoodsList(reply["cGs"]),
                                  ModelParser::ParseGoodsList(reply["rGs"]), reply["chs"],
                                  reply["cBe"].Long(-1)};
                TakeOffers(reply);
                return exchange;
            }};
}

Query<Json> MarketingCommands::IMSPullRequest(int eventId, Json additionalRequestData)
{
    return {{.command = "ims",
             .requestData = additionalRequestData.Set("eId", eventId),
             .movesGoods = false,
             .failsQuietly = true},
            [](const Json& reply) {
                TakeOffers(reply);
                return reply;
            }};
}

}

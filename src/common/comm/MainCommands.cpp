/*
 * Builds two queries for the main backend, each with the reader that turns its reply into a
 * result. Both readers also pass the reply to TakeOffers, so the offers in it are taken in before
 * the caller sees the result.
 */
#include "common/comm/MainCommands.h"

#include "common/parsers/IMSModelParser.h"
#include "common/parsers/Lists.h"
#include "common/parsers/ModelParser.h"

namespace common::comm {

using engine::data::Json;
using parsers::IMSModelParser;
using parsers::ModelParser;

void MainCommands::TakeOffers(const Json& reply)
{
    parsers::OrLeaveOut("set of offers", [&] { ModelParser::TakeIMSData(reply["ims"], false); });
}

Query<MainCommands::Exchange> MainCommands::IMSExchange(int eventId, const Text& imsMetadata,
                                                        const models::IMSActionValue* actionValue)
{
    return {Signed("imsExchange", {{"eId", eventId},
                                   {"mDa", imsMetadata},
                                   {"aVe", IMSModelParser::SerializeActionValue(actionValue)}}),
            [](const Json& reply) {
                // The goods are read first: if that throws, the offers of this reply aren't taken
                // either.
                Exchange exchange{ModelParser::ParseGoodsList(reply["cGs"]),
                                  ModelParser::ParseGoodsList(reply["rGs"])};
                TakeOffers(reply);
                return exchange;
            }};
}

Query<Json> MainCommands::IMSPullRequest(int eventId, Json additionalRequestData)
{
    // Unlike the exchange, this request goes out unsigned.
    return {{.Command = "ims", .RequestData = additionalRequestData.Set("eId", eventId)},
            [](const Json& reply) {
                TakeOffers(reply);
                return reply;
            }};
}

}

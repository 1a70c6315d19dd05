#pragma once

#include "foundation/Query.h"

#include <memory>
#include <string>
#include <vector>

namespace common {

class IMSGoodsList;
struct IMSActionValue;

// The commands of the main backend, which are sent through CommManager. Every command that grants or charges
// something is signed. Each layer of the game adds its own commands.
class MainCommands {
protected:
    using Request = RequestSignature;
    using Text = std::string;

    static Request Plain(Text command, std::vector<Json::Member> body = {})
    {
        return {.command = std::move(command), .requestData = Json::Object(std::move(body))};
    }
    static Request Signed(Text command, std::vector<Json::Member> body = {})
    {
        return {
            .command = std::move(command), .requestData = Json::Object(std::move(body)), .signRequest = true};
    }
    // Reads the updated offers of a reply. Unreadable offers do not spoil the rest of the reply.
    static void TakeOffers(const Json& reply);

public:
    // --- marketing
    struct Exchange {
        std::shared_ptr<IMSGoodsList> chargedGoods; // for gems, this is the new balance
        std::shared_ptr<IMSGoodsList> receivedGoods;
    };
    static Query<Exchange> IMSExchange(int eventId, const Text& imsMetadata,
                                       const IMSActionValue* actionValue);
    // Fetches the current offers. The result is the whole reply.
    static Query<Json> IMSPullRequest(int eventId, Json additionalRequestData);
    static Request TrackImpression(const Text& imsMetadata)
    {
        return Signed("trackImsImpression", {{"mDa", imsMetadata}}).ThatMovesNothing();
    }

    // --- reports
    // Without a player the id is null.
    static Request SendLoggingData(int appVersion, int platform, const Json& userId, const Text& type,
                                   const Text& log)
    {
        return Plain("saveLog",
                     {{"aVn", appVersion}, {"plm", platform}, {"uId", userId}, {"tId", type}, {"lDa", log}})
            .ThatMovesNothing();
    }
};

}

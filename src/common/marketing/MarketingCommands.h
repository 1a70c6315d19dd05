#pragma once

#include "common/comm/MainCommands.h"

#include <memory>

namespace common {

class IMSGoodsList;
struct IMSActionValue;

// The marketing commands of the main backend.
class MarketingCommands : MainCommands {
public:
    struct Exchange {
        std::shared_ptr<IMSGoodsList> chargedGoods; // for gems, this is the new balance
        std::shared_ptr<IMSGoodsList> receivedGoods;
        Json challenges;          // of missions that it has advanced, with their prizes
        int64_t coinBalance = -1; // after all of this; -1 if the reply has none
    };
    static Query<Exchange> IMSExchange(int eventId, const Text& imsMetadata,
                                       const IMSActionValue* actionValue);
    // Fetches the current offers. The result is the whole reply.
    static Query<Json> IMSPullRequest(int eventId, Json additionalRequestData);
    // The features' screens ask in a form of their own: signed, and with the event as a text.
    static Query<Json> IMSPullRequestOfFeature(int eventId, Json additionalRequestData);
    static Request TrackImpression(const Text& imsMetadata)
    {
        return Signed("trackImsImpression", {{"mDa", imsMetadata}}).ThatMovesNothing().ThatFailsQuietly();
    }

    // Reads the updated offers of a reply. Unreadable offers do not spoil the rest of the reply.
    static void TakeOffers(const Json& reply);
};

}

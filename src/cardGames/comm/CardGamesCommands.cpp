/*
 * Builds the requests with which card games change the avatar, claim bonuses, buy goods and report
 * ad revenue, and pairs them with the functions that read the replies. Nothing is sent here; the
 * caller receives a request or a query to send. Claims and purchases pass through WithOffers,
 * which hands the offers in a reply to MarketingCommands before the caller gets the result.
 */
#include "cardGames/comm/CardGamesCommands.h"

#include "cardGames/models/ModelManager.h"
#include "common/marketing/IMSModelParser.h"
#include "common/marketing/MarketingCommands.h"
#include "foundation/GoodsWatch.h"

#include <algorithm>
#include <iterator>

namespace cardGames {

using Claim = CardGamesCommands::Claim;
using Parser = CardGamesModelParser;

// --- the player

RequestSignature CardGamesCommands::UpdateUserAvatar(const Json& avatar, const Text& nickName,
                                                     bool withFacebookPicture)
{
    Request request = Plain("updateUserInfo", {{"avr", avatar}}).ThatStoresChoice();
    // An empty nickname is left out of the request instead of being sent as an empty text.
    if (!nickName.empty())
        request.requestData.Set("nie", nickName);
    request.requestData.Set("uFA", withFacebookPicture);
    return request;
}

// --- claims

// The reply to a claim may carry a new store.
Query<Claim> CardGamesCommands::WithOffers(Request request, Claim (*read)(const Json& reply))
{
    // The reader is a plain function pointer, so it may be a static method or a lambda without
    // captures, as in Purchase.
    return {std::move(request), [read](const Json& reply) {
                Claim claim = read(reply);
                MarketingCommands::TakeOffers(reply);
                return claim;
            }};
}

Claim CardGamesCommands::ReadClaim(const Json& reply)
{
    return {reply["cBe"].Long(-1), Parser::ParseBonusAwarded(reply["bAd"])};
}

// Fills only the goods list of the award; its other members keep their defaults.
Claim CardGamesCommands::ReadGoods(const Json& reply)
{
    return {reply["cBe"].Long(-1), {.goodsList = Parser::ParsePrize(reply["rGs"])}};
}

Query<Claim> CardGamesCommands::ClaimBonus(const Bonus& bonus)
{
    Request request = Signed("claimBonus", {{"bTe", bonus.type},
                                            {"bSTe", bonus.subType},
                                            {"nFs", bonus.numOfFriends},
                                            {"iCe", bonus.referralToken}});
    if (!bonus.token.empty())
        request.requestData.Set("bTn", bonus.token);
    if (!bonus.senderIds.empty())
        request.requestData.Set("sId", bonus.senderIds);
    // The rank travels in an object of its own, and the redeem flag as 0 or 1.
    request.requestData.Set("eUD", Json::Object({{"uRe", bonus.leaderboardRank}}))
        .Set("iRm", int(bonus.isRedeem));
    if (!bonus.imsMetadata.empty())
        request.requestData.Set("mDa", bonus.imsMetadata);
    return WithOffers(request.ThatFailsQuietly(), ReadClaim);
}

Query<Claim> CardGamesCommands::ClaimIMSBonus(const IMSActionValue* actionValue, const Text& imsMetadata)
{
    return WithOffers(Signed("claimDynamicBonus", {{"aVe", IMSModelParser::SerializeActionValue(actionValue)},
                                                   {"mDa", imsMetadata}})
                          .ThatFailsQuietly(),
                      ReadGoods);
}

// --- purchases

Query<Claim> CardGamesCommands::Purchase(Request request)
{
    // Listeners get the raw reply before the goods are read from it, and so before the caller can
    // credit them.
    Query<Claim> purchase = WithOffers(std::move(request), [](const Json& reply) {
        Purchased.Raise(reply);
        return ReadGoods(reply);
    });
    // The capture copies the present reader before the assignment replaces it, so the new one
    // wraps the old. The watch is created with the query, before the request is sent, and reports
    // before the listeners of Purchased run.
    purchase.read = [goods = foundation::GoodsWatch(), read = purchase.read](const Json& reply) {
        goods.ReportOwnMove(); // The request says that it moves nothing.
        return read(reply);
    };
    return purchase;
}

Query<CardGamesCommands::BoughtItem> CardGamesCommands::BuyItem(const Text& itemData, const Text& imsMetadata)
{
    return {Signed("buyItem", {{"iDa", itemData}, {"mDa", imsMetadata}}),
            [](const Json& reply) { return BoughtItem{reply["iId"].Text(), reply["cBe"].Long(-1)}; }};
}

// --- reports

RequestSignature CardGamesCommands::SendAdData(const Text& kind, double revenue, std::string_view precision)
{
    constexpr std::string_view known[] = {"publisher_defined", "exact", "estimated", "undefined"};
    // The position in the list is the code: "exact" is at index 1 and gives 2. Reordering the list
    // would change what is sent.
    const auto code = std::ranges::find(known, precision) - std::begin(known) + 1; // 5 for all others
    return Signed("saveAdsData", {{"tye", kind}, {"pRe", revenue}, {"ePe", code}})
        .ThatMovesNothing()
        .ThatFailsQuietly();
}

}

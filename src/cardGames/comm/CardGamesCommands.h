#pragma once

#include "cardGames/models/CardGamesModelParser.h"
#include "common/comm/MainCommands.h"

#include <string_view>

namespace common {
struct IMSActionValue;
}

namespace cardGames {

// The commands that card games add for the main backend. Those of a feature are in its folder.
class CardGamesCommands : public MainCommands {
    using Parser = CardGamesModelParser;

public:
    // --- the player
    static Request UpdateUserAvatar(const Json& avatar, const Text& nickName, bool withFacebookPicture);
    static Query<std::vector<std::shared_ptr<CardDeckModel>>> GetOwnedCardDecks()
    {
        return {Signed("getDeckInventory"), Parser::ParseCardDecksData};
    }
    static Request SetPreferredDeck(const Text& deckId)
    {
        return Signed("setPreferredDeck", {{"id", deckId}}).ThatStoresChoice();
    }
    static Request AddInvitedFriend(int friendId)
    {
        return Plain("addInvitedFriend", {{"frd", friendId}}).ThatMovesNothing().ThatFailsQuietly();
    }
    static Request DeleteUserAccount() { return Signed("revokeUser").ThatMovesNothing().ThatFailsQuietly(); }
    // The Apple tokens let the server revoke that sign-in too.
    static Request DeleteUserAccount(const Text& authorizationCode, const Text& identityToken)
    {
        return Signed("revokeUser", {{"aCe", authorizationCode}, {"iTn", identityToken}})
            .ThatMovesNothing()
            .ThatFailsQuietly();
    }

    // --- claims; the caller shows and credits the goods
    struct Claim {
        int64_t newCoinsBalance = -1; // -1 if the server sends none
        BonusAwarded bonusAwarded;
    };
    struct Bonus {
        int type = 0;
        int subType = 0;
        int numOfFriends = 0;
        Text referralToken{};
        Text token{};
        int leaderboardRank = 0;
        std::vector<Text> senderIds{};
        bool isRedeem = false;
        Text imsMetadata{};
    };
    static Query<Claim> ClaimBonus(const Bonus& bonus);
    static Query<Claim> ClaimIMSBonus(const IMSActionValue* actionValue, const Text& imsMetadata);

    // Raised with the reply to a purchase, in which features find their own members. The goods are credited
    // right after it.
    static inline Event<const Json& /* reply */> Purchased;

    // --- purchases
    // The store builds the request.
    static Query<Claim> Purchase(Request request);
    struct BoughtItem {
        Text itemId;
        int64_t newCoinsBalance = -1;
    };
    static Query<BoughtItem> BuyItem(const Text& itemData, const Text& imsMetadata);

    // --- reports
    // "I" for interstitials, "RV" for rewarded videos.
    static Request SendAdData(const Text& kind, double revenue, std::string_view precision);
    static Request SavePushToken(const Text& pushToken, const Text& deviceId)
    {
        return Plain("savePushToken", {{"pTId", pushToken}, {"dId", deviceId}})
            .ThatStoresChoice()
            .ThatFailsQuietly();
    }

protected:
    static Claim ReadClaim(const Json& reply);
    static Claim ReadGoods(const Json& reply);

private:
    static Query<Claim> WithOffers(Request request, Claim (*read)(const Json& reply));
};

}

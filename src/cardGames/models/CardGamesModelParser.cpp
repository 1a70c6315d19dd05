/*
 * Copies the server's short-keyed fields into worlds and users that the caller has already
 * created, and reads lists of decks. The avatar is the one part built by the running game, through
 * Instance(), so that game's parser must be in place before a user is parsed.
 */
#include "cardGames/models/CardGamesModelParser.h"

#include "cardGames/models/World.h"
#include "foundation/Lists.h"

namespace cardGames {

void CardGamesModelParser::ParseWorldCommonData(World& world, const Json& json)
{
    world.id = json["wId"].Text();
    world.name = json["wNe"].Text();
}

void CardGamesModelParser::ParseUserCommonData(User& user, const Json& player)
{
    user.userId = player["uky"].Int();
    // An id of 0 counts as not set, as in ModelManager::IsUserIDSet, so the second key is tried.
    if (user.userId == 0)
        user.userId = player["uId"].Int();
    user.SetCoins(player["cBe"].Long());
    user.SetGemsBalance(player["gBe"].Long());
    // Keeps the level at 1 or higher, even if the server sends 0.
    user.SetLevel(std::max(1, player["lel"].Int()), player["xTd"].Long(), player["xp"].Long(), true);
    user.country = player["coy"].Text();
    user.sendMatchHistory = player["sGh"].Int() == 1;
    user.userType = User::UserType(player["uTe"].Int());
    user.SetReferralCode(player["iNTn"].Text());
    // SetMAvatar logs an error when an avatar is already present, so parse into a given User only
    // once.
    user.SetMAvatar(Instance().ReadAvatar(player["avr"]));
    user.uvsLevel = player["uvs"].Int();
    user.activityLevel = player["aLl"].Int();
    user.daysFromReg = player["rDs"].Int();
    user.daysFromLastLogin = player["dFLLn"].Int();
    user.accountStatus = User::AccountStatus(player["aSs"].Int());
    user.totalDeposits = player["tPs2"].Float();
    user.averagePurchases = player["aPs"].Float();
    user.numberOfPurchases = player["nOPs"].Int();
    user.activityDays = player["aDs"].Int();
}

std::vector<std::shared_ptr<CardDeckModel>> CardGamesModelParser::ParseCardDecksData(const Json& reply)
{
    return ReadEach(reply["cDINy"], ParseCardDeckModelData);
}

}

#include "cardGames/models/CardGamesModelParser.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/models/World.h"
#include "foundation/Lists.h"

namespace cardGames {

void CardGamesModelParser::ParseWorldCommonData(World& world, const Json& json)
{
    world.m_id = json["wId"].Text();
    world.m_name = json["wNe"].Text();
}

void CardGamesModelParser::ParseUserCommonData(User& user, const Json& player)
{
    user.m_user_id = player["uky"].Int();
    if (user.m_user_id == 0)
        user.m_user_id = player["uId"].Int();
    user.SetCoins(player["cBe"].Long());
    user.SetGemsBalance(player["gBe"].Long());
    user.SetLevel(std::max(1, player["lel"].Int()), player["xTd"].Long(), player["xp"].Long(), true);
    user.m_country = player["coy"].Text();
    user.m_send_match_history = player["sGh"].Int() == 1;
    user.m_user_type = User::UserType(player["uTe"].Int());
    user.SetReferralCode(player["iNTn"].Text());
    user.SetMAvatar(MAvatarController::DeserializeAvatarData(player["avr"], false, 0));
    user.m_uvs_level = player["uvs"].Int();
    user.m_activity_level = player["aLl"].Int();
    user.m_days_from_reg = player["rDs"].Int();
    user.m_days_from_last_login = player["dFLLn"].Int();
    user.m_account_status = User::AccountStatus(player["aSs"].Int());
    user.m_total_deposits = player["tPs2"].Float();
    user.averagePurchases = player["aPs"].Float();
    user.numberofPurchases = player["nOPs"].Int();
    user.activityDays = player["aDs"].Int();
}

std::vector<std::shared_ptr<CardDeckModel>> CardGamesModelParser::ParseCardDecksData(const Json& reply)
{
    return ReadEach(reply["cDINy"], ParseCardDeckModelData);
}

}

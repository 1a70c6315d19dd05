/*
 * Turns the server's JSON into bonus objects. ParseBonuses passes each entry to ParseBonus, which
 * lets ParseByType create the object with the fields of its kind, and then fills in what the kinds
 * share: the goods and whether the player is entitled. Kinds that are not handled come back as
 * null and are left out of the list.
 */
#include "cardGames/rewards/CardGamesBonusModelParser.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/models/CardGamesModelParser.h"
#include "common/base/OrLeaveOut.h"
#include "foundation/Lists.h"

namespace cardGames {

namespace {

std::shared_ptr<Bonus> ParseHourlyBonus(const Json& json)
{
    auto bonus = std::make_shared<HourlyBonus>();
    bonus->SetInterval(json["nSIl"].Int());
    return bonus;
}

std::shared_ptr<Bonus> ParseDailyBonus(const Json& json)
{
    auto bonus = std::make_shared<DailyBonus>();
    bonus->SetInterval(json["nSIl"].Int());
    bonus->steps = json["nSe"].Int();
    bonus->nextStep = json["nSp"].Int();
    // The same array is read again in ParseBonus, which adds its amounts to the goods if "rGs" has
    // none.
    bonus->payTable = ReadValues<int64_t>(json["cGs"]);
    bonus->consecutiveDaysFactor = ReadValues<int64_t>(json["eCf"]["cDBs"]);
    bonus->friendsFactor = ReadValues<int64_t>(json["eCf"]["fBs"]);
    return bonus;
}

std::shared_ptr<Bonus> ParseGeneralBonus(const Json& json)
{
    auto bonus = std::make_shared<GeneralBonus>();
    bonus->token = json["bTn"].Text();
    // Takes a single amount here, as ParseBonus deals with arrays. A filled "rGs" replaces the
    // whole goods list afterwards, and this amount with it.
    if (!json["cGs"].IsArray())
        bonus->imsGoodsList->coins.push_back(json["cGs"].Long());
    return bonus;
}

std::shared_ptr<Bonus> ParseInviteBonus(const Json& json)
{
    auto bonus = std::make_shared<InviteBonus>();
    // This list is separate from imsGoodsList, which ParseBonus fills for invites as for the other
    // kinds.
    bonus->goodsList = CardGamesModelParser::ParseGoodsList(json["gLt"]);
    for (const Json& person : json["eUD"]) {
        auto inviter = CardGamesModelParser::Instance().CreateUser();
        inviter->userId = person["uky"].Int();
        inviter->SetMAvatar(MAvatarController::DeserializeAvatarData(person["avr"], false, 0));
        bonus->inviters.push_back(std::move(inviter));
    }
    return bonus;
}

std::shared_ptr<Bonus> ParseByType(const Json& json)
{
    using Types = Bonus::BonusTypes;
    // The number is cast without a range check; a value with no case below ends in the default and
    // gives null.
    switch (const auto type = Types(json["bTe"].Int())) {
    case Types::Hourly:
        return ParseHourlyBonus(json);
    case Types::FacebookConnect:
        return std::make_shared<FacebookBonus>();
    case Types::GeneralBonus:
        return ParseGeneralBonus(json);
    case Types::Gift:
        return std::make_shared<GiftBonus>();
    case Types::Invite:
        return ParseInviteBonus(json);
    case Types::RateUs:
        return std::make_shared<RateUsBonus>();
    case Types::Daily:
        return ParseDailyBonus(json);
    // These kinds share one class, so the constructor is told which of them it stands for.
    case Types::RewardedVideoBonus:
    case Types::RewardedSlotVideoBonus:
    case Types::RewardedHourlyVideoBonus:
    case Types::RewardedVideoLevelUp:
    case Types::RewardedVideoLoseInARow:
        return std::make_shared<RewardedVideoBonus>(type);
    case Types::Redeem:
        return std::make_shared<RedeemBonus>();
    case Types::MinorRateUsBonus:
        return std::make_shared<MinorRateUsBonus>();
    default:
        return nullptr;
    }
}

}

std::vector<std::shared_ptr<Bonus>> CardGamesBonusModelParser::ParseBonuses(const Json& list)
{
    std::vector<std::shared_ptr<Bonus>> bonuses;
    for (const Json& json : list)
        OrLeaveOut("bonus", [&] {
            // A null result means a kind that is not handled, and is skipped without an error.
            if (auto bonus = ParseBonus(json))
                bonuses.push_back(std::move(bonus));
        });
    return bonuses;
}

std::shared_ptr<Bonus> CardGamesBonusModelParser::ParseBonus(const Json& json)
{
    auto bonus = ParseByType(json);
    // Has to come before the shared fields, which are written through the pointer.
    if (!bonus)
        return nullptr;
    // Goods in "rGs" take precedence, and "cGs" counts only if that is missing, empty or no array.
    // With "rGs" [] and "cGs" [100, 200], the bonus gets two coin entries, 100 and 200.
    if (json["rGs"].IsArray() && !json["rGs"].IsEmpty()) {
        bonus->imsGoodsList = CardGamesModelParser::ParseGoodsList(json["rGs"]);
    } else {
        for (const Json& coins : json["cGs"])
            bonus->imsGoodsList->coins.push_back(coins.Long());
    }
    bonus->isEntitled = json["iEd"].Int() == 1;
    return bonus;
}

}

/*
 * Turns the server's JSON about the end of a round or match into an EndGameExtraData. The end of a
 * match first has its balance checked, then takes the same path as a round. Prize, level and store
 * are parsed separately, so that a bad one is left out and the rest is kept. Parsing has side
 * effects too: it passes store data to IMSController and can raise LevelUp.
 */
#include "rummy/match/MatchEndParser.h"

#include "rummy/match/MatchEnding.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/models/RummyModelParser.h"

#include "common/base/OrLeaveOut.h"
#include "common/marketing/IMSController.h"
#include "common/marketing/OfferParser.h"
#include "common/services/LoggerController.h"

namespace rummy {

namespace {

// Reports a balance that is missing, or that is gone after a match that could not have cost so much.
void ReportOddBalance(const Json& balance)
{
    const auto logger = LoggerController::Instance();
    const auto models = RummyModelManager::Instance();
    const auto ending = MatchEnding::Instance();
    if (!logger)
        return;
    if (!balance) {
        logger->SendLogDataToServer("noBalanceDataAtEndGame",
                                    "game ended and end game extra data did not have the key 'cBe'");
    } else if (balance.Long() == 0 && !(ending && ending->roundEndedByHittingTheWallOrOnDisconnection) &&
               models && models->activeMatch && models->activeMatch->match &&
               models->lastProgress.coins >= 4 * std::int64_t(models->activeMatch->match->buyIn)) {
        // With a buy-in of 500, a balance of 0 is reported if the last known progress held 2000
        // coins, but not if it held 1999.
        logger->SendLogDataToServer(
            "susLosingPants",
            "game ended and the player lost at least 4 times the buy-in and left with 0 coins");
    }
}

}

EndGameExtraData MatchEndParser::ParseEndGameExtraData(const Json& data)
{
    ReportOddBalance(data["cBe"]);
    return ParseEndRoundExtraData(data);
}

EndGameExtraData MatchEndParser::ParseEndRoundExtraData(const Json& data)
{
    if (data)
        Log("The end of the round or match brings " + data.Write());

    EndGameExtraData result;
    result.xpPayout = data["xPt"].Long();
    // Without the key the field keeps its default. MatchEnding takes a negative balance to mean
    // that none was told.
    result.newCoinsBalance = data["cBe"].Long(result.newCoinsBalance);
    result.newXpBalance = data["xp"].Long();
    result.additionalPayout = data["c4PPt"].Long();
    result.isPenaltyGreaterThanBalance = data["mRe"].Int() == 1 || data["pSMRe"].Int() == 1;
    result.quitMultiplier = data["pSFMr"].Float(result.quitMultiplier);
    result.starsTotalLoss = data["pSTLs"].Long();

    // The match must end even if the rest of the data is invalid.
    OrLeaveOut("prize", [&] { result.imsGoodsList = RummyModelParser::ParseGoodsList(data["rGs"]); });
    // Coins in the goods list take precedence over the plain amount; the two are not added up.
    result.coinsPayout =
        result.imsGoodsList->coins.empty() ? data["cGs"].Long() : result.imsGoodsList->CoinsValue();
    OrLeaveOut("new level", [&] {
        if (data["lUp"])
            result.levelData = std::make_shared<LevelData>(ParseLevelData(data["lUp"]));
    });
    OrLeaveOut("store", [&] { result.cashier = OfferParser::ParseCashier(data["ims"]["bPe"]); });
    if (data["ims"])
        IMSController::SimpleImsParse(true, data);
    const auto isUnreadable = [&](const char* key) { return data.Has(key) && !data[key].As<int64_t>(); };
    // A missing number is no error, but one that is present and not an integer is, and so is a
    // level that was sent and had to be left out. MatchEnding answers this flag with a new
    // sign-in.
    result.isUnreadable = (data && !data.IsObject()) || isUnreadable("cBe") || isUnreadable("xp") ||
                          (data["lUp"] && !result.levelData);
    result.message = data;
    return result;
}

LevelData MatchEndParser::ParseLevelData(const Json& levelUp)
{
    LevelData data;
    // The level is the one value that must be there; the threshold and the bonus are optional.
    data.level = levelUp.Need<int>("lel");
    data.xpThreshold = levelUp["xTd"].Int();
    if (levelUp["bAd"])
        data.levelBonus = std::make_shared<BonusAwarded>(RummyModelParser::ParseBonusAwarded(levelUp["bAd"]));
    const auto models = RummyModelManager::Instance();
    // A user at level 7 who is told of level 8 raises the event. If level 8 is told again once the
    // user has it, nothing is raised.
    if (models && models->user && models->user->GetLevel() < data.level)
        LevelUp.Raise(data.level);
    return data;
}

}

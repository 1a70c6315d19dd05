/*
 * Turns the JSON sent when a round or match ends into an EndGameExtraData. The entry for a match
 * checks the balance first and then shares the parsing used between rounds. Parsing also has
 * effects beyond its result: it can raise LevelUp and it hands marketing data to IMSController.
 */
#include "rummy/models/RummyModelParser.h"

#include "rummy/models/RummyModelManager.h"

#include "cardGames/contests/ContestModelParser.h"
#include "cardGames/endGame/EndGameExtraData.h"
#include "cardGames/missions/MissionModelParser.h"
#include "common/base/OrLeaveOut.h"
#include "common/marketing/IMSController.h"
#include "common/services/LoggerController.h"

// The parts of RummyModelParser that read the end of a round or match.
namespace rummy {

namespace {

// Reports a balance that is missing, or that is gone after a match that could not have cost so much.
void ReportOddBalance(const Json& balance)
{
    // The logger and the models are both looked up anew, and a null model only rules out the
    // second report.
    const auto logger = LoggerController::Instance();
    const auto models = RummyModelManager::Instance();
    if (!logger)
        return;
    // A missing balance and a balance of 0 are separate cases. With a buy-in of 500 the limit is
    // 2000, so a player who had 2500 coins and now has 0 is reported, and one who had 1500 is not.
    // The cast comes before the multiplication, which keeps the product in 64 bits.
    if (!balance) {
        logger->SendLogDataToServer("noBalanceDataAtEndGame",
                                    "game ended and end game extra data did not have the key 'cBe'");
    } else if (balance.Long() == 0 && models && models->m_active_match && models->m_active_match->match &&
               models->m_last_progress.Coins >= 4 * std::int64_t(models->m_active_match->match->m_buy_in)) {
        logger->SendLogDataToServer(
            "susLosingPants",
            "game ended and the player lost at least 4 times the buy-in and left with 0 coins");
    }
}

}

Event<std::int32_t> RummyModelParser::LevelUp;

EndGameExtraData RummyModelParser::ParseEndGameExtraData(const Json& data)
{
    ReportOddBalance(data["cBe"]);
    return ParseEndRoundExtraData(data);
}

EndGameExtraData RummyModelParser::ParseEndRoundExtraData(const Json& data)
{
    Log(data ? "end game extra data: " + data.Write()
             : "end game extra data was empty. this can happen between rounds when game does not end.");

    EndGameExtraData result;
    result.m_xpPayout = data["xPt"].Long();
    // The field's own initial value is the fallback, so data without a balance does not look like
    // a balance of 0.
    result.m_newCoinsBalance = data["cBe"].Long(result.m_newCoinsBalance);
    result.m_newXpBalance = data["xp"].Long();
    result.m_additionalPayout = data["c4PPt"].Long();
    result.isUnsaved = data["uSd"].Int() == 1;
    result.m_isPenaltyGreaterThanBalance = data["mRe"].Int() == 1 || data["pSMRe"].Int() == 1;
    result.QuitMultiplier = data["pSFMr"].Float();
    result.StarsTotalLoss = data["pSTLs"].Long();

    // The match must end even if the rest of the data is invalid.
    OrLeaveOut("prize", [&] { result.m_imsgoodsList = ParseGoodsList(data["rGs"]); });
    result.m_coinsPayout = data["rGs"].IsEmpty() ? data["cGs"].Long() : result.m_imsgoodsList->CoinsValue();
    OrLeaveOut("new level", [&] {
        if (data["lUp"])
            result.m_levelData = std::make_shared<LevelData>(ParseLevelData(data["lUp"]));
    });
    OrLeaveOut("mission's progress", [&] {
        if (data["chs"])
            result.m_missionUpdate = std::make_shared<MissionEndGameExtraData>(
                MissionModelParser::ParseMissionUpdate(data["chs"]));
    });
    OrLeaveOut("store", [&] { result.m_cashier = ParseCashier(data["ims"]["bPe"]); });
    // The parser gets the whole data, not just the part under this key.
    if (data["ims"])
        IMSController::SimpleImsParse(true, data);
    result.m_contest = ContestModelParser::ParseMiniLeaderBoard(data["mLBs"][0]);
    return result;
}

LevelData RummyModelParser::ParseLevelData(const Json& levelUp)
{
    LevelData data;
    data.level = levelUp["lel"].Int();
    data.xpThreshold = levelUp["xTd"].Int();
    if (levelUp["bAd"])
        data.levelBonus = std::make_shared<BonusAwarded>(ParseBonusAwarded(levelUp["bAd"]));
    const auto models = RummyModelManager::Instance();
    // Only a level above the one in the user model is announced: a user at 11 who gets 12 raises
    // LevelUp(12), a user already at 12 raises nothing. The event goes out before the caller has
    // stored the returned data.
    if (models && models->m_user && models->m_user->GetLevel() < data.level)
        LevelUp(data.level);
    return data;
}

}

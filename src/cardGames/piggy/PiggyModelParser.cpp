/*
 * Turns the service's replies into the bank's models, under the short keys that the service uses.
 * The whole bank is built field by field, while the reply after a match fills a small struct by
 * position. Both read the state through the same function.
 */
#include "cardGames/piggy/PiggyModelParser.h"

#include "common/models/ModelParser.h"
#include "foundation/Lists.h"

namespace cardGames {

static PiggyState ReadState(const Json& state)
{
    const int number = state.Int();
    // A number that is not known here counts as cooldown, so such a bank is not offered for sale.
    return number == int(PiggyState::Accumulating) || number == int(PiggyState::Full) ? PiggyState(number)
                                                                                      : PiggyState::Cooldown;
}

std::shared_ptr<UserPiggyData> PiggyModelParser::ParseUserPiggyData(const Json& reply)
{
    auto piggy = std::make_shared<UserPiggyData>();
    piggy->coinsBalance = reply["cBe"].Long();
    piggy->goodsRanges = ReadEach(reply["pGDt"], [&](const Json& range) {
        auto goods = ModelParser::ParseGoodsList(range["pGs"]["gILt"]);
        // Each range shows the coins of the whole bank, so coinsBalance has to be read before the
        // ranges.
        goods->SetCoinsValue(piggy->coinsBalance);
        return PiggyGoodsRange{range["mPe"].Float(), range["mXPe"].Float(), std::move(goods)};
    });
    piggy->capReminderList = ReadEach(reply["cRLt"], ReadValues<int32_t>);
    piggy->coinsMultiplier = reply["cMr"].Float();
    piggy->cost = reply["cOt"].Float();
    piggy->cap = reply["cap"].Long();
    piggy->initialCoins = reply["iCs"].Long();
    piggy->externalPackageID = reply["ePId"].Text();
    piggy->packageID = reply["pId"].Text();
    piggy->packageMetaData = reply["pMDa"].Text();
    piggy->piggyPlanID = reply["pPId"].Int();
    piggy->piggyState = piggy->prevState = ReadState(reply["pSe"]);
    piggy->SetDates(reply["cMSDe"].Int(), reply["cMEDe"].Int(), reply["eDe"].Int());
    return piggy;
}

EndGamePiggyData PiggyModelParser::ParseEndGamePiggyData(const Json& reply)
{
    // The order must follow the fields of EndGamePiggyData.
    return {reply["pCDa"].Long(), reply["pPId"].Int(), ReadState(reply["pSe"]), reply["pTCs"].Long()};
}

}

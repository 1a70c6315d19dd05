#include "cardGames/piggy/PiggyModelParser.h"

#include "common/models/ModelParser.h"
#include "foundation/Lists.h"

namespace cardGames {

static PiggyState ReadState(const Json& state)
{
    const int number = state.Int();
    return number == int(PiggyState::Accumulating) || number == int(PiggyState::Full) ? PiggyState(number)
                                                                                      : PiggyState::Cooldown;
}

std::shared_ptr<UserPiggyData> PiggyModelParser::ParseUserPiggyData(const Json& reply)
{
    auto piggy = std::make_shared<UserPiggyData>();
    piggy->CoinsBalance = reply["cBe"].Long();
    piggy->GoodsRanges = ReadEach(reply["pGDt"], [&](const Json& range) {
        auto goods = ModelParser::ParseGoodsList(range["pGs"]["gILt"]);
        goods->SetCoinsValue(piggy->CoinsBalance);
        return PiggyGoodsRange{range["mPe"].Float(), range["mXPe"].Float(), std::move(goods)};
    });
    piggy->CapReminderList = ReadEach(reply["cRLt"], ReadValues<int32_t>);
    piggy->CoinsMultiplier = reply["cMr"].Float();
    piggy->Cost = reply["cOt"].Float();
    piggy->Cap = reply["cap"].Long();
    piggy->InitialCoins = reply["iCs"].Long();
    piggy->ExternalPackageID = reply["ePId"].Text();
    piggy->PackageID = reply["pId"].Text();
    piggy->PackageMetaData = reply["pMDa"].Text();
    piggy->PiggyPlanID = reply["pPId"].Int();
    piggy->PiggyState = piggy->PrevState = ReadState(reply["pSe"]);
    piggy->SetDates(reply["cMSDe"].Int(), reply["cMEDe"].Int(), reply["eDe"].Int());
    return piggy;
}

EndGamePiggyData PiggyModelParser::ParseEndGamePiggyData(const Json& reply)
{
    return {reply["pCDa"].Int(), reply["pPId"].Int(), ReadState(reply["pSe"]), reply["pTCs"].Long()};
}

}

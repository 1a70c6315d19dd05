/*
 * Builds the race's requests and turns the replies into models. A public method only returns a
 * Query, which pairs a signed request with the function that reads its reply, and the caller has
 * to send it. Plan, progress and collection are read through the same small helpers, so a status
 * or a prize means the same in each. Nothing is remembered between calls.
 */
#include "features/race/RaceRestComms.h"

#include "features/framework/goods/GoodsParsers.h"
#include "foundation/Lists.h"

namespace features::race {

namespace {

RequestSignature Request(const char* command, Json body = Json::Object(), const char* service = "race")
{
    return {
        .command = command, .requestData = std::move(body), .signRequest = true, .commandPrefix = service};
}

// Tester commands go out under a prefix of their own, and their reply is handed back unread.
Query<Json> Cheat(const char* command, Json body = Json::Object())
{
    return {Request(command, std::move(body), "race/cheats"), [](const Json& reply) { return reply; }};
}

RaceStatus ReadStatus(const Json& reply)
{
    return StatusOf(reply["raceClientStateMark"].Text());
}

// Without prizes the list is empty, so callers need only ask whether the goods are empty.
TollgroveGoodsList ReadPrize(const Json& reply)
{
    const Json& prize = reply["racePrizes"];
    return prize ? TollgroveGoodsJsonParser::ParseGoodsList(prize) : TollgroveGoodsList();
}

// The lists hold the paths of ordinary races and of winners' races in turn.
RacePlanModel ReadPlan(const Json& reply)
{
    const bool isWinnersRace = reply["isWinnerRace"].Int() == 1;
    // A winners' race takes places 1 and 3, an ordinary one 0 and 2.
    const Json& bundles = reply["bundleAssets"];
    const Json& images = reply["imageAssets"];
    return {.planId = ReadNumber<int64_t>(reply, "racePlanId"),
            .nextRaceStartDate = reply["raceCoolDownEndDateSec"].Long(),
            .raceEndDate = reply["raceEndDateSec"].Long(),
            .raceStatus = ReadStatus(reply),
            .isWinnersRace = isWinnersRace,
            .lastEntryDate = reply["lastEntryDateSec"].Long(),
            .paths = {.loungePath = bundles[isWinnersRace ? 1 : 0].Text(),
                      .ingamePath = bundles[isWinnersRace ? 3 : 2].Text(),
                      .iconImagePath = images[0].Text(),
                      .buttonImagePath = images[1].Text(),
                      .buttonBundlePath = {}},
            .progress = {}};
}

// Negative balances are raised to 0, so -5 is read as 0.
RacerData ReadRacer(const Json& racer)
{
    return {.name = racer["competitorName"].Text(),
            .avatarId = racer["avatarId"].Text(),
            .balance = std::max<int64_t>(racer["currentBalance"].Long(), 0),
            .previousBalance = std::max<int64_t>(racer["previousBalance"].Long(), 0),
            .position = racer["currentPosition"].Int(),
            .goods = ReadPrize(racer)};
}

RaceProgressModel ReadProgress(const Json& reply)
{
    RaceProgressModel progress{.raceStatus = ReadStatus(reply),
                               .raceEndDate = reply["raceEndDateSec"].Long(),
                               .raceEventId = reply["gameEventMark"].Int(),
                               .thresholdItems = reply["raceThreshold"].Long(),
                               .racersData = {}};
    for (const Json& racer : reply.NeedArray("raceCompetitorsDataParam"))
        progress.racersData.push_back(ReadRacer(racer));
    // The controller reads racer 0 without a null check once the progress is current, so an empty
    // list must not get through.
    if (progress.racersData.empty())
        throw Error("a race without racers");
    return progress;
}

// A balance of -1 means that the reply has given none, which differs from a player who owns 0
// coins.
RaceCollectionModel ReadCollection(const Json& reply)
{
    return {.coinBalance = reply["coinsBalance"].Long(-1), .goods = ReadPrize(reply)};
}

}

Query<RacePlanModel> RaceRestComms::GetRacePlan()
{
    // The controller compares failed commands with this constant to notice that there is no race.
    return {Request(commandGetActivePlan), ReadPlan};
}

Query<RaceProgressModel> RaceRestComms::GetPlanProgress(bool shouldKeepPreviousBalance)
{
    const Json body = Json::Object({{"shouldKeepPreviousBalance", shouldKeepPreviousBalance}});
    return {Request("getUserPlanProgress", body), ReadProgress};
}

Query<RaceProgressModel> RaceRestComms::AssignUserToRace()
{
    // The answer to joining has the form of a progress, so the racers are there without a second
    // request.
    return {Request(commandAssignUser), ReadProgress};
}

Query<RaceCollectionModel> RaceRestComms::CollectPrize(bool isWinner)
{
    // The number runs against the flag: a winner sends 0, and a player who confirms his loss sends
    // 1.
    return {Request("collectPrize", Json::Object({{"pzId", isWinner ? 0 : 1}})), ReadCollection};
}

Query<TablePlanConfigModel> RaceRestComms::GetTableConfig()
{
    return {Request("getInGameConfigurations").ThatFailsQuietly(), [](const Json& reply) {
                auto plan = TablePlanConfigModel::Parse(reply["configurations"]);
                // The id stands beside the configurations in the reply, not within them, so it is
                // filled in after parsing.
                plan.planId = reply["planId"].Int();
                return plan;
            }};
}

Query<Json> RaceRestComms::PurgePlan()
{
    return Cheat("purgeUserPlan");
}

Query<Json> RaceRestComms::InstantWin()
{
    return Cheat("instantWinCheat");
}

Query<Json> RaceRestComms::InstantLose()
{
    return Cheat("instantLoseCheat");
}

Query<Json> RaceRestComms::SetUserItems(int64_t amount)
{
    return Cheat("setUserItemsBalance", Json::Object({{"rib", amount}}));
}

Query<Json> RaceRestComms::SetOpponentsItemsBalance(const std::vector<int>& balances)
{
    return Cheat("setShadowsItemsBalance", Json::Object({{"rsb", balances}}));
}

Query<Json> RaceRestComms::SetTimer(int minutes)
{
    return Cheat("setRaceTimer", Json::Object({{"rmed", minutes}}));
}

}

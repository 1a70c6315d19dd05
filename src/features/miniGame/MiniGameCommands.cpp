/*
 * Builds the mini game's JSON requests and the readers that turn the replies into model structs.
 * Each public method only returns a Query that pairs a request with its reader. Plan types and
 * actions travel as the single letters that are their values. The readers take some missing parts
 * as empty and demand others through Need and NeedArray; ReadProgress and ReadAction also record
 * which optional parts were there, so that the model can keep what it has.
 */
#include "features/miniGame/MiniGameCommands.h"

#include "features/framework/goods/GoodsParsers.h"
#include "foundation/Lists.h"

namespace features::miniGame {

namespace {

constexpr const char* commandBase = "minigame";
constexpr const char* cheatsCommandBase = "minigame/cheats";

template <class Letter>
Json TextOf(Letter letter)
{
    return std::string(1, char(letter));
}

template <class Letter>
Letter ReadLetter(const Json& reply, const char* key)
{
    // An empty text or a longer one throws, so that a letter is not silently cut from a word.
    const auto text = reply.Need<std::string>(key);
    if (text.size() != 1)
        throw Error(Format("{0} is not one letter: {1}", key, text));
    return Letter(text.front());
}

std::vector<int> ReadNumbers(const Json& list)
{
    std::vector<int> numbers;
    for (const Json& number : list)
        numbers.push_back(number.Need<int>());
    return numbers;
}

TollgroveGoodsList ReadGoods(const Json& goods)
{
    // Anything but an array, such as a missing field, counts as no goods.
    return goods.IsArray() ? TollgroveGoodsJsonParser::ParseGoodsList(goods) : TollgroveGoodsList();
}

// The server leaves out what is 0. A negative number stands for none.
template <class Number>
std::optional<Number> ReadAmount(const Json& reply, const char* key)
{
    const Number number = ReadNumber<Number>(reply, key);
    // A field of 0 stays an amount of 0, while -1 gives nullopt.
    return number >= 0 ? std::optional(number) : std::nullopt;
}

MiniGameBoxes ReadBoxes(const Json& boxes)
{
    // Without an object both lists are empty; an object must have both arrays.
    if (!boxes.IsObject())
        return {};
    return {TollgroveGoodsJsonParser::ParseGoodsList(boxes.NeedArray("gLt")),
            TollgroveGoodsJsonParser::ParseMultipleGoodsLists(boxes.NeedArray("rmGs"))};
}

std::vector<MiniGameAssistant> ParseMiniGameAssistant(const Json& assistant)
{
    std::vector<MiniGameAssistant> sentences;
    for (const Json& sentence : assistant["ses"])
        sentences.push_back(
            MiniGameAssistant::Of(sentence["sntcId"].Text(), sentence["oId"].Text(), sentence["cId"].Text()));
    return sentences;
}

MiniGamePlan ReadPlan(const Json& reply)
{
    return {.activePlan = reply["pId"].Int(),
            .plan = ReadLetter<PlanType>(reply, "tPe"),
            .assetBundlePath = reply["bAs"][0].Text(),
            .lobbyIconPath = reply["iAs"][1].Text(),
            .assistantTextPath = reply["lPh"].Text(),
            .startDate = reply["sDe"].Long(),
            .endDate = reply["eDe"].Long(),
            .mainCurrencyMaxCapacity = reply["tCp"].Long()};
}

MiniGameProgress ReadProgress(const Json& reply)
{
    MiniGameProgress progress;
    static_cast<MiniGameBoxes&>(progress) = ReadBoxes(reply["sPs"]);
    // ReadBoxes gives empty boxes for a missing part too, so MiniGameModel::Refresh needs these
    // flags to tell missing from empty.
    progress.hasBoxes = reply["sPs"].IsObject();
    progress.hasJackpot = reply["tJp"].IsObject();
    progress.hasAssistant = reply["aSe"].IsObject();
    progress.state = reply["sTe"].Text();
    // The stages go through SetStages, which turns the count from 1 into one from 0 and keeps it
    // within the ladder.
    progress.SetStages(reply["nSs"].Int(), reply["tMSr"].Int(), reply["cSe"].Int());
    progress.safeStages = ReadNumbers(reply.NeedArray("sSs"));
    progress.superStages = ReadNumbers(reply["sUSs"]);
    progress.cooldownEndDate = reply["cEn"].Long();
    progress.mainCurrency = {reply["uMb"]["quy"].Long(), reply["mEFt"].Long()};
    progress.secondaryItemCurrency = {reply["uGb"]["quy"].Long(), reply["gEFt"].Long()};
    progress.SetRevives(ReadNumbers(reply.NeedArray("rCs")));
    progress.revivesTotal = ReadCount(reply["tRs"]);
    progress.tierGoods = ReadGoods(reply["uATp"]);
    progress.jackpotGoods = ReadGoods(reply["tJp"]["jts"]);
    progress.assistant = ParseMiniGameAssistant(reply["aSe"]);
    return progress;
}

MiniGameActionModel ReadAction(const Json& reply)
{
    MiniGameActionModel action;
    // The optional stays unset without an object; calling ReadBoxes regardless would pass off
    // empty boxes as new ones.
    if (reply["sPs"].IsObject())
        action.boxes = ReadBoxes(reply["sPs"]);
    action.actionType = ReadLetter<UserAction>(reply, "aTe");
    action.state = reply["sTe"].Text();
    action.revivesLeft = ReadAmount<int>(reply, "rLt");
    // Here the balance is the number itself, while ReadProgress finds it in an object under quy.
    action.mainCurrency = ReadAmount<int64_t>(reply, "uMb");
    action.secondaryItemCurrency = ReadAmount<int64_t>(reply, "uGb");
    if (reply["uATp"].IsArray())
        action.tierGoods = ReadGoods(reply["uATp"]);
    action.assistant = ParseMiniGameAssistant(reply["aSe"]);
    return action;
}

}

Query<MiniGamePlan> MiniGameCommands::GetActivePlans()
{
    return {{.command = "getActivePlan", .commandPrefix = commandBase}, ReadPlan};
}

Query<MiniGameProgress> MiniGameCommands::GetUserPlanProgress(PlanType planType)
{
    return {{.command = "getUserPlanProgress",
             .requestData = Json::Object({{"pTe", TextOf(planType)}}),
             .commandPrefix = commandBase},
            ReadProgress};
}

Query<MiniGameActionModel> MiniGameCommands::UserPlay(PlanType planType, UserAction userAction)
{
    // movesGoods is false only for PlayNextStage and QUIT; the payments, a revive and Collect set
    // it.
    return {{.command = "play",
             .requestData = Json::Object({{"pTe", TextOf(planType)}, {"aTe", TextOf(userAction)}}),
             .commandPrefix = commandBase,
             .movesGoods = userAction != UserAction::PlayNextStage && userAction != UserAction::QUIT},
            ReadAction};
}

Query<bool> MiniGameCommands::Cheat(MiniGameCheat cheat, PlanType planType, int amount)
{
    static const std::map<MiniGameCheat, std::pair<const char*, const char*>> commands{
        {MiniGameCheat::PurgeUserPlan, {"purgeUserPlan", "qTy"}},
        {MiniGameCheat::AwardAddTicket, {"awardTickets", "qTy"}},
        {MiniGameCheat::AwardAddGems, {"awardGems", "qTy"}},
        {MiniGameCheat::SkipTier, {"skipTiers", "nTI"}},
        {MiniGameCheat::SkipStage, {"skipStages", "nSI"}}};
    // The name of the amount's field depends on the command: SkipTier with 3 sends nTI as 3 to
    // skipTiers. A cheat without an entry makes at() throw.
    const auto& [command, amountKey] = commands.at(cheat);
    // The reader ignores the reply's contents, so a reply that gets to it gives true.
    return {{.command = command,
             .requestData = Json::Object({{"pTe", TextOf(planType)}, {amountKey, amount}}),
             .commandPrefix = cheatsCommandBase},
            [](const Json&) { return true; }};
}

}

/*
 * Pairs each request to the service with the function that turns its JSON reply into a model type.
 * Plan types and actions travel as one-letter strings, which TextOf writes and ReadLetter reads
 * back. ReadProgress builds the player's full progress, while ReadAction describes one step and
 * leaves parts unset when the reply lacks them. Both kinds of reply share the readers for boxes,
 * goods and narrator sentences. Cheats go out under a command prefix of their own and ignore what
 * the reply holds.
 */
#include "features/minigame/MiniGameCommands.h"

#include "features/framework/goods/GoodsParsers.h"

namespace features::minigame {

namespace {

constexpr const char* COMMAND_BASE = "minigame";
constexpr const char* CHEATS_COMMAND_BASE = "minigame/cheats";

template <class Letter>
Json TextOf(Letter letter)
{
    // The enumerator's value is the letter itself, so PlanType::Ticket becomes "T". Building a
    // string keeps the letter from being sent as a character code.
    return std::string(1, char(letter));
}

template <class Letter>
Letter ReadLetter(const Json& reply, const char* key)
{
    const auto text = reply.Need<std::string>(key);
    // Only a text of exactly one character passes, so both "" and "TL" throw, and front() below
    // never meets an empty string.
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
    return goods.IsArray() ? TollgroveGoodsJsonParser::ParseGoodsList(goods) : TollgroveGoodsList();
}

// A negative number stands for none.
template <class Number>
std::optional<Number> ReadAmount(const Json& amount)
{
    const auto number = amount.As<Number>();
    // Zero is kept as a real amount: 0 gives 0, while -1 or a value that is no number gives
    // nullopt. A caller can thus tell an empty balance from one that was not reported.
    return number && *number >= 0 ? number : std::nullopt;
}

MiniGameBoxes ReadBoxes(const Json& boxes)
{
    // A missing object gives empty boxes, which look the same as boxes without goods. Callers that
    // must tell the two apart test IsObject on the same value themselves.
    if (!boxes.IsObject())
        return {};
    return MiniGameBoxes::Of(TollgroveGoodsJsonParser::ParseGoodsList(boxes.NeedArray("gLt")),
                             TollgroveGoodsJsonParser::ParseMultipleGoodsLists(boxes.NeedArray("rmGs")));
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
    return {.ActivePlan = reply["pId"].Int(),
            .Plan = ReadLetter<PlanType>(reply, "tPe"),
            .assetBundlePath = reply["bAs"][0].Text(),
            .lobbyIconPath = reply["iAs"][1].Text(),
            .assistantTextPath = reply["lPh"].Text(),
            .StartDate = reply["sDe"].Long(),
            .EndDate = reply["eDe"].Long(),
            .MainCurrencyMaxCapacity = reply["tCp"].Long()};
}

MiniGameProgress ReadProgress(const Json& reply)
{
    MiniGameProgress progress;
    // The cast assigns only the inherited box lists and leaves the other fields of progress alone.
    static_cast<MiniGameBoxes&>(progress) = ReadBoxes(reply["sPs"]);
    // These two flags record what the parsed lists can't show, since an absent part also reads as
    // an empty list. MiniGameModel::Refresh uses them to decide whether to keep its old boxes and
    // jackpot.
    progress.HasBoxes = reply["sPs"].IsObject();
    progress.HasJackpot = reply["tJp"].IsObject();
    progress.State = reply.Need<std::string>("sTe");
    progress.SetStages(reply.Need<int>("nSs"), reply["tMSr"].Int(), reply["cSe"].Int());
    progress.SafeStages = ReadNumbers(reply.NeedArray("sSs"));
    progress.SuperStages = ReadNumbers(reply["sUSs"]);
    progress.CooldownEndDate = reply["cEn"].Long();
    progress.MainCurrency = {reply["uMb"]["quy"].Long(), reply["mEFt"].Long()};
    progress.SecondaryItemCurrency = {reply["uGb"]["quy"].Long(), reply["gEFt"].Long()};
    // Sets RevivesLeft as well, from the length of the list. RevivesTotal comes from its own key
    // and isn't derived from the costs.
    progress.SetRevives(ReadNumbers(reply.NeedArray("rCs")));
    progress.RevivesTotal = reply["tRs"].Int();
    progress.TierGoods = ReadGoods(reply["uATp"]);
    progress.JackpotGoods = ReadGoods(reply["tJp"]["jts"]);
    progress.Assistant = ParseMiniGameAssistant(reply["aSe"]);
    return progress;
}

MiniGameActionModel ReadAction(const Json& reply)
{
    MiniGameActionModel action;
    // Boxes stays nullopt without this test, because ReadBoxes would return an engaged but empty
    // value. The same holds for TierGoods below: an empty array means that there are no goods, a
    // missing one that nothing is said of them.
    if (reply["sPs"].IsObject())
        action.Boxes = ReadBoxes(reply["sPs"]);
    action.ActionType = ReadLetter<UserAction>(reply, "aTe");
    action.State = reply.Need<std::string>("sTe");
    action.RevivesLeft = ReadAmount<int>(reply["rLt"]);
    action.MainCurrency = ReadAmount<int64_t>(reply["uMb"]);
    action.SecondaryItemCurrency = ReadAmount<int64_t>(reply["uGb"]);
    if (reply["uATp"].IsArray())
        action.TierGoods = ReadGoods(reply["uATp"]);
    action.Assistant = ParseMiniGameAssistant(reply["aSe"]);
    return action;
}

}

Query<MiniGamePlan> MiniGameCommands::GetActivePlans()
{
    return {{.Command = "getActivePlan", .CommandPrefix = COMMAND_BASE}, ReadPlan};
}

Query<MiniGameProgress> MiniGameCommands::GetUserPlanProgress(PlanType planType)
{
    return {{.Command = "getUserPlanProgress",
             .RequestData = Json::Object({{"pTe", TextOf(planType)}}),
             .CommandPrefix = COMMAND_BASE},
            ReadProgress};
}

Query<MiniGameActionModel> MiniGameCommands::UserPlay(PlanType planType, UserAction userAction)
{
    // MovesGoods is true for paying, reviving and collecting, and false for the next stage and for
    // quitting. It is written as a list of exceptions, so a new UserAction counts as moving goods
    // until it is excluded here.
    return {{.Command = "play",
             .RequestData = Json::Object({{"pTe", TextOf(planType)}, {"aTe", TextOf(userAction)}}),
             .CommandPrefix = COMMAND_BASE,
             .MovesGoods = userAction != UserAction::PLAY_NEXT_STAGE && userAction != UserAction::QUIT},
            ReadAction};
}

Query<bool> MiniGameCommands::Cheat(MiniGameCheat cheat, PlanType planType, int amount)
{
    // Gives each cheat its command and the key under which the amount is sent. SKIP_TIER with
    // amount 3, for example, sends "skipTiers" with 3 under "nTI", next to the plan's letter.
    static const std::map<MiniGameCheat, std::pair<const char*, const char*>> commands{
        {MiniGameCheat::PURGE_USER_PLAN, {"purgeUserPlan", "qTy"}},
        {MiniGameCheat::AWARD_ADD_TICKET, {"awardTickets", "qTy"}},
        {MiniGameCheat::AWARD_ADD_GEMS, {"awardGems", "qTy"}},
        {MiniGameCheat::SKIP_TIER, {"skipTiers", "nTI"}},
        {MiniGameCheat::SKIP_STAGE, {"skipStages", "nSI"}}};
    // at() throws std::out_of_range for a cheat that isn't in the table, so a new enumerator needs
    // an entry above.
    const auto& [command, amountKey] = commands.at(cheat);
    return {{.Command = command,
             .RequestData = Json::Object({{"pTe", TextOf(planType)}, {amountKey, amount}}),
             .CommandPrefix = CHEATS_COMMAND_BASE},
            [](const Json&) { return true; }};
}

}

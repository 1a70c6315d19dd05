/*
 * Talks to the mini game's server in messages of numbered fields and turns the answers into the
 * model structs that the JSON readers in MiniGameCommands fill too. A public method encodes its
 * arguments, waits in Request and reads the answer. Request stores a Completion under the
 * message's code and sends the message; the AnswerCommand registered for that code passes the
 * answer to OnCommandReceived, which takes the entry out and completes it. Since the code alone
 * links an answer to its request, one request for each code can be open at a time.
 */
#include "features/miniGame/MiniGameSocketImpl.h"

#include "engine/data/Collections.h"
#include "features/framework/content/FeatureModels.h"
#include "features/framework/goods/GoodsParsers.h"
#include "features/framework/util/TollgroveLogger.h"

#include <array>

namespace features::miniGame {

namespace {

constexpr const char* getActivePlans = "NA";
constexpr const char* getUserPlanProgress = "NB";
constexpr const char* userPlay = "NC";
constexpr const char* cheatCode = "X4";

// --- enumerations, which the messages carry as an index

constexpr std::array planTypes{PlanType::Collectibles, PlanType::Lobby, PlanType::Ticket};
// The position is what is sent, so the order is part of the protocol: Revive goes out as 3, and a
// 5 that comes in is QUIT.
constexpr std::array userActions{UserAction::PayWithTickets, UserAction::PayWithGems,
                                 UserAction::PlayNextStage,  UserAction::Revive,
                                 UserAction::Collect,        UserAction::QUIT};

int AsSocketServerEnum(PlanType planType)
{
    // PlanType::None is not in the list and throws, so no request goes out for it.
    const auto found = std::ranges::find(planTypes, planType);
    if (found == planTypes.end())
        throw Error(Format("No conversion for plan type {0} exists", int(planType)));
    return int(found - planTypes.begin());
}

int AsSocketServerEnum(UserAction userAction)
{
    const auto found = std::ranges::find(userActions, userAction);
    // Invalid is not in the list and becomes -1, the number that AsUserAction turns back into
    // Invalid.
    return found == userActions.end() ? -1 : int(found - userActions.begin());
}

PlanType AsPlanType(int number)
{
    if (!engine::data::ContainsIndex(planTypes, number))
        throw Error(Format("Num value {0} has no supported conversion into MiniGame PlanType", number));
    return planTypes[size_t(number)];
}

// A message without an action only lets the narrator speak.
UserAction AsUserAction(int number)
{
    if (number == -1)
        return UserAction::Invalid;
    if (!engine::data::ContainsIndex(userActions, number))
        throw Error(Format("Num value {0} has no supported conversion into a UserAction", number));
    return userActions[size_t(number)];
}

// --- lists

std::string GetPathFromComposite(const CompositeParam& cdnData, int index)
{
    if (!cdnData.IsFullComp(index))
        throw Error(Format("Composite Params at index {0} are empty", index));
    return cdnData.GetComp(index).GetString(0);
}

MiniGameCurrency AsMiniGameCurrency(const CompositeParam& currency)
{
    // The same layout serves tickets and gems; field 0 is not read.
    return {.balance = currency.GetLong(1), .entryFeeThreshold = currency.GetLong(2)};
}

MiniGameBoxes ReadBoxes(const CompositeParam& fields, int index)
{
    if (!fields.IsFullComp(index))
        return {};
    const CompositeParam& boxes = fields.GetComp(index);
    return {TollgroveGoodsParamsParser::ParseGoodsAt(boxes, 0),
            TollgroveGoodsParamsParser::ParseMultipleGoodsLists(boxes.GetComp(1))};
}

std::vector<MiniGameAssistant> AsMiniGameAssistant(const CompositeParam& fields, int index)
{
    std::vector<MiniGameAssistant> sentences;
    // Without the part there are no sentences. A row holds the sentence's id and the two codes
    // that Of reads.
    if (fields.IsFullComp(index))
        for (const CompositeParam* sentence : fields.GetComp(index).Rows())
            sentences.push_back(MiniGameAssistant::Of(sentence->GetString(0), sentence->GetString(1),
                                                      sentence->GetString(2)));
    return sentences;
}

// --- answers. Their first field is the status.

MiniGamePlan ReadPlan(const MMessage& message)
{
    const CompositeParam& plan = message.GetComp(1);
    const CompositeParam& cdnData = plan.GetComp(4);
    // The paths lie one level deeper than the rest, in field 4: first the text, then the bundle
    // and the icon.
    return {.activePlan = plan.GetInt(1),
            .plan = AsPlanType(plan.GetInt(0)),
            .assetBundlePath = GetPathFromComposite(cdnData, 1),
            .lobbyIconPath = GetPathFromComposite(cdnData, 2),
            .assistantTextPath = cdnData.GetString(0),
            .startDate = plan.GetLong(2),
            .endDate = plan.GetLong(3),
            .mainCurrencyMaxCapacity = plan.GetLong(5)};
}

MiniGameProgress ReadProgress(const MMessage& message)
{
    MiniGameProgress progress;
    static_cast<MiniGameBoxes&>(progress) = ReadBoxes(message, 12);
    // The flags must test the same fields from which the boxes, the jackpot and the narrator are
    // read, 12, 14 and 15; otherwise Refresh would keep or replace the wrong part.
    progress.hasBoxes = !message.IsEmpty(12);
    progress.hasJackpot = !message.IsEmpty(14);
    progress.hasAssistant = !message.IsEmpty(15);
    progress.state = message.GetString(3);
    progress.SetStages(message.GetInt(4), message.GetInt(5), message.GetInt(6));
    progress.safeStages = BaseFeatureParser::ParseNumbers(message, 7);
    progress.cooldownEndDate = message.GetLong(8);
    progress.mainCurrency = AsMiniGameCurrency(message.GetComp(9));
    progress.secondaryItemCurrency = AsMiniGameCurrency(message.GetComp(10));
    progress.SetRevives(BaseFeatureParser::ParseNumbers(message, 11));
    progress.revivesTotal = message.GetInt(17);
    progress.tierGoods = TollgroveGoodsParamsParser::ParseGoodsAt(message, 13);
    progress.jackpotGoods = TollgroveGoodsParamsParser::ParseGoodsAt(message, 14);
    progress.assistant = AsMiniGameAssistant(message, 15);
    return progress;
}

MiniGameActionModel ReadAction(const MMessage& message)
{
    // A negative number stands for none.
    const auto given = [&](int index) {
        // A missing field counts as -1 and so gives nullopt, unlike in the JSON replies, where it
        // counts as 0.
        const int64_t number = message.IsEmpty(index) ? -1 : message.GetLong(index);
        return number < 0 ? std::nullopt : std::optional(number);
    };
    MiniGameActionModel action;
    // Tested first, because ReadBoxes would return empty boxes that look like new ones.
    if (!message.IsEmpty(9))
        action.boxes = ReadBoxes(message, 9);
    action.actionType = AsUserAction(message.GetInt(3));
    action.state = message.GetString(4);
    if (const auto revives = given(5))
        action.revivesLeft = int(*revives);
    action.mainCurrency = given(6);
    action.secondaryItemCurrency = given(7);
    if (!message.IsEmpty(8))
        action.tierGoods = TollgroveGoodsParamsParser::ParseGoodsAt(message, 8);
    action.assistant = AsMiniGameAssistant(message, 10);
    return action;
}

}

// --- requests

// The host keeps it, perhaps longer than the mini game exists.
class MiniGameSocketImpl::AnswerCommand final : public Command {
public:
    AnswerCommand(const Ref<MiniGameSocketImpl>& socket, std::string code)
        : m_socket(socket), m_code(std::move(code))
    {
    }
    std::string Code() const override { return m_code; }
    QueueTypes QueueType() const override { return QueueTypes::Other; }
    void Execute(const MMessage& message) override
    {
        // An answer that arrives after the socket has gone is dropped.
        if (m_socket)
            m_socket->OnCommandReceived(message);
    }

private:
    Ref<MiniGameSocketImpl> m_socket;
    std::string m_code;
};

MiniGameSocketImpl::MiniGameSocketImpl(const Ref<ICommsGameAdapter>& comms) : m_comms(comms)
{
    // The commands are registered before a request can be made, so that its answer has a receiver.
    for (const char* code : {getActivePlans, getUserPlanProgress, userPlay, cheatCode})
        m_comms->RegisterCommand(std::make_shared<AnswerCommand>(this, code));
}

Task<MiniGameSocketImpl::Answer> MiniGameSocketImpl::Request(MMessage message)
{
    const std::string code = message.code;
    const Completion<Answer> arrival;
    // A second request with the same code throws here and leaves the first one waiting, while
    // requests with other codes can run side by side.
    if (!m_awaitingCommandResponse.emplace(code, arrival).second)
        throw Error(Format("The mini game asks for {0} again before the answer", code));
    // Sent only after the wait is stored, or a quick answer would find no entry and be logged as
    // late.
    m_comms->SendMessage(message);
    Answer answer;
    try {
        answer = co_await arrival.Within(requestTimeoutLength);
    } catch (const engine::TimeoutError&) {
        // Without this, the next request with the code would be refused as a repeat.
        m_awaitingCommandResponse.erase(code);
        throw Error("Tollgrove MiniGame Server has not answered.");
    }
    // Status 0 means success. Any other throws; OnCommandReceived has already removed the entry,
    // so the code can be used again.
    if (const int status = answer.message.GetInt(0))
        throw Error(GetErrorMessage("MiniGame", status));
    co_return answer;
}

void MiniGameSocketImpl::OnCommandReceived(const MMessage& message)
{
    // Finds and removes the entry in one step, which frees the code before the waiting request
    // goes on. The answer then carries a lock on the queue type that AnswerCommand reports to the
    // method that reads it.
    const auto request = m_awaitingCommandResponse.extract(message.code);
    if (request)
        request.mapped().Set(Answer{message, std::make_shared<CommandQueueLock>(m_comms, QueueTypes::Other)});
    else // It comes too late: the mini game has asked for the progress since.
        TollgroveLogger::InfoFormat("An answer to {0} has come too late", message.code);
}

Task<MiniGamePlan> MiniGameSocketImpl::GetActivePlans()
{
    const MMessage request(getActivePlans);
    const Answer answer = co_await Request(request);
    co_return ReadPlan(answer.message);
}

Task<MiniGameProgress> MiniGameSocketImpl::GetUserPlanProgress(PlanType planType)
{
    const MMessage request(getUserPlanProgress, {AsSocketServerEnum(planType)});
    const Answer answer = co_await Request(request);
    co_return ReadProgress(answer.message);
}

Task<MiniGameActionModel> MiniGameSocketImpl::UserPlay(PlanType planType, UserAction userAction)
{
    const MMessage request(userPlay, {AsSocketServerEnum(planType), AsSocketServerEnum(userAction)});
    const Answer answer = co_await Request(request);
    co_return ReadAction(answer.message);
}

Task<bool> MiniGameSocketImpl::Cheat(MiniGameCheat cheat, PlanType planType, int amount)
{
    // The cheat goes out as its number in MiniGameCheat, so the order of that enumeration matters.
    // PurgeUserPlan is sent without an amount.
    MMessage request(cheatCode, {int(cheat), AsSocketServerEnum(planType)});
    if (cheat != MiniGameCheat::PurgeUserPlan)
        request.AddParam(amount);
    // A status other than 0 throws in Request, so true means that the server reported success.
    co_await Request(request);
    co_return true;
}

}

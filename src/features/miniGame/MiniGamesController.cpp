/*
 * Runs a climb between the server and the screen. Requests go over the game server's connection or
 * to the mini game's service, and both ways end in an optional that is empty after a failure. The
 * plan is fetched first and then the progress, and both are handed to the model, whose events the
 * views follow. A press runs through SendUserAction, Act and OnPlayerAction, which updates the
 * model and then picks the sequence to play. Where an answer is missing or tells too little, the
 * progress is asked for again.
 */
#include "features/miniGame/MiniGamesController.h"

#include "engine/data/Collections.h"
#include "engine/data/Text.h"
#include "features/framework/goods/GoodKinds.h"
#include "features/framework/util/CheatClass.h"
#include "features/framework/util/TollgroveLogger.h"
#include "features/miniGame/MiniGameCommands.h"
#include "features/miniGame/MiniGameContentContainer.h"
#include "features/miniGame/views/MiniGameCollectView.h"
#include "features/miniGame/views/MiniGamePrizeBoxesView.h"
#include "features/miniGame/views/MiniGameStagesView.h"
#include "features/miniGame/views/MiniGameView.h"
#include "foundation/Wording.h"

namespace features::miniGame {

namespace {

using Self = MiniGamesController;
const CheatClass cheats("MiniGame", {{"AwardGems", &Self::SendAwardGems, {"gems"}},
                                     {"AwardTickets", &Self::SendAwardTickets, {"tickets"}},
                                     {"SkipStages", &Self::SendSkipStages, {"stage"}},
                                     {"SkipTiers", &Self::SendSkipTiers, {"tier"}},
                                     {"PurgeUserPlan", &Self::SendPurgeUserPlan}});

}

// Whether m_socket exists is settled here once. Each request below tests it to choose its way.
MiniGamesController::MiniGamesController(const GameAdapters& host, std::string miniGameHost, bool useSocket)
    : FeatureController(host, "MiniGame", std::move(miniGameHost)),
      m_socket(useSocket ? std::make_unique<MiniGameSocketImpl>(host.comms) : nullptr)
{
    ClaimInstance();
}

// --- requests

Task<std::optional<MiniGamePlan>> MiniGamesController::GetActivePlans()
{
    return m_socket ? Receive(m_socket->GetActivePlans()) : Send(MiniGameCommands::GetActivePlans());
}

Task<std::optional<MiniGameProgress>> MiniGamesController::GetUserPlanProgress()
{
    return m_socket ? Receive(m_socket->GetUserPlanProgress(m_model.plan))
                    : Send(MiniGameCommands::GetUserPlanProgress(m_model.plan));
}

Task<std::optional<MiniGameActionModel>> MiniGamesController::UserPlay(UserAction userAction)
{
    return m_socket ? Receive(m_socket->UserPlay(m_model.plan, userAction))
                    : Send(MiniGameCommands::UserPlay(m_model.plan, userAction));
}

// Turns an Error thrown by the socket into the empty result that callers expect from either way,
// and reports it through OnErrorReceived. An exception of an unrelated type passes on to the
// caller.
template <class Result>
Task<std::optional<Result>> MiniGamesController::Receive(Task<Result> answer)
{
    std::optional<Result> result;
    std::string error;
    try {
        result = co_await answer;
    } catch (const Error& failure) {
        error = failure.what();
    }
    if (!result)
        OnErrorReceived("socket", error, {});
    co_return result;
}

// --- the plan

Task<> MiniGamesController::SendMiniGameGetActivePlansCommand()
{
    // A failed request leaves the model as it was. An earlier plan that is still active then gets
    // its progress refreshed all the same, and the listeners are told in either case.
    const auto plan = co_await GetActivePlans();
    if (plan) {
        co_await TakePlan(plan->activePlan.value_or(0), {.endDate = plan->endDate});
        m_model.SetPlan(*plan);
        // Not awaited, so neither the progress nor the listeners wait for the image. It raises
        // OnPlanChanged once more if the icon turns out to be a new one.
        LoadLobbyIcon();
    }
    if (HasActiveMiniGame())
        co_await SendMiniGameGetUserPlanProgressCommand();
    OnPlanChanged.Raise();
}

Task<bool> MiniGamesController::SendMiniGameGetUserPlanProgressCommand()
{
    const auto progress = co_await GetUserPlanProgress();
    if (progress) {
        // Only a progress or an answered action clears the flag. A plan that arrives doesn't do so
        // by itself.
        m_hasFailed = false;
        m_model.Refresh(*progress);
    }
    co_return progress.has_value();
}

// On a slow line it arrives long after the plan.
Task<> MiniGamesController::LoadLobbyIcon()
{
    if (m_model.lobbyIconPath.empty())
        co_return;
    const SpritePointer icon = co_await m_content.LoadSprite(
        m_model.lobbyIconPath, {.customHost = Host().general->GetCdnBasePath()});
    // Stores the new icon and compares it with the former one, so that listeners hear nothing if
    // the same sprite comes back.
    if (std::exchange(m_lobbyIcon, icon) != icon)
        OnPlanChanged.Raise();
}

void MiniGamesController::ForgetPlan()
{
    // This alone makes HasActiveMiniGame false. The rest of the model stays as it is.
    m_model.activePlan.reset();
    OnPlanChanged.Raise();
}

void MiniGamesController::CollectWaitingPrize()
{
    // SendUserAction still drops the request if the feature isn't interactable at the moment.
    if (m_model.IsIn(MiniGameModel::minigameStateCompletedTier))
        SendUserAction(UserAction::Collect);
}

std::string MiniGamesController::ClosedMessage() const
{
    return wording::WithWaitingPrizes("The climb has ended.");
}

// --- the screen

Task<bool> MiniGamesController::PrepareScreen()
{
    // A load under way is left alone, so that two of them don't fill m_assistantText at once.
    // After a finished one a new call is cheap, because it returns at once if the path is the
    // same.
    if (!m_textLoad || m_textLoad->IsDone())
        m_textLoad = LoadAssistantText();
    // The plan is tested twice because it may expire or be forgotten while the progress is on its
    // way. Without a plan no request is sent at all.
    co_return HasActiveMiniGame() && co_await SendMiniGameGetUserPlanProgressCommand() && HasActiveMiniGame();
}

// The screen doesn't wait for it: the narrator begins to speak when the texts are there.
Task<> MiniGamesController::LoadAssistantText()
{
    if (m_assistantTextPath == m_model.assistantTextPath)
        co_return;
    // A copy, because the model may receive another path during the wait. The path noted at the
    // end must be that of the texts really loaded.
    const std::string path = m_model.assistantTextPath;
    m_assistantText.clear();
    const Response response = co_await m_content.LoadJSON(
        path, {.customHost = Host().general->GetCdnBasePath(), .antiCache = true});
    if (!response.Succeeded()) { // The climb goes on without its narrator.
        TollgroveLogger::Warn("Failed getting minigame assistant text.");
        co_return;
    }
    // The texts carry a line break as two characters, a backslash and an n, which become a real
    // break here.
    for (const auto& [key, text] : response.reply.Members())
        m_assistantText[key] = engine::data::Join(engine::data::Split(text.Text(), "\\n"), "\n");
    // Set only after success, so a failed load is tried again at the next opening.
    m_assistantTextPath = path;
    // Sentences that found no text so far were skipped or silent. The event makes the narrator
    // start over with the texts in place.
    if (IsOpen())
        m_model.OnAssistantChanged.Raise();
}

std::string MiniGamesController::SentenceOf(const MiniGameAssistant& assistant) const
{
    // The id 7, for example, is looked up as "mini game narrator 7 txt". An unknown id gives an
    // empty string, which the dialogue takes as silence.
    const auto text = m_assistantText.find(Format("mini game narrator {0} txt", assistant.sentenceId));
    return text == m_assistantText.end() ? "" : text->second;
}

Task<TemplatePointer> MiniGamesController::FindScreen()
{
    co_return (co_await GetContentContainer<MiniGameContentContainer>())->MiniGameView();
}

Task<TemplatePointer> MiniGamesController::FindInfo()
{
    co_return (co_await GetContentContainer<MiniGameContentContainer>())->MiniGameInfoView();
}

void MiniGamesController::FillScreen(const Ref<SceneObject>& content)
{
    content->Get<MiniGameView>()->Init(this);
}

// --- what the player does

void MiniGamesController::SendStartPayment()
{
    // Only gems are checked against the balance here. Any other valid payment goes straight to the
    // server.
    const UserAction payment = m_model.StartPayment();
    if (payment == UserAction::PayWithGems)
        PayWithGems(payment, m_model.secondaryItemCurrency.entryFeeThreshold);
    else if (payment != UserAction::Invalid)
        SendUserAction(payment);
}

void MiniGamesController::SendRevive()
{
    // Without a price there is no way to get up, and the press has no effect.
    if (const auto price = m_model.GetRevivalCost())
        PayWithGems(UserAction::Revive, *price);
}

void MiniGamesController::PayWithGems(UserAction userAction, int64_t price)
{
    // With a price of 50 and a balance of 30, 20 are missing and the event carries 20. With a
    // balance of 50 nothing is missing and the action is sent.
    const int64_t missing = price - m_model.secondaryItemCurrency.balance;
    if (missing <= 0)
        SendUserAction(userAction);
    else if (IsInteractable())
        OnInsufficientGems.Raise(missing);
}

Task<> MiniGamesController::SendUserAction(UserAction userAction)
{
    if (!IsInteractable())
        co_return;
    // An action without an answer may have been carried out all the same.
    if (!co_await Act(userAction))
        co_await SendMiniGameGetUserPlanProgressCommand();
}

Task<bool> MiniGamesController::Act(UserAction userAction)
{
    // Held until this method ends, through the request and the whole sequence after it, so a
    // second press in between is dropped.
    const auto lock = LockInteraction();
    const TollgroveGoodsList won = m_model.tierGoods; // A progress may arrive before the answer.
    const auto action = co_await UserPlay(userAction);
    if (!action)
        co_return false;
    // Cleared before the sequence, which may itself ask for the progress and fail anew.
    m_hasFailed = false;
    try {
        co_await OnPlayerAction(*action, won);
    } catch (const engine::CancelledError&) {
        // The screen has closed in the middle of a sequence. Its next opening asks for the progress.
    }
    // Also true after a cancelled sequence: the server has answered, so SendUserAction needn't ask
    // what became of the action.
    co_return true;
}

Task<> MiniGamesController::OnPlayerAction(MiniGameActionModel action, TollgroveGoodsList won)
{
    if (action.actionType == UserAction::Invalid) { // The narrator has something to say.
        if (!action.assistant.empty())
            m_model.SetAssistant(action.assistant);
        co_return;
    }
    // The answer carries only some of these values. One that is absent leaves the model's value
    // untouched.
    if (action.secondaryItemCurrency)
        m_model.UpdateItemCurrencyBalance(*action.secondaryItemCurrency);
    if (action.mainCurrency)
        m_model.UpdateMainCurrencyBalance(*action.mainCurrency);
    if (action.revivesLeft)
        m_model.SetLives(*action.revivesLeft);
    // What was won at the top stays in sight until it has been delivered.
    if (!m_model.IsIn(MiniGameModel::minigameStateCompletedTier) && !action.state.empty())
        m_model.SetState(action.state);
    // Must come before the test for an empty state, because ReturnToStart has its own substitute
    // for one.
    if (action.actionType == UserAction::Collect) // The narrator offers the next climb afterwards.
        co_return co_await Collect(action, won);
    if (action.state.empty()) { // Only the progress tells what comes next.
        co_await SendMiniGameGetUserPlanProgressCommand();
        co_return;
    }
    m_model.SetAssistant(action.assistant);

    switch (action.actionType) {
    case UserAction::PayWithTickets:
    case UserAction::PayWithGems:
    case UserAction::Revive:
        co_await ShowNextBoxes(action);
        break;
    case UserAction::PlayNextStage:
        co_await OnPrizeSelected(action);
        break;
    case UserAction::QUIT:
        co_await ReturnToStart(action);
        break;
    // Other actions need no more than the updates above.
    default:
        break;
    }
}

// The opened boxes show what the answer before this one has put into them.
Task<> MiniGamesController::OnPrizeSelected(MiniGameActionModel action)
{
    if (!IsOpen())
        co_return; // The next opening asks for the progress.
    const auto boxes = GetSubView<MiniGamePrizeBoxesView>();
    if (!boxes->HasSelectedBox()) { // The boxes were shown anew while the answer was on its way.
        co_await SendMiniGameGetUserPlanProgressCommand();
        co_return;
    }
    // The screen may close while the box opens, hence the second test after it.
    co_await boxes->OnBoxOpened();
    if (!IsOpen())
        co_return;
    // OnPlayerAction has already set the new state. Returning before the goods are updated keeps
    // those won up to the fall, which the game over panel shows as potential goods.
    if (m_model.IsIn(MiniGameModel::minigameStateDisqualified))
        co_return m_model.OnRefreshModel.Raise();
    if (action.tierGoods)
        m_model.UpdateTierGoods(*action.tierGoods);
    // Here the goods are updated first, because the refresh opens the collect panel, which fills
    // its row from them.
    if (m_model.IsIn(MiniGameModel::minigameStateCompletedTier))
        co_return m_model.OnRefreshModel.Raise();
    // Awaited, so that the next boxes don't appear while the avatar is still climbing.
    co_await GetSubView<MiniGameStagesView>()->MoveAvatar(
        MiniGameGoodsUtilities::StagesToClimb(m_model.nextStageWonGoods));
    co_await ShowNextBoxes(action);
}

Task<> MiniGamesController::ShowNextBoxes(MiniGameActionModel action)
{
    if (action.boxes)
        m_model.SetGoods(*action.boxes);
    else
        co_await SendMiniGameGetUserPlanProgressCommand();
}

// The goods belong to the player from the moment of the answer. What follows only shows it.
Task<> MiniGamesController::Collect(MiniGameActionModel action, TollgroveGoodsList won)
{
    const auto view = IsOpen() ? GetSubView<MiniGameCollectView>(true) : nullptr;
    // Delivers the goods noted when the player pressed, as the model's own may have changed since.
    // It must finish before ReturnToStart, which replaces the goods in the model.
    co_await BaseFeature()->DeliverGoods(view ? view->Goods() : nullptr, won);
    if (co_await ReturnToStart(action)) // The answer may have told the gems without those of the prize.
        m_model.UpdateItemCurrencyBalance(m_model.secondaryItemCurrency.balance);
}

// Returns whether the progress has arrived.
Task<bool> MiniGamesController::ReturnToStart(MiniGameActionModel action)
{
    // These fields are written directly. If no progress follows, the refresh below is what tells
    // the views about them.
    m_model.tierGoods = action.tierGoods.value_or(TollgroveGoodsList());
    m_model.state = action.state.empty() ? MiniGameModel::minigameStatePending : action.state;
    m_model.assistant = action.assistant;
    if (co_await SendMiniGameGetUserPlanProgressCommand())
        co_return true;
    m_model.OnRefreshModel.Raise();
    co_return false;
}

// --- leaving

void MiniGamesController::LeaveOrAsk()
{
    // A completed tier or a fall doesn't count: only a climb in progress with something won leads
    // to the question.
    const bool hasGoodsAtStake =
        m_model.IsIn(MiniGameModel::minigameStateInProgress) && !m_model.tierGoods.IsEmpty();
    if (hasGoodsAtStake && !m_hasFailed)
        m_model.OnMessagePromptOpen.Raise(false);
    else
        ExitFeature(); // The server keeps the climb.
}

void MiniGamesController::OnErrorReceived(const std::string& command, const std::string& error,
                                          const Failure& why)
{
    m_hasFailed = true;
    FeatureController::OnErrorReceived(command, error, why);
}

// --- for testers

Task<> MiniGamesController::Cheat(MiniGameCheat cheat, PlanType planType, int amount)
{
    // Built even when the socket is used, because the log takes the command's name from it.
    const auto query = MiniGameCommands::Cheat(cheat, planType, amount);
    const auto answer = m_socket ? Receive(m_socket->Cheat(cheat, planType, amount)) : Send(query);
    if (!co_await answer) {
        TollgroveLogger::ErrorFormat("The cheat {0} has failed", query.request.command);
        // Over the socket, or for gems, a failure ends here. The other cheats sent to the service
        // still go on to the step below.
        if (m_socket || cheat == MiniGameCheat::AwardAddGems)
            co_return;
    }
    if (cheat == MiniGameCheat::PurgeUserPlan)
        Host().general->Relogin();
    else
        ExitFeature(); // The next opening shows what has changed.
}

void MiniGamesController::SendAwardGems(int gemsAmount)
{
    Cheat(MiniGameCheat::AwardAddGems, m_model.plan, gemsAmount);
}

void MiniGamesController::SendAwardTickets(int ticketsNumber)
{
    // Tickets go to the ticket plan whichever plan is active, while the other cheats act on the
    // current one.
    Cheat(MiniGameCheat::AwardAddTicket, PlanType::Ticket, ticketsNumber);
}

void MiniGamesController::SendSkipStages(int stageId)
{
    Cheat(MiniGameCheat::SkipStage, m_model.plan, stageId);
}

void MiniGamesController::SendSkipTiers(int tierId)
{
    Cheat(MiniGameCheat::SkipTier, m_model.plan, tierId);
}

void MiniGamesController::SendPurgeUserPlan()
{
    // The purge has no amount, so 0 merely fills the place.
    Cheat(MiniGameCheat::PurgeUserPlan, m_model.plan, 0);
}

}

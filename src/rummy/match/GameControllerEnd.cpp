// The end of a round and of the match, and what the player may do afterwards.
#include "common/platform/analytics/TrackingManager.h"
#include "rummy/match/MatchServices.h"
#include "rummy/match/MultiPlayerUtils.h"
#include "rummy/match/TableViews.h"
#include "rummy/match/chat/ChatController.h"
#include "rummy/startup/LobbyController.h"
#include "rummy/startup/LobbyViews.h"
#include "rummy/startup/LooseEnds.h"
#include "rummy/store/RummyVoucherController.h"
#include "rummy/table/PickFromDiscardButtonView.h"
#include "rummy/table/gin/MeldManager.h"
#include "rummy/table/hud/OverlayEndRound.h"

#include "cardGames/endGame/EndGameExtraData.h"
#include "cardGames/endGame/ModularEndGameOverlay.h"
#include "cardGames/match/MatchLife.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/store/PurchaseController.h"
#include "common/base/InvokingUtils.h"
#include "common/services/LoggerController.h"

namespace rummy {

namespace {

using Outcome = MatchResult::Outcome;

// In seconds. The log text in WatchForMissingEnd repeats the number and has to follow any change.
constexpr double missingEndLimit = 20;

// Stops a running shuffle and drops a card still held by the player. The match can end when the
// animation view is already gone, hence the test.
void StopPlay()
{
    if (const auto animation = TableViews::Animation()) {
        animation->StopShuffleViewAnimations();
        animation->StopActiveDragging(false);
    }
}

}

// --- the end of a round

void GameController::RecordRound(const RoundResult& round)
{
    m_processedRoundScores = round.scores;
    Log("round results:");
    Log("players results:");
    for (int seat = 0; seat < int(round.scores.size()); ++seat)
        Log("position: " + MultiPlayerUtils::IntToTablePosLetter(seat) + " " + round.scores[seat].ToString());
    // These two are read from the table and not from round.scores, so they are as recent as the
    // table is when this runs.
    ClientPoints = currentTable->GetScore(CLIENT);
    OpponentPoints = currentTable->GetScore(OPPONENT);
}

void GameController::EndRound(const RoundResult& round)
{
    // Folding the melds away starts the next deal. Without a knock there are none.
    if (!Models().is_Knock_Active)
        RoundEndedByHittingTheWallOrOnDisconnection = true;
    const auto screen = TableViews::Screen();
    PresentRoundEnd(round, false, WhileAlive(screen.Get(), [screen] {
                        screen->AnimationEventDone("On End Round Animation Complete");
                    }));
    // This event is queued behind the overlay that PresentRoundEnd has just queued. Each of the
    // two has to report itself done: the overlay through the callback passed above, once its
    // animation is complete, and this one as soon as the panel has been shown.
    screen->AddAnimationEvent([screen] {
        TableViews::Timers()->ShowCountdownPanel();
        screen->AnimationEventDone("ShowCountdownPanel");
    });
}

// Appends the scoring overlay to the event list, behind the melds and lay-offs.
void GameController::PresentRoundEnd(const RoundResult& round, bool isLast, Action done)
{
    Log("EndRound", Module::Game);
    RecordRound(round);
    // The scores are in the server's seat order, so the local seats are translated first. If
    // CLIENT sits at server position 1, own is scores[1] and other is scores[0].
    const PlayerRoundResults& own = round.scores.at(currentTable->LocalToServerPos(CLIENT));
    const PlayerRoundResults& other = round.scores.at(currentTable->LocalToServerPos(OPPONENT));
    // The comparison is strict: 25 points against the opponent's 0 is a win for the client, while
    // 0 against 0 is not.
    const OverlayEndRound::Round overlay{.client_win = other.RoundPoints < own.RoundPoints,
                                         .clientDeadwood = own.Deadwood,
                                         .opDeadwood = other.Deadwood,
                                         .isGin = round.isGin,
                                         .isUndercut = round.isUndercut,
                                         .OnEndRoundAnimationCompleted = std::move(done)};
    // Runs after the event queue and a delay, when the caller's round may no longer exist, so
    // everything it needs is captured by value.
    const auto show = [overlay, isLast, extraData = round.extraData] {
        Log("EndRound - animation event after delay", Module::Game);
        TableViews::Header()->UpdateButtonStarsMultiplier();
        // After the last round CloseMatch has already told MatchLife that the match is over, so no
        // RoundEnded follows it; only the chat is closed.
        if (isLast)
            ChatController::Instance()->DisableChat();
        else
            MatchLife::RoundEnded(extraData);
        OverlayEndRound::Present(overlay);
    };
    TableViews::Screen()->AddAnimationEvent([show] {
        Log("EndRound - animation event", Module::Game);
        InvokingUtils::InvokeInSeconds(MeldManager::DELAY_BETWEEN_ALL_MELDS_AND_DEADWOOD_POINTS_APPEAR, show,
                                       true, TableViews::Screen().Get());
    });
}

// The Rummy 51 table presents the result itself.
void GameController::Rummy51EndRound(const RoundResult& round)
{
    // No event is queued and no overlay is shown; the scores are recorded and, after the usual
    // delay, the features learn that the round is over.
    RecordRound(round);
    InvokeActionWithDelay(false, MeldManager::DELAY_BETWEEN_ALL_MELDS_AND_DEADWOOD_POINTS_APPEAR,
                          [extraData = round.extraData] { MatchLife::RoundEnded(extraData); });
}

// Records no scores and queues no overlay. The popup is all the player sees of this ending, and
// the features are told at once instead of after the melds.
void GameController::HandleHitTheWall(const ExtraDataPointer& extraData)
{
    currentTable->SetState(RummyGameState::EndRound);
    RoundEndedByHittingTheWallOrOnDisconnection = true;
    Popups().ShowAutoMessagePopup("You hit the wall!\nA new round will start shortly", 5,
                                  AddMode::ShowAndRemove);
    MatchLife::RoundEnded(extraData);
}

void GameController::ClearRummy51Meld()
{
    // The hand is locked at once, but the cards stay visible for three seconds. The state is
    // tested again when the time is up, because clearing after a new round has begun would wipe
    // out its cards.
    TableViews::Hand()->LockHand();
    InvokeActionWithDelay(false, 3, [this, table = TableViews::Rummy51()] {
        if (!table || currentTable->State() != RummyGameState::EndRound)
            return;
        table->ResetTableBetweenRounds();
        TableViews::Animation()->pileView->ClearDiscardPile();
        TableViews::Hand()->ClearHand(true);
    });
}

// --- the end of the match

void GameController::HandleEndGameExtraData(const EndGameExtraData& data)
{
    Log("HandleEndGameExtraData", Module::Game);
    if (const auto logger = LoggerController::Instance())
        logger->StopGameLogging();
    // Data without a balance says nothing about the player, who keeps coins and experience as they are.
    if (data.m_newCoinsBalance >= 0) {
        // CoinsByMatch is replaced whether or not it matches, so the next message is compared with
        // this one's balance.
        User& user = *Models().m_user;
        // The message has waited for animations, so it may be older than a purchase or a gift at the table.
        if (user.GetCoins() != std::exchange(CoinsByMatch, data.m_newCoinsBalance))
            LooseEnds::Instance()->FetchBalance();
        // Set even if a fetch was just requested. With CoinsByMatch at 500, the user at 700 and
        // 450 in the message, 700 differs from 500 and the balance is fetched, CoinsByMatch
        // becomes 450, and 450 is also set here.
        Balances::Set({.coins = data.m_newCoinsBalance});
        // Level data comes only with a change of level and brings a new threshold; without it just
        // the experience within the current level moves.
        if (data.m_levelData)
            user.SetLevel(data.m_levelData->level, data.m_levelData->xpThreshold, data.m_newXpBalance, true);
        else
            user.SetXPInLevel(data.m_newXpBalance, true);
    }
    // Stands outside the balance test, so a level is tracked even when the message carries no
    // balance.
    if (data.m_levelData) {
        const auto tracking = TrackingManager::Instance();
        tracking->AppsFlyerTrackEvent("levelup");
        tracking->AppsFlyerTrackIncrementalEvent("Reached_level_", data.m_levelData->level,
                                                 {3, 5, 8, 10, 12, 15, 16, 18, 20, 25, 30, 35, 40, 50},
                                                 false);
    }
    Models().SetCashier(data.m_cashier);
    PurchaseController::Instance()->UpdatePurchaser(data.m_cashier); // new offers come without a cashier too
    currentTable->IsCapReachedOrOverriden = data.m_isPenaltyGreaterThanBalance;
    currentTable->QuitMultiplier = data.QuitMultiplier;
}

// What every way of ending a match has in common.
void GameController::CloseMatch(MatchResult result, ScorePair scores, Action featuresAnswered)
{
    // The data is dereferenced below without further tests, so an ending without any gets a
    // default object.
    if (!result.data)
        result.data = std::make_shared<EndGameExtraData>();
    // From here on the match counts as over: the watches for silence and for a missing quit settle
    // on m_result. Resetting the second flag allows PresentResult to run once for this result.
    m_result = result;
    m_isResultPresented = false;
    GameEnded = true;
    SearchingForPlayers = false;
    // Must come before any message about the ending is shown, or it would be removed with the
    // rest.
    Popups().RemoveAllPopups();
    HandleEndGameExtraData(*result.data);
    if (result.outcome != Outcome::OpponentQuit)
        currentTable->StarsTotalLoss = result.data->StarsTotalLoss;
    // The score is written before the state, so whoever reacts to EndGame finds the final numbers.
    currentTable->Score = scores;
    currentTable->SetState(RummyGameState::EndGame);
    if (const auto chat = ChatController::Instance())
        chat->DisableChat();

    // With TotalNumOfGames at 0 there is nothing left to ask the server, and the connection is
    // closed. Otherwise it stays open for the rematch.
    AllowRematch = Models().TotalNumOfGames > 0;
    if (!AllowRematch)
        GameServer().Disconnect();
    EmergencyEndGameCheck();
    // An opponent who quit makes the player a winner too, though the outcome stays distinct for
    // the presentation.
    const bool isWinner = result.outcome == Outcome::Win || result.outcome == Outcome::OpponentQuit;
    MatchLife::EndMatch({currentTable->RummyMatch, isWinner, result.data}, std::move(featuresAnswered));
}

void GameController::PresentResult()
{
    // The exchange comes last on purpose: a call without a result or away from the table returns
    // before it and does not use up the single presentation. A second call that gets this far
    // finds true and returns.
    if (!m_result || !IsAtTable() || std::exchange(m_isResultPresented, true))
        return;
    SetEndReconnection();
    // The handler gets a copy, which stays valid if m_result is reset in the meantime, as
    // FindRunningMatch does.
    OnMatchResult(MatchResult(*m_result));
}

void GameController::EndGame(const RoundResult& round, const ExtraDataPointer& data, bool isWinner,
                             ScorePair scores)
{
    Log("EndGame", Module::Game);
    if (round.extraData)
        HandleEndGameExtraData(*round.extraData);
    // The round's own data was applied just before, so where both carry a value, the match's data
    // has the last word.
    CloseMatch({isWinner ? Outcome::Win : Outcome::Lose, data}, scores);

    // When the player is being brought back to a finished match, or no knock has left melds to
    // show, the overlay is skipped and the result appears at once.
    if (SkippingToEnd || IsFullReconnect || !Models().is_Knock_Active) {
        RecordRound(round);
        OnScoresUpdated();
        return PresentResult();
    }
    // The result waits for the overlay's animation and two more seconds. If the overlay never
    // reports back, the check started by CloseMatch still ends the wait.
    PresentRoundEnd(round, true, WhileAlive(this, [this] {
                        InvokeActionWithDelay(true, 2, [this] { PresentResult(); });
                    }));
}

void GameController::Rummy51EndGame(const RoundResult& round, const ExtraDataPointer& data, bool isWinner,
                                    ScorePair scores)
{
    RecordRound(round);
    // Unlike the other games, the result itself carries isGin and the loser's hand, since no
    // overlay has shown them.
    CloseMatch({isWinner ? Outcome::Win : Outcome::Lose, data, round.isGin, round.loserHand}, scores);
    PresentResult();
}

void GameController::EndWithMessage(MatchResult result, ScorePair scores, const std::string& message,
                                    double seconds)
{
    // CloseMatch goes first because it removes all popups, and the message below must survive. The
    // result is presented by that popup's callback.
    CloseMatch(std::move(result), scores);
    StopPlay();
    Popups().ShowWaitingIndication(false, 0);
    Popups().ShowAutoMessagePopup(message, seconds, AddMode::ShowAndRemove,
                                  {this, &GameController::PresentResult});
}

void GameController::RoundEndAutoWin(const ExtraDataPointer& data, ScorePair scores)
{
    EndWithMessage({Outcome::OpponentQuit, data}, scores, "Your opponent has left the game", 2);
}

void GameController::GameEndByGlobalTimer(const ExtraDataPointer& data, bool isWinner, ScorePair scores)
{
    // The winner's outcome is OpponentQuit and the loser's is Quit, so neither is handled as a
    // match played to its end.
    if (isWinner)
        return EndWithMessage({Outcome::OpponentQuit, data}, scores,
                              "You won!\nYour opponent's inactive, so this win is yours!", 2.5);
    EndWithMessage({Outcome::Quit, data}, scores,
                   Format("Where'd you go?\nSince you haven't played in over {0} seconds, you were "
                          "automatically pulled out of the table",
                          currentTable->GlobalTimerInitialValue),
                   5);
}

void GameController::LeaveTable(const ExtraDataPointer& data, ScorePair scores)
{
    Log("LeaveTable", Module::Game);
    // Shared by the callback and the waiting routine, so it outlives whichever of them finishes
    // first.
    const auto isAnswered = std::make_shared<bool>(false);
    CloseMatch({Outcome::Quit, data}, scores, [isAnswered] { *isAnswered = true; });
    m_quitPresentation = PresentWhenAnswered(isAnswered);
}

// Nothing else delays the results of a quit, so the features' answers would come too late for them.
Routine GameController::PresentWhenAnswered(std::shared_ptr<const bool> isAnswered)
{
    const auto test = [isAnswered] { return *isAnswered; };
    // Returns on the answer or at the limit, and the result is presented in both cases.
    co_await Until(test, MatchLife::AnswerLimit);
    PresentResult();
}

// --- after the match

bool GameController::IsEndOfMatchShown() const
{
    return m_result && m_isResultPresented &&
           OverlaysManager::Instance()->GetActiveOverlay<ModularEndGameOverlay>();
}

void GameController::SendRequestRematch()
{
    // Whether a voucher pays is decided at the time of the request, from the match of the current
    // table.
    const bool useVoucher = RummyVoucherController::Instance()->HasValidVoucher(*currentTable->RummyMatch);
    // While this is set, HandleReconnect asks for the last game even though the old match already
    // has a result.
    m_isRematchOpen = true;
    GameServer().Send(CommandsBuilder::BuildRematchCommand(currentTable->m_game_id, true, useVoucher));
}

void GameController::RemtachDeclined()
{
    if (!GameServer().m_connected)
        return;
    if (currentTable)
        GameServer().Send(CommandsBuilder::BuildRematchCommand(currentTable->m_game_id, false, false));
    // The connection is closed half a second after the refusal was sent, to let it go out first. A
    // pending close is replaced, and ContinueReconnectFlow stops it so that it cannot cut a new
    // connection.
    m_declinedRematch.Stop();
    m_declinedRematch = InvokingUtils::InvokeInSeconds(
        0.5, [] { GameServer().Disconnect(); }, false, this);
}

void GameController::ReloadTableForNewGame()
{
    RemtachDeclined();
    m_loadingNewGame = true;
    Scenes().isComingFromTheNewGameScenario = true;
    // The match is copied now, because the active one may have changed by the time the lobby is
    // loaded.
    const auto joinAgain = [this, match = Models().ActiveRummyMatch] {
        const auto lobby = LobbyController::Instance();
        LobbyViews::LoadHolidayLayers();
        lobby->ConnectToTable(match);
        m_loadingNewGame = false;
        lobby->OnBackToLobbyPostGame();
    };
    Scenes().LoadLobbyScene(WhileAlive(this, joinAgain), false);
}

void GameController::EmergencyEndGameCheck()
{
    // Both CloseMatch and HandleEndGameReconnect start this check. Stopping the old one makes the
    // limit count from the latest start.
    m_endGameCheck.Stop();
    m_endGameCheck = WatchForMissingEnd();
}

Routine GameController::WatchForMissingEnd()
{
    // Settled means that the result is on screen, the player has left the table or a scene is
    // loading.
    const auto isSettled = [this] { return IsEndOfMatchShown() || !IsAtTable() || Scenes().isLoading; };
    co_await Until(isSettled, missingEndLimit);
    if (isSettled() || currentTable->State() != RummyGameState::EndGame)
        co_return;
    // Reached only if the table still stands in EndGame with nothing shown, so a rematch that has
    // begun is left alone. The player is taken to the lobby instead of being stuck.
    LoggerController::Instance()->SendLogDataToServer("NoEndGame", "No end game after 20 seconds");
    RemtachDeclined();
    Scenes().LoadLobbyScene({}, false);
}

}

/*
 * Takes a match from the end of a round to its results, and from there to a rematch or the lobby.
 * The ways in which the server ends a match meet in CloseMatch, which stores the result, applies
 * coins and level and sets the progress to LastHand. PresentResult then shows the stored result
 * and moves the progress on to Results. Leaving goes through RematchDeclined and LeaveResults,
 * which reset the progress and disconnect. A timed check leads to the lobby if no results appear.
 */
#include "rummy/match/MatchEnding.h"

#include "common/platform/analytics/TrackingManager.h"
#include "foundation/Wording.h"
#include "rummy/match/AccountRefresh.h"
#include "rummy/match/MatchLobby.h"
#include "rummy/match/MatchServices.h"
#include "rummy/match/MultiPlayerUtils.h"
#include "rummy/match/RummyCommandsBuilder.h"
#include "rummy/match/chat/ChatController.h"
#include "rummy/store/RummyVoucherController.h"
#include "rummy/table/TableViews.h"

#include "cardGames/endGame/EndGameExtraData.h"
#include "cardGames/endGame/ModularEndGameOverlay.h"
#include "cardGames/match/MatchLife.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/rewards/GoodsReceivedPopup.h"
#include "cardGames/store/PurchaseController.h"
#include "common/services/LoggerController.h"
#include "common/services/StateController.h"
#include "engine/render/Window.h"
#include "engine/scene/World.h"
#include "foundation/GoodsWatch.h"
#include "foundation/Waiting.h"

namespace rummy {

namespace {

using Outcome = MatchResult::Outcome;

constexpr double resultDelay = 0.25;
// In seconds. The report in WatchForMissingEnd repeats the number in its text, so the two must
// change together.
constexpr double missingEndLimit = 20;

}

REGISTER_COMPONENT(MatchEnding)

void MatchEnding::OnCreated()
{
    if (const auto server = RummyGameServerManager::Instance())
        server->OnRematchAnswer.Add(this, [this](int seat, bool accepts) {
            // The player's own acceptance opens the rematch, while the opponent's only keeps it
            // open. A refusal from either seat closes it, which ends the wait in LeaveResults.
            m_isRematchOpen = accepts && (m_isRematchOpen || seat == GameController::client);
        });
    // The server takes results that are closed soon for unseen, and would offer them at the next start.
    engine::World::Current().OnQuit.Add(this, [this] {
        if (Game().progress == MatchProgress::Results)
            RematchDeclined();
    });
}

// --- the end of a round

void MatchEnding::RecordRound(const RoundResult& round)
{
    processedRoundScores = round.scores;
    for (int seat = 0; seat < int(round.scores.size()); ++seat) {
        std::string result = round.scores[seat].ToString();
        std::ranges::replace(result, '\n', ' '); // An entry of the log is one line.
        Log("The result of seat " + MultiPlayerUtils::IntToTablePosLetter(seat) + ": " + result);
    }
}

void MatchEnding::EndRound(const RoundResult& round)
{
    // Folding the melds away starts the next deal. Without a knock there are none.
    if (!Models().isKnockActive)
        roundEndedByHittingTheWallOrOnDisconnection = true;
    PresentRoundEnd(round, {});
}

// An empty done marks a round that is not the last: once the result has been shown, RoundEnded is
// raised. With an action given, the match is over, so the event is left out and the check for
// missing results starts instead.
void MatchEnding::PresentRoundEnd(const RoundResult& round, Action done)
{
    Log("The round ends", Module::Game);
    RecordRound(round);
    const RummyTable& table = LiveTable();
    // Scores are ordered by the server's seats, so the local seats must be converted before they
    // serve as an index.
    const PlayerRoundResults& own = round.scores.at(table.LocalToServerPos(GameController::client));
    const PlayerRoundResults& other = round.scores.at(table.LocalToServerPos(GameController::opponent));
    // Whether this is the last round is settled here, before done is moved away in the call below.
    // The extra data is copied into the lambda because the round is only a reference and may be
    // gone when the table has finished.
    const auto shown = [isLast = bool(done), extraData = round.extraData] {
        if (!isLast)
            return MatchLife::RoundEnded.Raise(extraData);
        // This takes the place of the check that CloseMatch began, so the 20 seconds count from
        // the end of the animation.
        Ending().m_endGameCheck = Ending().WatchForMissingEnd(); // The melds have taken their time.
    };
    // The higher round points win: 25 against 0 shows a win with 25 points. Equal points do not
    // count as won.
    MatchTable::Instance()->ShowRoundResult({.isWon = other.roundPoints < own.roundPoints,
                                             .points = std::max(own.roundPoints, other.roundPoints),
                                             .deadwood = own.deadwood,
                                             .opponentDeadwood = other.deadwood,
                                             .isGin = round.isGin,
                                             .isUndercut = round.isUndercut},
                                            shown, std::move(done));
}

// The Rummy 51 table presents the result itself.
Routine MatchEnding::Rummy51EndRound(RoundResult round)
{
    // The round is a parameter by value because its extra data is still needed after the wait.
    RecordRound(round);
    co_await RealSeconds(resultDelay);
    MatchLife::RoundEnded.Raise(round.extraData);
}

void MatchEnding::HandleHitTheWall(const ExtraDataPointer& extraData)
{
    LiveTable().SetState(RummyGameState::EndRound);
    // ReportOddBalance reads this flag and does not report an empty balance while it is set.
    roundEndedByHittingTheWallOrOnDisconnection = true;
    const bool isExtra = Models().ActiveRummyMatch()->KindOfRound(LiveTable().currRound) !=
                         RummySitAndGoMatch::RoundKind::Ordinary;
    Popups().ShowAutoMessagePopup(Format("The stock is used up, so nobody scores.\n{0} begins in a moment.",
                                         isExtra ? "An extra round" : "The next round"),
                                  5, AddMode::ShowAndRemove);
    // The next steps do not wait for the message, which stays up for its five seconds meanwhile.
    MatchLife::RoundEnded.Raise(extraData);
}

Routine MatchEnding::ClearRummy51Meld()
{
    const auto table = TableViews::Rummy51();
    TableViews::Hand()->LockHand();
    co_await RealSeconds(3);
    // The table may have gone or the play moved on during the three seconds, for example to
    // EndGame through CloseMatch. Clearing it then would remove cards that belong to the later
    // state.
    if (!table || LiveTable().State() != RummyGameState::EndRound)
        co_return;
    table->ResetTableBetweenRounds();
    table->pileView->ClearDiscardPile();
    table->handView->ClearHand(true);
}

// --- the end of the match

void MatchEnding::HandleEndGameExtraData(const EndGameExtraData& data)
{
    if (const auto logger = LoggerController::Instance())
        logger->StopGameLogging();
    User& user = *Models().user;
    // Experience falls only with a new level.
    const bool isLevelMissing =
        data.newCoinsBalance >= 0 && !data.levelData && data.newXpBalance < user.GetXPInLevel();
    // For example, a user with 900 points in the level who is told 50 without level data must have
    // missed a new level, and signing in again fetches it.
    if (data.isUnreadable || isLevelMissing)
        AccountRefresh::Instance()->SignInWhenIdle();
    // Data without a balance says nothing about the player, who keeps coins and experience as they are.
    if (data.newCoinsBalance >= 0) {
        // The message has waited for animations, so it may be older than a purchase or a gift at the table.
        const bool mayBeOlder = user.GetCoins() != m_coinsByMatch;
        // The comparison above has to come before this call, which overwrites m_coinsByMatch.
        TakeBalance(data.newCoinsBalance);
        // If the last match message left 1000 coins and a purchase made them 1500, the balance
        // just taken may lack the purchase, so the current one is fetched.
        if (mayBeOlder)
            AccountRefresh::Instance()->FetchBalance();
        if (data.levelData)
            user.SetLevel(data.levelData->level, data.levelData->xpThreshold, data.newXpBalance, true);
        else
            user.SetXPInLevel(data.newXpBalance, true);
    }
    // After a restart at the results, the server tells the new level again.
    constexpr const char* levelCounter = "Reached_level_";
    if (data.levelData &&
        StateController::Instance()->ExtractUserIntValue(levelCounter) != data.levelData->level) {
        const auto tracking = TrackingManager::Instance();
        tracking->AppsFlyerTrackEvent("levelup");
        tracking->AppsFlyerTrackIncrementalEvent(levelCounter, data.levelData->level,
                                                 {3, 5, 8, 10, 12, 15, 16, 18, 20, 25, 30, 35, 40, 50},
                                                 false);
    }
    Models().SetCashier(data.cashier);
    PurchaseController::Instance()->UpdatePurchaser(data.cashier); // new offers come without a cashier too
    LiveTable().isCapReachedOrOverridden = data.isPenaltyGreaterThanBalance;
    LiveTable().quitMultiplier = data.quitMultiplier;
}

void MatchEnding::TakeBalance(int64_t coins)
{
    Balances::Set({.coins = coins});
    // Read back from the user instead of taken from the argument, so that the next comparison is
    // made with what the user really holds.
    m_coinsByMatch = Models().user->GetCoins();
    foundation::GoodsWatch::ReportMove();
}

// What every way of ending a match has in common.
void MatchEnding::CloseMatch(MatchResult result, ScorePair scores, Action featuresAnswered)
{
    // The connection may have been lost together with what features have awarded for the match. The server
    // need not tell the balance.
    const bool isIncomplete = Game().progress == MatchProgress::Fetching || result.data->newCoinsBalance < 0;
    // The progress had to be read before it becomes LastHand below, or a match that ended while
    // still being fetched would no longer be recognised.
    if (isIncomplete && !result.data->isTold)
        AccountRefresh::Instance()->SignInWhenIdle();
    m_result = result;
    m_endedMatch = Models().lastGameID;
    // PresentResult works only in this state. It must be set before EndMatch, which receives an
    // action that may call PresentResult.
    Game().progress = MatchProgress::LastHand;
    Popups().RemovePopups<GoodsReceivedPopup>();
    HandleEndGameExtraData(*result.data);
    // When the opponent quits, the table keeps the star loss it already had.
    if (result.outcome != Outcome::OpponentQuit)
        LiveTable().starsTotalLoss = result.data->starsTotalLoss;
    LiveTable().score = scores;
    LiveTable().SetState(RummyGameState::EndGame);
    // If no rematch is possible, the connection is closed at once; otherwise it must stay open for
    // the answers of both players.
    allowRematch = Models().totalNumOfGames > 0;
    if (!allowRematch)
        GameServer().Disconnect();
    // The check looks for the state EndGame when its time is up, so it belongs after the change of
    // state above.
    m_endGameCheck = WatchForMissingEnd();
    // A match that the opponent has quit counts as won for the features.
    const bool isWinner = result.outcome == Outcome::Win || result.outcome == Outcome::OpponentQuit;
    MatchLife::EndMatch({Models().ActiveRummyMatch(), isWinner, result.data}, std::move(featuresAnswered));
}

// More than one caller may ask for the same results. The first call moves the progress from
// LastHand to Results, so later ones return without showing them twice. A call that comes after
// the player has left does nothing either.
void MatchEnding::PresentResult()
{
    if (Game().progress != MatchProgress::LastHand)
        return;
    Game().progress = MatchProgress::Results;
    m_shownMatch = m_endedMatch;
    if (const auto chat = ChatController::Instance())
        chat->DisableChat();
    Reconnecting().SetEndReconnection();
    // The results may stay up for long without a touch. CloseResults forbids the sleep again.
    engine::render::Window::AllowScreenSleep(true);
    OnMatchResult.Raise(MatchResult(*m_result));
}

Routine MatchEnding::PresentResultAfter(engine::Wait wait)
{
    co_await wait;
    PresentResult();
}

void MatchEnding::EndGame(const RoundResult& round, const ExtraDataPointer& data, bool isWinner,
                          ScorePair scores)
{
    Log("The match ends", Module::Game);
    // The round's data is applied before that of the match, so the balance of the match is the one
    // that remains.
    if (round.extraData)
        HandleEndGameExtraData(*round.extraData);
    // This must be read before CloseMatch, which replaces Fetching with LastHand. A knock is not
    // played out for a match that was still being fetched.
    const bool isKnockShown = Models().isKnockActive && Game().progress != MatchProgress::Fetching;
    CloseMatch({isWinner ? Outcome::Win : Outcome::Lose, data}, scores);

    // Without a knock to show, the round is recorded here and the results follow at once.
    // Otherwise PresentRoundEnd does the recording, and the results come two frames after its
    // animation.
    if (!isKnockShown) {
        RecordRound(round);
        OnScoresUpdated.Raise();
        return PresentResult();
    }
    PresentRoundEnd(round, WhileAlive(this, [this] { PresentResultAfter(Frames(2)); }));
}

void MatchEnding::Rummy51EndGame(const RoundResult& round, const ExtraDataPointer& data, bool isWinner,
                                 ScorePair scores)
{
    RecordRound(round);
    CloseMatch({isWinner ? Outcome::Win : Outcome::Lose, data, round.isGin, round.loserHand}, scores);
    PresentResult();
}

// For matches that end without a last round to show. The winner's outcome is OpponentQuit and the
// loser's is Quit, even if the cause was the timer. The results wait until the message has closed.
void MatchEnding::EndEarly(bool isWinner, const ExtraDataPointer& data, ScorePair scores,
                           const std::string& text, double seconds)
{
    CloseMatch({isWinner ? Outcome::OpponentQuit : Outcome::Quit, data}, scores);
    // The match can end while no table is loaded, and then there is nothing to stop.
    if (const auto table = MatchTable::Instance()) {
        TableViews::Screen()->AbandonAnimationSequence(); // A round's result would cover that of the match.
        table->StopPlay();
    }
    Reconnecting().EndWaiting();
    Popups().ShowAutoMessagePopup(text, seconds, AddMode::ShowAndRemove, {this, &MatchEnding::PresentResult});
}

void MatchEnding::RoundEndAutoWin(const ExtraDataPointer& data, ScorePair scores)
{
    EndEarly(true, data, scores, "Your opponent left the table,\nso the match is yours.", 2);
}

void MatchEnding::GameEndByGlobalTimer(const ExtraDataPointer& data, bool isWinner, ScorePair scores)
{
    if (isWinner)
        return EndEarly(true, data, scores, "Your opponent stopped playing,\nso the match is yours.", 2.5);
    const std::string limit = wording::Duration(int64_t(LiveTable().globalTimerInitialValue));
    EndEarly(false, data, scores,
             Format("Your extra time is used up: {0}.\nThe match goes to your opponent.", limit), 5);
}

void MatchEnding::LeaveTable(const ExtraDataPointer& data, ScorePair scores)
{
    Log("The player leaves the table", Module::Game);
    // Nothing else delays the results of a quit, so the features' answers would come too late for them.
    CloseMatch({Outcome::Quit, data}, scores, WhileAlive(this, [this] { PresentResult(); }));
    // This is the fallback if the features do not answer in time. If both happen, the guard in
    // PresentResult ignores the second.
    PresentResultAfter(RealSeconds(MatchLife::answerLimit));
}

bool MatchEnding::UsedVoucher() const
{
    return matchOfVoucher == Models().lastGameID;
}

// --- quitting

void MatchEnding::SendQuitGameCommand()
{
    // A connection that is still resuming counts as none. The player then goes straight to the
    // lobby without results, and the progress is reset here because CloseMatch does not run on
    // this path.
    if (!GameServer().connected || GameServer().IsResuming()) {
        LogWarning("The match is left without a connection, so the server is not told");
        Game().progress = MatchProgress::None;
        GameServer().Disconnect();
        return Scenes().LoadLobbyScene({}, false);
    }
    GameServer().Send(RummyCommandsBuilder::BuildQuitCommand(Models().lastGameID));
}

// --- after the match

bool MatchEnding::IsEndOfMatchShown() const
{
    // The comparison relies on the order of the values in MatchProgress.
    return Game().progress >= MatchProgress::Results &&
           OverlaysManager::Instance()->GetActiveOverlay<ModularEndGameOverlay>();
}

// An overlay that is still building up does not count: the winner must have been shown, and the
// player must not have left the results yet.
bool MatchEnding::HasPlayerReadResults() const
{
    const auto results = OverlaysManager::Instance()->GetActiveOverlay<ModularEndGameOverlay>();
    return Game().progress == MatchProgress::Results && results && results->HasShownWinner();
}

void MatchEnding::SendRequestRematch()
{
    // A reference, so the choice is stored in the active match as well as sent, and the two agree.
    bool& usesVoucher = Models().activeMatch->usesVoucher;
    usesVoucher = RummyVoucherController::Instance()->HasValidVoucher(*Models().ActiveRummyMatch());
    // The opponent's acceptance counts only if the rematch is already open, so this comes before
    // the request.
    m_isRematchOpen = true;
    GameServer().Send(CommandsBuilder::BuildRematchCommand(Models().lastGameID, true, usesVoucher));
}

// The refusal is sent at once, but leave runs only when LeaveResults has finished waiting. It may
// be empty, and then the results are only closed off and the connection ended.
void MatchEnding::RematchDeclined(Action leave)
{
    if (GameServer().connected && Models().table)
        GameServer().Send(CommandsBuilder::BuildRematchCommand(Models().lastGameID, false, false));
    // Keeps hold of the routine, which goes on after this method has returned.
    m_declinedRematch = LeaveResults(std::move(leave));
}

Routine MatchEnding::LeaveResults(Action leave)
{
    constexpr double longestWait = 3;
    // A rematch that was open needs time for the refusal to take effect. The wait ends when an
    // answer closes it, when the connection is lost or after three seconds. If it was never open,
    // leave runs without delay.
    if (m_isRematchOpen && GameServer().connected) {
        const auto waiting = Waiting::Begin(longestWait);
        co_await Until([this] { return !m_isRematchOpen || !GameServer().connected; }, longestWait);
        // If the result has been cleared during the wait, these results are no longer current, so
        // neither leave nor the disconnect may follow.
        if (!m_result)
            co_return;
    }
    // From here on, only a login leads to a rematch.
    Game().progress = MatchProgress::None;
    if (leave)
        leave();
    co_await Seconds(0.5);
    GameServer().Disconnect();
}

// All that lies over the results ends with them, but what must be read waits for the lobby.
void MatchEnding::CloseResults()
{
    // Takes back what PresentResult allowed, so the screen stays on during the next match.
    engine::render::Window::AllowScreenSleep(false);
    MatchTable::Instance()->RematchRefresh();
    OverlaysManager::Instance()->HideAllOverlays();
    Popups().EndAllPopups();
}

void MatchEnding::GoOnAt(const std::shared_ptr<RummySitAndGoMatch>& match)
{
    // The lambda shares ownership of the match, which must last through the wait and the loading
    // of the lobby.
    const auto joinAgain = [this, match] {
        MatchLobby::Instance()->JoinAgain(match);
        m_loadingNewGame = false;
    };
    // The order is refusal, lobby, then joining. The flag m_loadingNewGame is set only when the
    // lobby starts to load, and joinAgain clears it after the new match has been requested.
    RematchDeclined([this, match, joinAgain] {
        m_loadingNewGame = true;
        Scenes().isComingFromTheNewGameScenario =
            match == Models().ActiveRummyMatch(); // which keeps the cloth
        Scenes().LoadLobbyScene(WhileAlive(this, joinAgain), false);
    });
}

// Does nothing if the results are up, the player is no longer at the table, a scene is loading or
// the state has changed. Otherwise the player would be stuck at a finished table, so the case is
// reported and the lobby loaded.
Routine MatchEnding::WatchForMissingEnd()
{
    co_await Seconds(missingEndLimit);
    if (IsEndOfMatchShown() || !IsAtTable() || Scenes().isLoading ||
        LiveTable().State() != RummyGameState::EndGame)
        co_return;
    LoggerController::Instance()->SendLogDataToServer("NoEndGame", "No end game after 20 seconds");
    // No action is passed, because the lobby is loaded directly below and need not wait for
    // LeaveResults.
    RematchDeclined();
    Scenes().LoadLobbyScene({}, false);
}

}

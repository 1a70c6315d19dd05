// The player's moves on their way to the server.
#include "rummy/match/MatchServices.h"
#include "rummy/match/RummyCommandsBuilder.h"
#include "rummy/match/TableViews.h"
#include "rummy/startup/LooseEnds.h"
#include "rummy/table/PickFromDiscardButtonView.h"

#include "cardGames/match/MatchLife.h"

namespace rummy {

namespace {

using Builder = RummyCommandsBuilder;

constexpr char normalTurnOnly[] = "you can only cheat during your normal play turn";
constexpr int largestCheatGap = 200;
constexpr double missingAnswerLimit = 8; // after it the table is fetched
constexpr double missingQuitLimit = 10;

}

void GameController::SendMove(const MMessage& move)
{
    // A gesture may outlast the connection. The snapshot that follows takes it back.
    if (GameServer().IsResuming())
        return;
    // Read back from the finished message, so the queue holds what is really sent. TakeSentMove
    // later hands the moves out in the same order.
    m_sentMoves.push_back(Move(move.GetComp(1, 0).GetInt(0)));
    GameServer().Send(move);
    m_silenceCheck.Stop();
    // Each move restarts the limit. The wait ends when every sent move has been taken or the match
    // has a result; otherwise the table is fetched again.
    m_silenceCheck = WatchForSilence([this] { return m_sentMoves.empty() || m_result; }, missingAnswerLimit);
}

std::optional<Move> GameController::TakeSentMove()
{
    // After a draw and a discard have been sent, the first call gives Draw, the second Discard and
    // the third nothing. HandleReconnection also empties the queue, so callers must expect
    // nullopt.
    if (m_sentMoves.empty())
        return std::nullopt;
    const Move move = m_sentMoves.front();
    m_sentMoves.pop_front();
    return move;
}

void GameController::SendPassTurn()
{
    // Outside a phase that allows passing, the call does nothing.
    if (RummyRules->CanPass())
        SendMove(Builder::BuildSimplePlayCommand(Move::Pass));
}

void GameController::SendDrawCardFromDeck()
{
    // The table's state is about to be replaced, so a draw based on the old one is not sent.
    if (IsInReconnect)
        return;
    CanSort = false;
    SendMove(Builder::BuildSimplePlayCommand(Move::Draw));
}

void GameController::SendPickUpCardFromDiscardPile()
{
    if (IsInReconnect)
        return;
    CanSort = false;
    SendMove(Builder::BuildSimplePlayCommand(Move::Pickup));
}

void GameController::SendDiscardCard(Card card)
{
    // Closed before the message goes out, so a second tap cannot act on the same turn.
    CanClientAct = false;
    CanSort = false;
    SendMove(Builder::BuildSimplePlayCommand(Move::Discard, card, ReportMelds()));
}

void GameController::SendDrawDiscard()
{
    CanClientAct = false;
    SendMove(Builder::BuildSimplePlayCommand(Move::DrawDiscard, {}, ReportMelds()));
}

void GameController::SendPickUpDiscard()
{
    CanClientAct = false;
    SendMove(Builder::BuildSimplePlayCommand(Move::PickDiscard));
}

// The knock is built from the arrangement that the player sees when the cards have come to rest.
void GameController::SendKnock()
{
    MatchLife::Knocked(true);
    TableViews::Header()->CloseMenuIfOpen();
    // Only marks the cards. The melds that are sent are worked out again below, after the hand has
    // been arranged.
    ReportMelds();
    ArrangeHandForKnock([this] {
        GinHand hand = GetMeldsInHand(TableViews::Hand()->GetCardsInHand(true), true);
        // The discard travels as an argument of its own and must not be counted among the
        // leftovers as well.
        hand.Leftovers.Remove(hand.DiscardCard);
        SendMove(Builder::BuildKnockPlayCommand(hand.Melds, hand.Leftovers, hand.DiscardCard));
        // Locked last, once the hand has been read and the knock sent.
        TableViews::Hand()->LockHand();
    });
}

std::vector<CardsList> GameController::GetMelds()
{
    if (currentGameType == GameType::Contract) {
        // The list is brought up to date before it is read; in a contract game the hand view finds
        // the melds, in the others GetMeldsInHand does.
        TableViews::Hand()->DetectMelds();
        const std::vector<Meld> melds = TableViews::Hand()->GetMeldList();
        return {melds.begin(), melds.end()};
    }
    const GinHand hand = GetMeldsInHand(TableViews::Hand()->GetCardsInHand(true), true);
    return {hand.Melds.begin(), hand.Melds.end()};
}

// Returns the melds that go with a move; features that mark cards count those cards as used.
std::vector<CardsList> GameController::ReportMelds()
{
    const auto melds = GetMelds();
    TableViews::Hand()->UseMarkedCards(melds);
    return melds;
}

void GameController::SendQuitGameCommand()
{
    // On a closed or resuming connection the quit could not be answered, so the player leaves at
    // once.
    if (!GameServer().m_connected || GameServer().IsResuming()) {
        LogWarning("tried to quit game but socket was closed.");
        return QuitWithoutAnswer();
    }
    GameServer().Send(Builder::BuildQuitCommand(Models().m_table->m_game_id));
    // Set before the server has agreed. If neither a result nor a reconnect follows within the
    // limit, WatchForMissingQuit leaves without the answer.
    GameEnded = true;
    m_quitCheck = WatchForMissingQuit();
}

// The quit is delivered later.
void GameController::QuitWithoutAnswer()
{
    GameEnded = true;
    GameServer().Disconnect();
    // The table may already be gone, in which case the last known game is the one to quit.
    LooseEnds::Instance()->DeliverQuit(Models().m_table ? Models().m_table->m_game_id
                                                        : Models().m_lastGameID);
    Scenes().LoadLobbyScene({}, false);
}

Routine GameController::WatchForMissingQuit()
{
    // A reconnect may take the quit back.
    const auto isSettled = [this] { return m_result || !GameEnded || !IsAtTable() || Scenes().isLoading; };
    co_await Until(isSettled, missingQuitLimit);
    // Until also returns when the time is up, so the condition is tested again to tell the two
    // apart.
    if (!isSettled())
        QuitWithoutAnswer();
}

// --- for testers

bool GameController::AllowCheat(bool isAllowed, const std::string& refusal)
{
    // Does not alter the answer; it only adds a popup and a log entry to a refusal.
    if (!isAllowed) {
        Popups().ShowAutoMessagePopup(refusal, 1.75, AddMode::ShowAndRemove);
        LogWarning(refusal);
    }
    return isAllowed;
}

void GameController::SendDebugEndRoundCommand(EndRoundResult result)
{
    if (AllowCheat(CanIMarkCardForMeld(), normalTurnOnly))
        GameServer().Send(Builder::BuildCheatCommand(result));
}

void GameController::SendDebugEndRoundWithGapCommand(bool win, int scoreGap)
{
    // Turn first, then range: a gap of 201 out of turn is refused for the turn alone.
    if (AllowCheat(currentTable->IsPlayerTurn(), "you can only cheat during your turn") &&
        AllowCheat(scoreGap >= 1 && scoreGap <= largestCheatGap,
                   "point gap can be between 1 and 200 points only"))
        GameServer().Send(Builder::BuildEndRoundGapCheatCommand(win, scoreGap));
}

void GameController::SendDebugRummy51Command(bool win)
{
    if (!AllowCheat(currentTable->IsPlayerTurn(), normalTurnOnly))
        return;
    GameServer().Send(Builder::BuildRummy51CheatCommand(win));
    // The table is emptied right after sending, without waiting for the server's reply.
    if (win) {
        TableViews::Hand()->ClearHand(false);
        TableViews::Animation()->pileView->ClearDiscardPile();
    }
    TableViews::Rummy51()->EnableUndoBtn(false);
}

bool GameController::SendContractSetRoundCommand(Rummy51Deal deal)
{
    // The caller learns from false that nothing was sent.
    if (!AllowCheat(currentTable->IsPlayerTurn(), normalTurnOnly))
        return false;
    GameServer().Send(Builder::BuildContractMetCommand(int(deal)));
    return true;
}

}

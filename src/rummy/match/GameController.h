#pragma once

#include "rummy/match/MatchResult.h"
#include "rummy/match/MatchTypes.h"
#include "rummy/match/Rummy51Table.h"
#include "rummy/models/AddOperation.h"
#include "rummy/rules/GinRulesController.h"
#include "rummy/rules/HandState.h"
#include "rummy/rules/Rummy51RulesController.h"

#include "common/comm/CommandsBuilder.h"
#include "common/comm/QueueLock.h"

#include "engine/core/Instance.h"
#include "engine/scene/Component.h"

namespace rummy {

// A tutorial that steers the player through the running match.
class MatchTutorial {
public:
    virtual ~MatchTutorial() = default;
    virtual void SkipTutorial() = 0;
};

// The hub of the match at the table. Message handlers call it to apply what the server reports, and the
// table's views call it for every move that the player makes. It lives for the whole run. Each section
// below has a source file of its own; docs/match.md describes the flow.
class GameController final : public Component,
                             public SingleInstance<GameController, engine::InstancePolicy::FirstStays> {
    COMPONENT(GameController)

public:
    using Action = std::function<void()>;
    using MatchPointer = std::shared_ptr<RummySitAndGoMatch>;
    enum class OpponentStages { Drop = 1, Add };

    static constexpr int CLIENT = 0; // local seats
    static constexpr int OPPONENT = 1;
    static constexpr int ALLOWED_FTUE_BUY_IN = 500;
    static constexpr int NO_FTUE_START_THRESHOLD = 5;

    // --- the session
    void StartConnectToTableFlow(const MatchPointer& match); // after a grace time for cancelling
    void CancelMatch();
    void ConnectToTable(const MatchPointer& match);
    void OnConnectToTable(const MatchPointer& match);
    // The request for a table is out. It stays valid when another popup replaces the searching popup.
    bool IsSearchRunning() const;
    // Closes the game socket, which ends a search. A match that the server has started is found by a login.
    void LeaveGameServer();
    void HandleSearchConnectionLost();

    void WaitForCommand();
    void PhaseToDiscard();
    bool CanClientDiscard() const;
    bool CanIMarkCardForMeld() const;
    void EnableSorting() { CanSort = true; }
    void DisableSorting() { CanSort = false; }
    std::shared_ptr<RummyPlayer> GetClientPlayer() const;
    CardsList& GetPlayerHand() const;
    int GetCurrentNumberOfCards() const { return int(GetPlayerHand().size()); }
    void UpdateCardsOrderInHand(const CardsList& hand) { GetPlayerHand() = hand; }
    int GetPlayerTurnNumber() const { return currentTable->m_curr_player_turn; }
    bool CanPlayAgainAtTable() const;
    static GameType GetGameByApp() { return GameType::Gin; }
    bool GetLoadingNewGame() const { return m_loadingNewGame; }
    static void HandleOutOfSyncErrors();
    // Null when the rules are those of the other game.
    const GinRulesController* GinRules() const;
    const Rummy51RulesController* Rummy51Rules() const;
    void InvokeActionWithDelay(bool inFrames, double amount, Action action); // frames, or real seconds

    void StartFirstTimeUserExperienceMode(const MatchPointer& match);
    static bool IsFtueAllowedForMatch(const RummySitAndGoMatch& match);
    bool IsInTutorial() const { return bool(ginTutorialController); }
    void SkipTutorial();
    void KillTutorial() { ginTutorialController = nullptr; }

    // --- the player's moves
    void SendPassTurn();
    void SendDrawCardFromDeck();
    void SendPickUpCardFromDiscardPile();
    void SendDiscardCard(Card card);
    void SendDrawDiscard();
    void SendPickUpDiscard();
    void SendKnock();
    // Every "C4" goes out through this, so that the answers can be told from moves that the server made
    // for the player. The Rummy 51 table passes what RummyCommandsBuilder builds.
    void SendMove(const MMessage& move);
    // Returns the move that an answer of the server belongs to, or nullopt if none was waiting.
    std::optional<Move> TakeSentMove();
    void SendQuitGameCommand();
    std::vector<CardsList> GetMelds();

    void SendDebugEndRoundCommand(EndRoundResult result);
    void SendDebugEndRoundWithGapCommand(bool win, int scoreGap);
    void SendDebugRummy51Command(bool win);
    bool SendContractSetRoundCommand(Rummy51Deal deal); // returns whether it was sent

    // --- applying moves to the table. A lock lasts until the table has shown the move.
    void StartNewRound(QueueLock lock); // which lasts until play begins
    void HandlePassOwnershipAndStartGame();
    void TurnPassed();
    void OnClientPassTurn();
    void OnOpponentPassTurn();
    void OnClientCardDrawnFromDeck(Card drawnCard, int remainingCardsInDeck);
    void RemoveTopCards(int remainingCardsInDeck);
    void OnOpponentCardDrawnFromDeck(int remainingCardsInDeck, const QueueLock& lock = {});
    void OnClientPickedUpDiscardedCardFromPile(Card pickedUpCard);
    void OnOpponentPickedUpDiscardedCardFromPile(const QueueLock& lock = {});
    void OnCardDiscardedByClient(Card discardedCard);
    void OnClientDrawDiscard(Card card, int remainingCardsInDeck);
    void OnCardDiscardedByOpponent(bool animate, Card discardedCard, const QueueLock& lock = {});
    void UpdateDeckView(int cardsInDeck);
    void PlayerStatusCommandReceived(int seat, PlayerState status);
    void OnPlayerKnock(const CardsList& leftovers, const std::vector<Meld>& melds, Card discardedCard);
    void OnOpponentKnock(const CardsList& leftovers, const std::vector<Meld>& melds, Card discardedCard);
    void OnPlayerDone(const CardsList& leftovers, const std::vector<Meld>& melds,
                      const std::vector<AddOperation>& adds, const QueueLock& lock);
    void OnOpponentDone(const CardsList& leftovers, const std::vector<Meld>& melds,
                        const std::vector<AddOperation>& adds, const QueueLock& lock);

    // --- arranging and evaluating the hand
    void ArrangeOptimalHand(AceRankMeldMode aceRankMeldMode, Action arrangeDone = {});
    void ArrangeOptimalHandAnimationEvent();
    void ArrangeHandForKnock(Action arrangeDone);
    void ArrangeHandForLayoffs(Action arrangeDone);
    void ArrangeHandForLayoffsAnimationEvent();
    void RevealOpponentHand();
    bool IsOptimalHand();
    void SortClientHand(Meld::MeldType meldType);
    GinHand GetMeldsInHand(const CardsList& hand, bool updateModel);
    int GetMeldsInHand(const std::vector<Meld>& melds, int deadwood, bool updateModel); // their points
    // The cards in no meld, and the one to throw if the hand holds a card to spare.
    std::pair<CardsList, Card> GetLeftOvers(const CardsList& hand, const std::vector<Meld>& melds) const;
    static Card GetHighestValueCard(const CardsList& cards); // the first among equals, or none
    static AceRankMeldMode FindAceValue(const Meld& meld, int index);
    static Card GetJokerValueInMeld(const CardsList& run, int index);

    // --- Rummy 51 move results; melds go by the server's ids
    void HandleMeldByPlayer(const std::string& id, const std::string& cards, int remainingCardsCount);
    void HandleMeldByOpponent(const std::string& cards, const std::string& id, const QueueLock& lock);
    void HandleAddByPlayer(const std::string& cards, const std::string& id, const std::string& cardPos);
    void HandleAddByOpponent(const std::string& cards, const std::string& id, const std::string& cardPos,
                             const QueueLock& lock);
    void HandleSwitchByPlayer(const std::string& card, const std::string& id);
    void HandleSwitchByOpponent(const std::string& card, const std::string& id, const std::string& jokerCard,
                                const QueueLock& lock);
    void HandleUndo(const std::vector<Rummy51Table::TableMeld>& allMelds,
                    const std::optional<std::string>& handCards);
    void UpdateOppoHandCardsCount(int cardsCount);
    void HandleIllegalMeld(const std::string& errorMsg);
    void HandleIllegalContract(const std::string& errorMsg);
    void HandleIllegalSwitch(const std::string& errorMsg);
    void HandleIllegalLayoff(const std::string& errorMsg);
    void HandleIllegalDiscard(const std::string& errorMsg);
    void HandleIllegalSwitchDiscard(const std::string& errorMsg) { HandleIllegalDiscard(errorMsg); }

    // --- the end of a round and of the match
    void EndRound(const RoundResult& round);
    void Rummy51EndRound(const RoundResult& round);
    void HandleHitTheWall(const ExtraDataPointer& extraData);
    void ClearRummy51Meld();
    void EndGame(const RoundResult& round, const ExtraDataPointer& data, bool isWinner, ScorePair scores);
    void Rummy51EndGame(const RoundResult& round, const ExtraDataPointer& data, bool isWinner,
                        ScorePair scores);
    void RoundEndAutoWin(const ExtraDataPointer& data, ScorePair scores);
    void GameEndByGlobalTimer(const ExtraDataPointer& data, bool isWinner, ScorePair scores);
    void LeaveTable(const ExtraDataPointer& data, ScorePair scores); // the data may be null

    // Set from the moment the server ends the match until the next match begins.
    const std::optional<MatchResult>& Result() const { return m_result; }
    bool IsEndOfMatchShown() const;
    void SendRequestRematch();
    void RemtachDeclined();
    // The player has agreed to a rematch, and neither its deal nor a refusal has arrived. The server may have
    // started it and taken the buy-in.
    bool IsRematchOpen() const { return m_isRematchOpen; }
    void CloseRematch() { m_isRematchOpen = false; }
    void ReloadTableForNewGame();
    void EmergencyEndGameCheck();

    // --- reconnecting
    void OnGoingToBackGround() { IsInReconnect = true; }
    void OnBackFromBackground(bool sessionTimeout);
    void ReconnectForRefresh(bool fullRefresh); // when the views and the server disagree
    // For a message of the match that could not be applied. A second one soon after leads to the lobby.
    void Resynchronise();
    // These fetch the table if the server's next message does not come in time.
    void ExpectDeal();
    void ExpectEndOfRound(); // or of the match, after the last move
    // Returns false if neither a deal of the running match nor a snapshot has been applied. The table is then
    // fetched.
    bool CheckDealt();
    void SetOutOfFocus();
    void SetInFocus(bool unfocusTimeOut);
    void ReconnectIfSocketConnected();
    void HandleReconnect();
    void SendReconnectToGameCommand(const std::string& gameID);
    // Links the table to the match of the last table id. Returns false if that match is unknown.
    bool HandleReconnection();
    void HandleEndGameReconnect();
    void HideReconnectNotices();
    void SetEndReconnection();
    void AbandonReconnect(const std::string& message); // to the lobby, where the message is shown
    void LeaveForNewLogin();
    void StopViewsFromListeningToTableEvents();
    void StartReconnectFlow(); // to a match that this run has not been playing, or not at this table
    void HandleReconnectFlow(bool fromHardReconnect);
    void HandleDisconnectionEvent();
    void ForceReconnect();

    Event<int> OnHandSorted; // the deadwood; in Rummy 51 the points of the melds
    Event<> OnScoresUpdated;
    Event<int> OnTurnPassed; // to the player, with the turn's number
    Event<int> oppoNumCardChanged;
    Event<OpponentStages> FTUEOnOpponent;
    Event<const MatchResult&> OnMatchResult; // the table has nothing more to show

    std::shared_ptr<RummyTable> currentTable;
    std::shared_ptr<IRummyRules> RummyRules = std::make_shared<GinRulesController>();
    GameType currentGameType = GameType::Gin;
    rummy::GameState GameState = rummy::GameState::Deal;
    std::vector<CommandsBuilder::Bot> CachedBotData;
    Ref<MatchTutorial> ginTutorialController;
    int experimentFTUE = 0;
    RummyGameState lastInFocusState = RummyGameState::Deal;

    bool CanClientAct = false;
    bool CanSort = false;
    bool GameEnded = true; // no match is running
    bool LoggedIn = false; // the session with the game server was established again
    bool UnderFullMaintenance = false;
    bool SearchingForPlayers = false;
    bool IsInReconnect = false;
    bool IsFullReconnect = false; // the reconnect rebuilds everything, the avatars included
    bool SkippingToEnd = false;   // the match ended while its messages were blocked
    bool UsedVoucher = false;
    bool AllowRematch = false;
    // The last round left no melds to fold away, so the next round must start its deal itself.
    bool RoundEndedByHittingTheWallOrOnDisconnection = false;
    bool RoundEndedByDisconnection = false;

    int64_t CoinsByMatch = 0; // the balance that a message of the match has told last
    int ClientPoints = 0;
    int OpponentPoints = 0;
    std::vector<PlayerRoundResults> m_processedRoundScores; // of the last round, by server seat

protected:
    void OnCreated() override;

private:
    static bool HasSearchingPopup(); // open, queued, or behind another popup
    Routine ConnectAfterGraceTime(MatchPointer match);
    void UseRulesOf(const RummySitAndGoMatch& match);
    void SaveLevelProgress();

    std::vector<CardsList> ReportMelds();
    bool AllowCheat(bool isAllowed, const std::string& refusal);

    void ResetHunt();
    Routine SnapTableBackLater();

    CardsList OptimalOrder(const CardsList& hand, AceRankMeldMode aceRankMeldMode) const;
    void ApplyOrder(const CardsList& hand, const CardsList& order, Action done, bool detectMelds);

    void RecordRound(const RoundResult& round);
    void PresentRoundEnd(const RoundResult& round, bool isLast, Action done);
    void HandleEndGameExtraData(const EndGameExtraData& data);
    void CloseMatch(MatchResult result, ScorePair scores, Action featuresAnswered = {});
    void EndWithMessage(MatchResult result, ScorePair scores, const std::string& message, double seconds);
    void PresentResult();
    void QuitWithoutAnswer();
    Routine WatchForMissingQuit();
    Routine WatchForSilence(std::function<bool()> hasGoneOn, double limit);
    Routine WatchForMissingSnapshot();
    Routine PresentWhenAnswered(std::shared_ptr<const bool> isAnswered);
    Routine WatchForMissingEnd();

    void OnMessageFailed(const MMessage& message);
    Routine WaitForStartRoundCommand();
    bool AdoptRunningMatch();
    void FindRunningMatch(Action found);
    void ContinueReconnectFlow(bool fromHardReconnect);

    Routine m_connectCancelTimer;
    Routine m_declinedRematch;
    Routine m_endGameCheck;
    Routine m_quitCheck;
    Routine m_quitPresentation;
    Routine m_silenceCheck;
    double m_resynchronisedAt = -1000; // in real time
    bool m_hasMissedSnapshot = false;
    std::deque<Move> m_sentMoves; // those without an answer, the oldest first
    QueueLock m_deal;             // until play begins
    std::optional<MatchResult> m_result;
    bool m_hasAskedForTable = false;
    bool m_isResultPresented = false;
    bool m_isRematchOpen = false;
    bool m_loadingNewGame = false;
};

}

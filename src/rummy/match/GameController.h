#pragma once

#include "rummy/match/MatchTutorials.h"
#include "rummy/match/MatchTypes.h"
#include "rummy/models/RummyPlayer.h"
#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/rules/GinRulesController.h"
#include "rummy/rules/Rummy51RulesController.h"

#include "common/comm/QueueLock.h"

#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"

namespace rummy {

class TableAnimationsViewRummy51;

// The round at the table: its rules and state, and the operations by which message handlers apply what the
// server reports. It lives for the whole run. Each section below has a source file of its own; docs/match.md
// describes the flow.
class GameController final : public Component,
                             public SingleInstance<GameController, engine::InstancePolicy::FirstStays> {
    COMPONENT(GameController)

public:
    using MatchPointer = std::shared_ptr<RummySitAndGoMatch>;
    enum class OpponentStages { Drop = 1, Add };

    static constexpr int client = 0; // local seats
    static constexpr int opponent = 1;
    static constexpr int allowedFtueBuyIn = 500;
    static constexpr int noFtueStartThreshold = 5;

    // --- the table and its rules
    void WaitForCommand();
    void PhaseToDiscard();
    bool CanClientDiscard() const;
    bool CanIMarkCardForMeld() const;
    std::shared_ptr<RummyPlayer> GetClientPlayer() const;
    CardsList& GetPlayerHand() const;
    int GetCurrentNumberOfCards() const { return int(GetPlayerHand().size()); }
    void UpdateCardsOrderInHand(const CardsList& hand) { GetPlayerHand() = hand; }
    int GetPlayerTurnNumber() const;
    bool CanPlayAgainAtTable() const; // see MatchLobby::CanPlayInTable
    void UseRulesOf(const RummySitAndGoMatch& match);
    void SaveLevelProgress(); // from which the progress bar at the end of the match starts
    static GameType GetGameByApp() { return GameType::Gin; }
    static void HandleOutOfSyncErrors();
    // Null when the rules are those of the other game.
    const GinRulesController* GinRules() const;
    const Rummy51RulesController* Rummy51Rules() const;

    void StartFirstTimeUserExperienceMode(); // starts the lesson whose cards have been dealt
    static bool IsFtueAllowedForMatch(const RummySitAndGoMatch& match);
    bool IsInTutorial() const { return bool(ginTutorialController); }
    void LeaveTutorial();
    void KillTutorial() { ginTutorialController = nullptr; }

    // --- for testers
    void SendDebugEndRoundCommand(EndRoundResult result);
    void SendDebugEndRoundWithGapCommand(bool win, int scoreGap);
    void SendDebugRummy51Command(bool win);
    bool SendContractSetRoundCommand(Rummy51Deal deal); // returns whether it was sent

    // --- applying moves to the table. A lock lasts until the table has shown the move.
    void StartNewRound(QueueLock lock); // which lasts until play begins
    void HandlePassOwnershipAndStartGame();
    void TurnPassed();
    void OnClientPassTurn();
    void OnClientCardDrawnFromDeck(Card drawnCard, int remainingCardsInDeck);
    void RemoveTopCards(int remainingCardsInDeck);
    void OnOpponentCardDrawnFromDeck(int remainingCardsInDeck, const QueueLock& lock = {});
    void OnClientPickedUpDiscardedCardFromPile(Card pickedUpCard);
    void OnOpponentPickedUpDiscardedCardFromPile(const QueueLock& lock = {});
    void OnCardDiscardedByClient(Card discardedCard);
    void OnClientDrawDiscard(Card card, int remainingCardsInDeck);
    void OnCardDiscardedByOpponent(bool animate, Card discardedCard, const QueueLock& lock = {});
    Routine UpdateDeckView(int cardsInDeck);

    // --- Rummy 51 move results; melds go by the server's ids
    void HandleMeldByPlayer(const std::string& id, const std::string& cards, int remainingCardsCount);
    void HandleMeldByOpponent(const std::string& cards, const std::string& id, const QueueLock& lock);
    void HandleAddByPlayer(const std::string& cards, const std::string& id, const std::string& cardPos);
    void HandleAddByOpponent(const std::string& cards, const std::string& id, const std::string& cardPos,
                             const QueueLock& lock);
    void HandleSwitchByPlayer(const std::string& card, const std::string& id);
    void HandleSwitchByOpponent(const std::string& card, const std::string& id, const QueueLock& lock);
    void HandleUndo(const std::vector<TableMeld>& allMelds, const std::optional<std::string>& handCards);
    void UpdateOppoHandCardsCount(int cardsCount);
    void HandleIllegalMeld(const std::string& errorMsg);
    void HandleIllegalContract(const std::string& errorMsg);
    void HandleIllegalSwitch(const std::string& errorMsg);
    void HandleIllegalLayoff(const std::string& errorMsg);
    void HandleIllegalDiscard(const std::string& errorMsg);
    void HandleIllegalSwitchDiscard(const std::string& errorMsg) { HandleIllegalDiscard(errorMsg); }

    Event<int> OnTurnPassed; // to the player, with the turn's number
    Event<int> OppoNumCardChanged;
    Event<OpponentStages> FTUEOnOpponent;

    std::shared_ptr<IRummyRules> rummyRules = std::make_shared<GinRulesController>(Variant::Regular);
    rummy::GameState gameState = rummy::GameState::Deal;
    Ref<MatchTutorial> ginTutorialController;
    int experimentFTUE = 0;

    MatchProgress progress = MatchProgress::None; // Each step of a match sets it.
    // The table may lag behind the server.
    bool IsInReconnect() const
    {
        return progress == MatchProgress::Away || progress == MatchProgress::Fetching;
    }
    MatchPointer RunningMatch() const; // or null, also while the table's state is fetched
    // Before the first match, the game counts as ended, too.
    bool GameEnded() const { return progress < MatchProgress::Playing || progress > MatchProgress::Fetching; }
    // The player has paid for a match that isn't decided yet, or may have: it is being played or dealt, or a
    // rematch to which the player has agreed may have begun.
    bool IsMatchOn() const;

private:
    bool AllowCheat(bool isAllowed, const std::string& refusal);
    void ResetHunt();
    Routine RefuseAndRevert(std::string errorMsg, std::function<void(TableAnimationsViewRummy51&)> revert);

    QueueLock m_deal; // until play begins
};

}

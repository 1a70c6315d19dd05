#pragma once

#include "rummy/models/RummyGameState.h"
#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/models/RummyUser.h"
#include "rummy/rules/Meld.h"

#include "cardGames/models/Table.h"

namespace rummy {

class RummyPlayer;

// The table at which the player sits: two seats, the piles and the current turn. The match flow writes what
// the server reports, and the views follow the events.
class RummyTable final : public Table {
public:
    static constexpr std::int32_t ginNumOfPlayers = 2;

    explicit RummyTable(std::int32_t seats = ginNumOfPlayers);

    // --- seats; 0 is the player's own
    std::int32_t LocalToServerPos(std::int32_t localPosition) const override;
    std::int32_t ServerToLocalPos(std::int32_t serverPosition) const override;
    std::shared_ptr<RummyPlayer> GetPlayer(std::int32_t position) const; // null for any other position
    void SetPlayer(std::int32_t index, std::shared_ptr<RummyPlayer> player);
    std::shared_ptr<User> GetUser(std::int32_t index) const override;
    std::int32_t GetScore(std::int32_t index) const override;

    // --- turns
    RummyGameState State() const { return m_state; }
    // A round trip to the server counts as one state change. No event is raised while waiting for the answer,
    // and none at all if the server leaves the state as it was.
    void SetState(RummyGameState newState);
    RummyGameState PrevState() const { return m_prevState; }
    bool IsPlayerTurn() const;
    bool IsOpponentTurn() const;
    Event<RummyGameState> OnStateExit;
    Event<RummyGameState> OnStateEnter;

    // --- piles
    void RemoveTopCardFromDeck(std::int32_t cardsRemaining);
    void RemoveTopCardFromPile();
    Event<std::int32_t> OnCardDrawnFromDeck; // the cards left
    Event<> OnDiscardPileChanged;

    // --- time for the whole game, in seconds; -1 for none
    void SetGlobalTimer(std::int32_t seconds);
    void UpdateGlobalTimers(const std::vector<float>& remaining); // by server seat

    void SetMaximumDeadwood(std::int32_t limit);

    CardsList discardPile;                  // the top card is the last
    std::int32_t currentPlayer = 0;         // by local position
    std::int32_t cardsRemainingInDeck = 31; // as in regular gin
    Card topDeckCard;                       // of the stock, when the server shows it
    Card firstFacedUpCardInRound;
    CardsList highCards; // as the deal lists them
    std::int32_t delayBetweenRounds = 0;
    std::int32_t globalTimerInitialValue = -1;
    std::vector<float> globalTimers;               // by server seat
    std::pair<std::int32_t, std::int32_t> score{}; // at the end of the match
    std::int32_t maximumDeadwood = 10;             // with which a player may knock
    bool isWonByHunt = false;                      // Rummy 51: the last round

private:
    std::vector<std::shared_ptr<RummyPlayer>> m_players;
    RummyGameState m_state = RummyGameState::Initial;
    RummyGameState m_prevState = RummyGameState::Initial; // never WaitingForAck
};

}

#pragma once

#include "rummy/models/RummyTable.h"

namespace rummy {

enum class PlayerState : std::int32_t {
    Connected,
    ConnectionProblems,
    AutoPlayDisconnect,
    AutoPlayResign,
    Bot,
    AFK,
    Computer,
};
ENUM_NAMES(PlayerState, Connected, ConnectionProblems, AutoPlayDisconnect, AutoPlayResign, Bot, AFK, Computer)

// A seat at the table, with its player and their hand.
class RummyPlayer final : public Owner {
public:
    RummyPlayer() = default;
    RummyPlayer(const RummyTable& table, std::int32_t tablePos, PlayerState state,
                std::shared_ptr<RummyUser> user);

    // Raises the event for an incoming card. The view that animates it adds it to the hand.
    void AddCardToHand(Card card, bool fromDeck);
    // Throws an IllegalCardException if the hand does not hold the card.
    void DiscardCard(Card card);

    void UpdateMelds(std::int32_t deadwood, std::vector<Meld> melds);
    void AssignMeldsIDs(const std::vector<std::string>& ids); // one for each meld

    void UpdateState(PlayerState state);
    // For the beginning of a match and for a table that was fetched. The server reports who is away after
    // that.
    void CountAsPresent()
    {
        if (!IsPlayedByServer())
            UpdateState(PlayerState::Connected);
    }
    bool IsPlayedByServer() const
    {
        return playerState == PlayerState::Bot || playerState == PlayerState::Computer;
    }
    std::int32_t ServerPos() const { return table->LocalToServerPos(tablePos); }

    Event<Card, bool> OnCardAddedToHand; // and whether it came from the stock
    Event<PlayerState> OnStatusChanged;
    Event<std::string, std::string> OnChatter; // the id of a chat phrase, and free text

    rummy::PlayerState playerState = PlayerState::Connected;
    std::shared_ptr<RummyUser> user;
    Ref<const RummyTable> table;
    std::int32_t tablePos = 0; // local
    std::string name;
    CardsList hand;
    std::vector<Meld> playerMelds; // as last shown or computed
    std::int32_t score = 0;
    std::int32_t deadwood = -1; // while it is unknown
    bool contractMet = false;   // Rummy 51: the player has opened. No message fills this.
};

// One player's results of a round. Lists of these are in the server's seat order.
struct PlayerRoundResults {
    std::string ToString() const;

    std::int32_t totalPoints = 0;
    std::int32_t roundPoints = 0;
    std::int32_t deadwood = -1; // only sent in gin
};

}

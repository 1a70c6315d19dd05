#pragma once

#include "server/rules/Melds.h"

#include <array>

namespace engine::data {
class Random;
}

// One round of gin or Rummy 51 as plain data, and the functions that deal it and play a move in it. They know
// nothing of time, players or the wire. docs/rules.md states the rules in words.
namespace server {

enum Seat { West, North };
constexpr std::array bothSeats{West, North};
constexpr Seat Other(Seat seat)
{
    return seat == West ? North : West;
}
constexpr const char* LetterOf(Seat seat)
{
    return seat == West ? "W" : "N";
}

struct Rules {
    bool isRummy51 = false;
    size_t handSize = 10;
    int highestRank = Card::king;
    int packs = 1;
    bool hasJokers = false;
    std::optional<int> knockLimit = 10; // nullopt if the up card sets it
    size_t wall = 2;                    // a turn that leaves so few cards in the stock ends the round

    // The letters are those of a table offer.
    static Rules OfGin(char variant, char subVariant = 'R');
    static Rules OfRummy51();

    Cards AllCards() const;
    bool operator==(const Rules&) const = default;
};

// The numbers of these three enumerations are those of the wire.
enum class Phase { Deal, Pass, Play, BetweenRounds, GameOver };
enum class Verdict {
    Accepted,
    IllegalCard,
    WrongPlayer,
    IllegalMeld,
    IllegalKnock,
    IllegalLayOff,
    IllegalMoveOrder,
    IllegalContract,
    IllegalSwitch,
    IllegalDiscard,
    IllegalDiscardAfterSwitch,
};
enum class MoveKind {
    Pass,
    Draw,
    PickUp,
    Discard,
    Meld,
    Add,
    Knock,
    Done, // the defender's answer to a knock, which the server makes itself
    DrawAndDiscard,
    PickUpAndDiscard,
    Switch = 13,
    Undo,
};

struct Move {
    MoveKind kind = MoveKind::Pass;
    Cards cards{};              // those that are discarded, laid, added, or given for a joker
    std::string meldId{};       // of Add and Switch
    Side side = Side::Right;    // of Add
    std::vector<Cards> melds{}; // of Knock; with a discard those that the client reports
    Cards deadwood{};           // of Knock
};

struct TableMeld {
    std::string id; // its owner's letter and a number that is unique in the round
    Cards cards;

    bool operator==(const TableMeld&) const = default;
};

struct LayOff {
    Card card;
    std::string meldId;
    Side side;
};

// A gin hand as it is shown after a knock.
struct ShownHand {
    std::vector<TableMeld> melds{};
    std::vector<LayOff> layOffs{}; // onto the knocker's melds, in a legal order
    Cards deadwood{};
};

struct RoundResult {
    std::optional<Seat> winner{}; // nullopt if the stock ran out
    int points = 0;
    bool isGin = false; // in Rummy 51, a hunt
    bool isUndercut = false;
    std::array<ShownHand, 2> shown{}; // gin only
};

struct Round {
    Rules rules{};
    int knockLimit = 0;
    std::array<Cards, 2> hands{};
    Cards stock{}; // the last card of both is on top
    Cards pile{};
    std::vector<TableMeld> melds{}; // Rummy 51 only

    Phase phase = Phase::Deal;
    Seat dealer = West;
    Seat toMove = North;
    int turnsPlayed = 0;
    int meldsLaid = 0;
    std::array<bool, 2> hasPassed{};
    std::array<bool, 2> hasOpened{}; // has met the contract in an earlier turn
    std::array<Cards, 2> pickedUp{}; // from the pile, so both players have seen them

    // What the player to move has done so far.
    struct Turn {
        bool hasDrawn = false;
        bool mustDrawFromStock = false;
        int pointsLaid = 0;
        int jokersToLay = 0; // taken from the table and not laid again
        Cards handBeforeMelding{};
        std::vector<TableMeld> meldsBeforeMelding{};

        bool operator==(const Turn&) const = default;
    } turn{};

    std::optional<RoundResult> result{};
};

// Cards that a deal must put in given places. All others are shuffled.
struct FixedCards {
    std::string west{}; // card lists such as "AS2S3S"; a short one is filled up
    std::string north{};
    std::string upCard{};
    std::string stock{}; // top card first
};

// Throws if the fixed cards are not in the pack or are too many.
Round Deal(const Rules& rules, Seat firstMover, engine::data::Random& random, const FixedCards& fixed = {});
// A move that is refused changes nothing.
Verdict Play(Round& round, Seat seat, const Move& move);

}

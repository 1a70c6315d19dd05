#pragma once

#include "rummy/match/MatchResult.h"
#include "rummy/match/MatchTypes.h"

#include "common/comm/Command.h"

// Reading the values that several messages of a match carry, for the model hub's table.
namespace rummy {

int LocalSeat(const std::string& letter);

// These limit what they read, so that no number of the server can freeze the table or overflow in a sum.
int ReadCount(const CompositeParam& message, int index);   // of cards
int ReadPoints(const CompositeParam& message, int index);  // of a score, and other small numbers
int ReadSeconds(const CompositeParam& message, int index); // -1 stands for no limit
// Return the values of the player and of the opponent.
std::pair<int, int> ReadCountsBySeat(const CompositeParam& byServerSeat);
std::pair<int, int> ReadPointsBySeat(const CompositeParam& byServerSeat);

// "NC" stands for no card and for an empty pile.
Card ReadCard(const std::string& code);
CardsList ReadPile(const std::string& codes);
// Entries are {cards, id} or {cards, id, undo flag}; incomplete ones are left out.
std::vector<TableMeld> ReadTableMelds(const CompositeParam& melds);

// JSON that travels packed or plain. The result is missing if the field is absent, empty or no JSON.
Json ReadJson(const CompositeParam& message, int index);
ExtraDataPointer ReadEndGameData(const CompositeParam& message, int index);
// Applies what the start data of a match says about quitting it.
void ApplyQuitPenalty(RummyTable& table, const Json& startData);
// After each round, the new score decides what leaving costs. A server may tell that at stars tables only.
void UpdateQuitPenalty(RummyTable& table, const Json& roundData);

}

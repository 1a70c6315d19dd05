/*
 * Carries the changes that a match makes to one seat: its cards, melds and presence. Incoming
 * cards and new states are announced through events, while discards and melds change the fields
 * without one. Melds and their ids come in two steps, so UpdateMelds has to run before
 * AssignMeldsIDs.
 */
#include "rummy/models/RummyPlayer.h"

#include "rummy/rules/IllegalCardException.h"

#include "common/base/Log.h"

namespace rummy {

RummyPlayer::RummyPlayer(const RummyTable& table, std::int32_t tablePos, rummy::PlayerState state,
                         std::shared_ptr<RummyUser> user)
    : playerState(state), user(std::move(user)), table(&table), tablePos(tablePos)
{
}

void RummyPlayer::AddCardToHand(Card card, bool fromDeck)
{
    Log(card.ToString() + " added to hand " + (fromDeck ? "from deck" : "from discard pile"));
    OnCardAddedToHand.Raise(card, fromDeck);
}

void RummyPlayer::DiscardCard(Card card)
{
    if (!hand.Remove(card))
        throw IllegalCardException("Hand do not contain " + card.ToString());
}

void RummyPlayer::UpdateMelds(std::int32_t deadwood, std::vector<Meld> melds)
{
    this->deadwood = deadwood;
    playerMelds = std::move(melds);
}

void RummyPlayer::AssignMeldsIDs(const std::vector<std::string>& ids)
{
    // Ids are paired with melds by index, so a different count is refused before the first id is
    // written.
    if (ids.size() != playerMelds.size())
        throw Error("mismatched length of ids to melds");
    for (std::size_t i = 0; i < ids.size(); ++i)
        playerMelds[i].id = ids[i];
}

void RummyPlayer::UpdateState(rummy::PlayerState state)
{
    playerState = state;
    OnStatusChanged.Raise(state);
}

std::string PlayerRoundResults::ToString() const
{
    std::string text = "total points: " + std::to_string(totalPoints) +
                       "\nround points: " + std::to_string(roundPoints) + "\n";
    // -1 stands for an unknown deadwood and is left out; 0 is a real result and is printed.
    if (deadwood != -1)
        text += "deadwood: " + std::to_string(deadwood) + "\n";
    return text;
}

}

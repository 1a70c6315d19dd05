#include "rummy/models/RummyPlayer.h"

#include "rummy/rules/IllegalCardException.h"

#include "common/base/Log.h"

namespace rummy {

RummyPlayer::RummyPlayer(const RummyTable& table, std::int32_t tablepos, rummy::PlayerState state,
                         std::shared_ptr<RummyUser> user)
    : PlayerState(state), m_user(std::move(user)), m_table(&table), m_tablepos(tablepos)
{
}

void RummyPlayer::AddCardToHand(Card card, bool fromDeck)
{
    Log(card.ToString() + " added to hand " + (fromDeck ? "from deck" : "from discard pile"));
    OnCardAddedToHand(card, fromDeck);
}

void RummyPlayer::DiscardCard(Card card)
{
    if (!Hand.Remove(card))
        throw IllegalCardException("Hand do not contain " + card.ToString());
}

void RummyPlayer::UpdateMelds(std::int32_t deadwood, std::vector<Meld> melds)
{
    Deadwood = deadwood;
    PlayerMelds = std::move(melds);
}

void RummyPlayer::AssignMeldsIDs(const std::vector<std::string>& ids)
{
    if (ids.size() != PlayerMelds.size())
        throw Error("mismatched length of ids to melds");
    for (std::size_t i = 0; i < ids.size(); ++i)
        PlayerMelds[i].ID = ids[i];
}

void RummyPlayer::UpdateState(rummy::PlayerState state)
{
    PlayerState = state;
    OnStatusChanged(state);
}

std::string PlayerRoundResults::ToString() const
{
    std::string text = "total points: " + std::to_string(TotalPoints) +
                       "\nround points: " + std::to_string(RoundPoints) + "\n";
    if (Deadwood != -1)
        text += "deadwood: " + std::to_string(Deadwood) + "\n";
    return text;
}

}

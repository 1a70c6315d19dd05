/*
 * Plays rounds of gin between the player and a simple opponent. The table's clip and this code
 * drive each other: the "deal" trigger starts the clip, whose calls collect the cards, deal them
 * and open the pile, until BeginTurn lets the player draw. From there m_turn leads, and draws,
 * throws and the knock check it first. Throw starts the opponent's routine, which ends in
 * BeginTurn or EndRound. The popup after a round goes through NextRound back to "deal".
 */
#include "app/proving/ProvingTable.h"

#include "app/proving/CardFan.h"
#include "app/proving/CoinCounter.h"
#include "app/proving/ProvingPopup.h"
#include "cardGames/cards/CardsListBuilder.h"
#include "engine/data/Format.h"
#include "engine/data/Random.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Members.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/LabelBase.h"
#include "rummy/rules/RummyHandTools.h"

namespace app::proving {

using namespace engine;
using cardGames::Card;
using cardGames::CardsList;
using cardGames::CardsListBuilder;
using data::Random;
using rummy::RummyHandTools;

namespace {

constexpr int handSize = 10;
// Only shown in the deadwood label; CanKnock decides whether the player may knock.
constexpr int mostToKnock = 10;
constexpr int mostToKnockBoldly = 5; // the opponent is careful
// BeginTurn wants more than this. Player and opponent take at most one card each before it looks
// again, so a turn that begins with 3 leaves at least 1, and NewCard finds a card.
constexpr size_t leastStock = 2;
constexpr int mostInSight = 3; // cards of the pile
constexpr int64_t bet = 5000;

// Starts from the label's pattern, not from the text it shows, so one label can be filled again
// and again.
template <class... Values>
void Fill(const Ref<ui::LabelBase>& label, const Values&... values)
{
    label->SetText(data::Format(label->Pattern(), values...));
}

// With isDiscarding the cards are one too many, and the result names the one to give up in
// DiscardCard.
rummy::GinHand BestHand(const CardsList& cards, bool isDiscarding)
{
    return RummyHandTools::ArrangeOptimalHand(cards, isDiscarding, rummy::CurrentMeldMode());
}

void MarkMelds(const CardFan& fan, const rummy::HandState& hand)
{
    for (const auto& card : fan.Cards()) {
        const auto holds = [&](const auto& meld) { return meld.Contains(card->Card()); };
        const auto meld = std::ranges::find_if(hand.Melds, holds);
        // Marks count from 1, as 0 clears the mark: a card in the second meld gets 1 + 1 = 2.
        card->SetMeld(meld == hand.Melds.end() ? 0 : int(meld - hand.Melds.begin()) + 1);
    }
}

}

REGISTER_COMPONENT(ProvingTable)

void ProvingTable::Side::Describe(Members<Side>& members)
{
    members.Field("fan", &Side::fan)
        .Field("plate", &Side::plate)
        .Field("points", &Side::points)
        .Field("speech", &Side::speech)
        .Field("score", &Side::score)
        .Field("back", &Side::back);
}

void ProvingTable::Describe(Members<ProvingTable>& members)
{
    members.Field("card", &ProvingTable::m_card)
        .Field("player", &ProvingTable::m_player)
        .Field("opponent", &ProvingTable::m_opponent)
        .Field("stock", &ProvingTable::m_stock)
        .Field("pile", &ProvingTable::m_pile)
        .Field("animator", &ProvingTable::m_animator)
        .Field("stockCount", &ProvingTable::m_stockCount)
        .Field("round", &ProvingTable::m_round)
        .Field("roundNumber", &ProvingTable::m_roundNumber)
        .Field("target", &ProvingTable::m_target)
        .Field("deadwood", &ProvingTable::m_deadwood)
        .Field("knockFor", &ProvingTable::m_knockFor)
        .Field("notice", &ProvingTable::m_notice)
        .Field("knockNotice", &ProvingTable::m_knockNotice)
        .Field("notices", &ProvingTable::m_notices)
        .Field("replies", &ProvingTable::m_replies)
        .Field("sounds", &ProvingTable::m_sounds)
        .Operation("Sort", &ProvingTable::Sort)
        .Operation("DrawFromStock", &ProvingTable::DrawFromStock)
        .Operation("DrawFromPile", &ProvingTable::DrawFromPile)
        .Operation("Knock", &ProvingTable::Knock)
        .Operation("OpenMenu", &ProvingTable::OpenMenu)
        .Operation("OpenChat", &ProvingTable::OpenChat)
        .Operation("PlaySound", &ProvingTable::PlaySound)
        .Operation("CollectCards", &ProvingTable::CollectCards)
        .Operation("DealCard", &ProvingTable::DealCard)
        .Operation("OpenPile", &ProvingTable::OpenPile)
        .Operation("BeginTurn", &ProvingTable::BeginTurn)
        .Operation("Reply", &ProvingTable::Reply)
        .Operation("PlayForPlayer", &ProvingTable::PlayForPlayer);
}

void ProvingTable::OnFirstFrame()
{
    // Only the player's fan is listened to; PlayOpponent moves the cards of the other.
    m_player.fan->OnOrdered.Add(this, &ProvingTable::JudgeHand);
    m_player.fan->OnThrown.Add(this, &ProvingTable::Throw);
    ShowScores();
    m_animator->SetTrigger("deal");
}

void ProvingTable::ShowScores()
{
    Fill(m_player.points, m_player.score);
    Fill(m_opponent.points, m_opponent.score);
    Fill(m_roundNumber, m_round);
}

// --- the deal, call by call

void ProvingTable::CollectCards()
{
    // The opponent's move or the end of a round may still be waiting when a new deal begins, and
    // must not go on with the old cards.
    StopAllRoutines();
    SetTurn(Nobody);
    for (const SceneObject* place : {m_player.fan->Object(), m_opponent.fan->Object(), m_pile.Get()})
        for (const auto& card : place->GetAllBelow<ProvingCard>(true))
            card->Object()->Destroy();
    m_deck = CardsListBuilder::FullDeckNoJokers();
    m_deck.Shuffle();
    Fill(m_stockCount, m_deck.size());
}

// Takes the last card of the deck, which must not be empty, and makes it closed at the stock. Who
// wants it open turns it over.
Ref<ProvingCard> ProvingTable::NewCard(const Side& side)
{
    const auto card = m_card->Make(m_stock.Get())->Get<ProvingCard>();
    card->SetBack(side.back);
    card->SetCard(m_deck.back());
    m_deck.pop_back();
    Fill(m_stockCount, m_deck.size());
    return card;
}

// The counts tell whose card is next, so the clip calls this without an argument: at 0 to 0 the
// player gets one, at 1 to 0 the opponent. The 20th call finds 10 to 9, fills the opponent's hand
// and triggers "dealt".
void ProvingTable::DealCard()
{
    const int playerCards = m_player.fan->CardCount();
    const bool isPlayers = playerCards == m_opponent.fan->CardCount();
    const Side& side = isPlayers ? m_player : m_opponent;
    const auto card = NewCard(side);
    if (isPlayers)
        card->TurnOver();
    side.fan->Take(card);
    JudgeHand();
    if (!isPlayers && playerCards == handSize)
        m_animator->SetTrigger("dealt");
}

void ProvingTable::OpenPile()
{
    // The player's side only lends its back here; PutOnPile turns the card over.
    PutOnPile(NewCard(m_player));
}

void ProvingTable::BeginTurn()
{
    // With so few cards left the round is dealt anew, and scores and round number stay.
    if (m_deck.size() <= leastStock)
        m_animator->SetTrigger("deal");
    else
        SetTurn(Draw);
}

// --- the player

void ProvingTable::SetTurn(Turn turn)
{
    // Set before JudgeHand runs below, which reads it to choose the notice and to know whether a
    // discard is due.
    m_turn = turn;
    m_animator->SetWhole("turn", turn);
    const bool isPlayers = turn == Draw || turn == Discard;
    m_animator->SetFlag("player", isPlayers);
    m_player.plate->SetFlag("turn", isPlayers);
    m_opponent.plate->SetFlag("turn", turn == Opponent);
    JudgeHand();
}

void ProvingTable::JudgeHand()
{
    // In Discard the fan holds 11 cards, so the hand is judged with one of them to be thrown.
    const auto hand = RummyHandTools::GetOptimalMeldsInGinHand(m_player.fan->Codes(), m_turn == Discard);
    MarkMelds(*m_player.fan, hand);
    Fill(m_deadwood, hand.Deadwood, mostToKnock);
    Fill(m_knockFor, hand.Deadwood);
    m_animator->SetWhole("deadwood", hand.Deadwood);
    const bool canKnock = m_turn == Discard && hand.CanKnock();
    m_animator->SetFlag("knock", canKnock);
    // m_notices needs a text for every Turn, in the order of the enum; at() throws when one is
    // missing.
    m_notice->SetText(canKnock ? m_knockNotice : m_notices.at(m_turn));
}

void ProvingTable::Sort()
{
    m_player.fan->Order(BestHand(m_player.fan->Codes(), m_turn == Discard).ToCardsList());
    JudgeHand();
}

void ProvingTable::DrawFromStock()
{
    if (m_turn != Draw)
        return;
    const auto card = NewCard(m_player);
    card->TurnOver();
    DrawTo(card);
}

void ProvingTable::DrawFromPile()
{
    if (m_turn == Draw && m_pile->ChildCount() > 0)
        DrawTo(m_pile->Child(m_pile->ChildCount() - 1)->Get<ProvingCard>());
}

// Both ways to draw meet here. The card joins the fan before the turn changes, so that SetTurn
// judges the hand with it.
void ProvingTable::DrawTo(const Ref<ProvingCard>& card)
{
    Play("card-draw");
    m_player.fan->Take(card);
    SetTurn(Discard);
}

void ProvingTable::Throw(Card card)
{
    if (m_turn != Discard)
        return;
    PutOnPile(m_player.fan->Give(card));
    // While this turn lasts, draws, throws and knocks of the player return at once, though the
    // routine below waits between its steps.
    SetTurn(Opponent);
    PlayOpponent();
}

// Cards of the stock and the opponent arrive closed, the player's open, so only closed ones are
// turned. The new card is no child of the pile yet when the covered one is sought: with 5 on the
// pile, index 5 - 3 = 2 is hidden, while 3, 4 and the new one stay in sight.
void ProvingTable::PutOnPile(const Ref<ProvingCard>& card)
{
    Play("card-place");
    if (!card->IsOpen())
        card->TurnOver();
    // A mark from the fan would otherwise stay on the card.
    card->SetMeld(0);
    // What lies far below is out of sight.
    if (const auto covered = m_pile->Child(m_pile->ChildCount() - mostInSight))
        covered->SetActive(false);
    Random& random = Random::Shared();
    const Vector2 place{random.Between(-7, 7), random.Between(-4, 4)};
    card->GoTo(*m_pile, {place, random.Between(-9, 9), 1}, "card-to-hand");
}

void ProvingTable::PlayForPlayer()
{
    // Works in either half of the player's turn: in Discard this draws nothing, and the throw
    // follows at once.
    DrawFromStock();
    Throw(BestHand(m_player.fan->Codes(), true).DiscardCard);
}

// --- the opponent

Routine ProvingTable::PlayOpponent()
{
    const CardFan& fan = *m_opponent.fan;
    co_await Seconds(Random::Shared().Between(0.9F, 1.8F));

    const auto top = m_pile->Child(m_pile->ChildCount() - 1)->Get<ProvingCard>();
    CardsList withTop = fan.Codes();
    const int before = BestHand(withTop, false).Deadwood;
    withTop.push_back(top->Card());
    const auto hand = BestHand(withTop, true);
    // The top card must be worth keeping and save at least 4 points. From 30, a hand of 26 will
    // do, as 26 + 3 < 30, but 27 will not.
    const bool takesTop = hand.DiscardCard != top->Card() && hand.Deadwood + 3 < before;
    Play("card-draw");
    if (takesTop) {
        // The top card lies open, so turning it hides it, and it needs the opponent's back for
        // that.
        top->SetBack(m_opponent.back);
        top->TurnOver();
    }
    m_opponent.fan->Take(takesTop ? top : NewCard(m_opponent));

    co_await Seconds(Random::Shared().Between(0.7F, 1.4F));
    // The fan now includes the card just taken, so this picks the discard from 11.
    const auto best = BestHand(fan.Codes(), true);
    PutOnPile(m_opponent.fan->Give(best.DiscardCard));
    co_await Seconds(0.3);
    if (best.Deadwood <= mostToKnockBoldly)
        EndRound(false);
    else
        BeginTurn();
}

// --- the end of a round

void ProvingTable::Knock()
{
    const auto hand = RummyHandTools::GetOptimalMeldsInGinHand(m_player.fan->Codes(), true);
    if (m_turn != Discard || !hand.CanKnock())
        return;
    // The player doesn't choose this card: it is the one whose loss leaves the best hand.
    PutOnPile(m_player.fan->Give(hand.DiscardCard));
    EndRound(true);
}

// Must be called after the last discard, as it arranges both hands without one. A tie goes against
// the one that knocked: at 6 to 6 the player loses after his own knock, as 6 < 6 + 0 is false, but
// wins after the opponent's, as 6 < 6 + 1. The winner gets the difference, here 0.
Routine ProvingTable::EndRound(bool byPlayer)
{
    Play("knock");
    const auto own = BestHand(m_player.fan->Codes(), false);
    const auto other = BestHand(m_opponent.fan->Codes(), false);
    m_player.fan->Order(own.ToCardsList());
    m_opponent.fan->Order(other.ToCardsList());
    SetTurn(Over);
    for (const auto& card : m_opponent.fan->Cards()) {
        co_await Seconds(0.05);
        card->TurnOver();
    }
    // The opponent's melds are marked only when his cards have been turned; JudgeHand keeps up the
    // player's.
    MarkMelds(*m_opponent.fan, other);
    co_await Seconds(1.6);

    // Who has no more than the one that knocked undercuts him.
    const bool wins = own.Deadwood < other.Deadwood + !byPlayer;
    (wins ? m_player : m_opponent).score += std::abs(other.Deadwood - own.Deadwood);
    ShowScores();
    const auto popup = Open(wins ? "proving/Won" : "proving/Lost");
    popup->OnClosed.Add(this, &ProvingTable::NextRound);
    const auto panel = popup->Panel();
    Fill(panel->Find("Score")->Get<ui::LabelBase>(), m_player.score, m_opponent.score);
    Fill(panel->Find("Deadwood")->Get<ui::LabelBase>(), own.Deadwood, other.Deadwood);
    if (const auto coins = panel->GetBelow<CoinCounter>())
        coins->CountTo(2 * bet);
}

void ProvingTable::NextRound()
{
    ++m_round;
    // The higher score decides: with a target of 40, 38 to 12 plays on, while 43 to 12 starts a
    // new match at round 1.
    if (std::max(m_player.score, m_opponent.score) >= m_target) {
        m_player.score = m_opponent.score = 0;
        m_round = 1;
    }
    ShowScores();
    m_animator->SetTrigger("deal");
}

// --- popups

Ref<ProvingPopup> ProvingTable::Open(std::string_view popup)
{
    return Template::Make(popup, Object())->Get<ProvingPopup>();
}

void ProvingTable::OpenMenu()
{
    Open("proving/Menu")->OnClosed.Add(this, &ProvingTable::Deal);
}

void ProvingTable::Deal(const std::string& answer)
{
    // This goes past NextRound, so a deal from the menu keeps scores and round.
    if (answer == "deal")
        m_animator->SetTrigger("deal");
}

void ProvingTable::OpenChat()
{
    Open("proving/Chat")->OnClosed.Add(this, &ProvingTable::Say);
}

void ProvingTable::Say(const std::string& text)
{
    if (text.empty())
        return;
    Speak(m_player, text);
    CallLater("Reply", 1.6);
}

void ProvingTable::Reply()
{
    // Needs at least one reply in the list.
    Speak(m_opponent, m_replies.at(size_t(Random::Shared().Next(int(m_replies.size())))));
}

void ProvingTable::Speak(const Side& side, const std::string& text)
{
    side.speech->SetText(text);
    side.plate->SetTrigger("say");
    Play("chat");
}

// One that comes while all are busy takes the place of the oldest.
void ProvingTable::PlaySound(sound::ClipPointer clip)
{
    // Needs at least one source. The index goes round without asking which source is busy: with 4
    // of them, the fifth sound takes the first again.
    const auto& source = m_sounds.at(m_nextSound++ % m_sounds.size());
    source->SetClip(std::move(clip));
    source->Play();
}

void ProvingTable::Play(std::string_view sound)
{
    PlaySound(sound::SoundClip::Find(sound));
}

}

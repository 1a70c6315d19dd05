/*
 * Lays out and scores the loser's cards in one chain of coroutines: Init sets up the frame,
 * StartBuildingMeld moves the cards in one by one, and ShowResult brings on the final board. They
 * work on m_loserHand, whose order gives each card its place and its part in the running total.
 * Totals are summed again from that list when needed, so the row can be finished at once from any
 * point. Hiding the view ends the chain and empties the list, so Init has to run again for another
 * round.
 */
#include "rummy/table/rummy51/Rummy51LoserCardView.h"

#include "cardGames/avatars/MAvatarController.h"
#include "rummy/match/MatchServices.h"
#include "rummy/rules/Rummy51Melds.h"
#include "rummy/table/OppoHandCardsInfo.h"
#include "rummy/table/rummy51/MeldRowLayout.h"

namespace rummy {

using motion::Ease;

namespace {

constexpr float cardWidth = MeldRowLayout::cardWidth;
constexpr float spaceBetweenCards = cardWidth / 2;
constexpr float frameWidthMargin = 70;
constexpr float frameInset = 30; // before the first card; the count stands after the last
constexpr double cardTime = 0.3;
constexpr double flyingTextTime = 0.5;
constexpr double resultTime = 3.5; // the board is complete after the first half

std::string OpponentsName()
{
    return MAvatarController::OpponentInSentence(
        Models().GetTable()->GetPlayer(GameController::opponent)->name);
}

}

REGISTER_COMPONENT(Rummy51LoserCardView, m_frame, m_cardsHolder, m_flyingText, m_label, m_points,
                   m_endAnimationPoints, m_winner, m_endRoundAnimator, m_pointsFlyingText)

Routine Rummy51LoserCardView::Init(CardViews cards, double delay, bool playerLost)
{
    EnableLoserCardView(true);
    m_loserHand = std::move(cards);
    m_points->SetText("0");
    m_label->SetText(playerLost ? "Your cards" : OpponentsName() + "'s cards");
    // The last of n cards ends 30 plus (n + 1) half cards from the left edge. That leaves one and
    // a half card widths plus 40 on the right for the count, however many cards there are.
    m_frame->SetWidth(2 * cardWidth + frameWidthMargin + spaceBetweenCards * float(m_loserHand.size()));
    motion::Fade(m_frame->Get<ui::CanvasGroup>(), 1, delay).From(0);
    for (const auto& card : m_loserHand) {
        // Being under this holder is what lets EnableLoserCardView destroy the cards later.
        card->Object()->SetParent(m_cardsHolder);
        card->EnableRaycasting(false);
        // The opponent's cards wait face down at the top of the table.
        if (!playerLost) {
            card->ShowBack();
            card->SetSprite(OppoHandCardsInfo::Instance()->Back());
        }
    }
    // The delay is also the length of the frame's fade, so the first card moves when the frame is
    // fully visible.
    co_await Seconds(delay);
    co_await StartBuildingMeld();
    co_await ShowResult(playerLost);
}

void Rummy51LoserCardView::EnableLoserCardView(bool enable)
{
    m_frame->SetActive(enable);
    if (enable)
        return;
    // The routines stop before the cards go, or a running count would carry on with destroyed
    // cards.
    StopAllRoutines();
    m_endRoundAnimator->Object()->SetActive(false);
    m_loserHand.clear();
    for (const auto& holder : {m_cardsHolder, m_flyingText})
        for (const auto& child : holder->Children())
            child->Destroy();
}

void Rummy51LoserCardView::OnReconnection(bool isNewRound)
{
    if (isNewRound)
        return EnableLoserCardView(false);
    // The count and the tweens both have to stop, as either could move a card away from the place
    // it is given here.
    StopAllRoutines();
    for (size_t index = 0; index < m_loserHand.size(); ++index) {
        const Ref card = m_loserHand[index]->Object();
        motion::StopAllOf(card.Get());
        card->SetLocalPosition(PlaceOf(index));
        card->SetLocalRotation({});
        card->SetLocalScale(1);
        m_loserHand[index]->ShowFace();
    }
    m_points->SetText(std::to_string(PointsOfFirst(m_loserHand.size())));
}

// --- the row

Routine Rummy51LoserCardView::StartBuildingMeld()
{
    for (size_t index = 0; index < m_loserHand.size(); ++index) {
        MoveCard(index);
        // The wait equals the move time, so the sound and the new total come as the card lands.
        // Ten cards take 3 s.
        co_await Seconds(cardTime);
        Sounds().playLoserCard();
        // Penalties of 4 and 7 show 4 and then 11 here, while the rising texts read +4 and +7.
        m_points->SetText(std::to_string(PointsOfFirst(index + 1)));
        motion::PunchScale(m_points, 0.25F, 0.25);
        AnimatePointText(Rummy51Melds::GetPenalty(m_loserHand[index]->cardModel), PlaceOf(index));
    }
}

void Rummy51LoserCardView::MoveCard(size_t index)
{
    Sounds().playDeadwoodPickAndPut();
    const Ref card = m_loserHand[index]->Object();
    motion::StopAllOf(card.Get());
    motion::Move(card, PlaceOf(index), cardTime).Ease(Ease::OutSine);
    motion::Rotate(card, 0, cardTime).Ease(Ease::OutSine);
    motion::Scale(card, 1, cardTime).Ease(Ease::OutSine);
    if (!m_loserHand[index]->IsFaceUp())
        m_loserHand[index]->TurnOver(true, cardTime);
}

void Rummy51LoserCardView::AnimatePointText(int value, Vector3 place)
{
    const Ref object = m_pointsFlyingText->Make(m_flyingText);
    object->Need<ui::LabelBase>("Text")->SetText(Format("+{0}", value));
    // It stays below the card's index.
    object->SetLocalPosition(place + Vector3(-spaceBetweenCards / 2, -84));
    // A quarter of a card to the left is the middle of the half that the next card does not cover.
    // The text rises 70 units.
    motion::Move(object, place + Vector3(-spaceBetweenCards / 2, -14), flyingTextTime)
        .Ease(Ease::OutSine)
        .Then([object] { object->Destroy(); });
}

Vector3 Rummy51LoserCardView::PlaceOf(size_t index) const
{
    // Places are measured from the frame's centre, so the frame's width must be set before any
    // card is placed.
    return {-m_frame->Width() / 2 + frameInset + cardWidth / 2 + spaceBetweenCards * float(index), 0};
}

int Rummy51LoserCardView::PointsOfFirst(size_t count) const
{
    int points = 0;
    for (size_t index = 0; index < count; ++index)
        points += Rummy51Melds::GetPenalty(m_loserHand[index]->cardModel);
    return points;
}

// --- the result

Routine Rummy51LoserCardView::ShowResult(bool playerLost)
{
    co_await Seconds(cardTime);
    // The plain total comes first; a bonus is added by a later call from outside.
    ShowPointsWithBonus(0);
    m_winner->SetText(playerLost ? OpponentsName() + " wins the round" : "You win the round");
    m_endAnimationPoints->SetMaterial(playerLost ? "raised" : "winner");
    m_endRoundAnimator->Object()->SetActive(true);
    m_endRoundAnimator->SetFlag("PlayerLost", playerLost);
    m_endRoundAnimator->SetTrigger(Models().GetTable()->isWonByHunt ? "Hunt" : "GoingOut");

    // The total travels from the row to the board.
    const Ref total = m_endAnimationPoints->Object();
    total->SetPosition(m_points->Object()->Position());
    co_await motion::Move(total, {}, cardTime).Ease(Ease::InOutSine);
    co_await Seconds(resultTime);
}

void Rummy51LoserCardView::ShowPointsWithBonus(int bonus)
{
    // The sum is made afresh on each call, so bonuses do not pile up: with 40 points, a bonus of
    // 25 shows +65, and a later one of 50 shows +90.
    m_endAnimationPoints->SetText(Format("+{0}", PointsOfFirst(m_loserHand.size()) + bonus));
}

}

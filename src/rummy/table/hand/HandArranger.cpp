#include "rummy/table/hand/HandArranger.h"

#include "rummy/match/MatchServices.h"
#include "rummy/rules/CardComparers.h"
#include "rummy/rules/OptimalMeldsCalculator.h"
#include "rummy/rules/RummyHandTools.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/gin/MeldManager.h"

namespace rummy {

namespace {

CardsList ReadHand()
{
    return TableViews::Hand()->GetCardsInHand(true);
}

CardsList CardsOf(const std::vector<Meld>& melds)
{
    CardsList cards;
    for (const Meld& meld : melds)
        cards += meld;
    return cards;
}

CardsList CardsOutside(CardsList hand, const std::vector<Meld>& melds)
{
    for (const Card card : CardsOf(melds))
        hand.Remove(card);
    return hand;
}

// Melds, then the other cards by rank. A full hand that melds completely keeps one card to discard.
CardsList Rummy51Order(const CardsList& hand, bool isFull)
{
    std::vector<Meld> melds = OptimalMeldsCalculator::GetOptimumMelds(hand).myOptimumMelds;
    CardsList leftovers = CardsOutside(hand, melds);
    if (leftovers.empty() && isFull) {
        const auto meld =
            std::ranges::find_if(melds, [](const Meld& each) { return each.size() > Meld::minMatchedSize; });
        if (meld != melds.end())
            leftovers = meld->RemoveCardsFromEnd(1);
    }
    OptimalMeldsCalculator::SortGinSuitRankLowToHigh(leftovers, false);
    OptimalMeldsCalculator::SortGinRankSuitLowToHigh(leftovers, false);
    CardsList order = CardsOf(melds);
    order += leftovers;
    return order;
}

std::function<void()> LockHandAndReport(const char* step)
{
    return [step] {
        TableViews::Hand()->LockHand();
        TableViews::Screen()->AnimationEventDone(step);
    };
}

}

REGISTER_COMPONENT(HandArranger)

CardsList HandArranger::OptimalOrder(const CardsList& hand, AceRankMeldMode aceRankMeldMode)
{
    const bool isDiscarding = int(hand.size()) == Game().rummyRules->HandSize() + 1;
    if (Game().currentGameType == GameType::Contract)
        return Rummy51Order(hand, isDiscarding);
    return RummyHandTools::ArrangeOptimalHand(hand, isDiscarding, aceRankMeldMode).ToCardsList();
}

// The model takes the order before the cards move, so that a move sent meanwhile carries it.
void HandArranger::ApplyOrder(const CardsList& hand, const CardsList& order, Action done, bool detectMelds)
{
    if (order != hand)
        Sounds().playBestSortCardsReorder();
    Game().UpdateCardsOrderInHand(order);
    TableViews::Hand()->SortHand(order, std::move(done), detectMelds);
}

void HandArranger::ArrangeOptimalHand(AceRankMeldMode aceRankMeldMode, Action arrangeDone)
{
    const CardsList hand = ReadHand();
    if (int(hand.size()) < Game().rummyRules->HandSize() && Game().currentGameType != GameType::Contract) {
        LogError("table and data no set correctly probably due to butched returning from background.\n"
                 "Emergency reconnect to refresh the table");
        return Reconnecting().ReconnectForRefresh(false);
    }
    if (const auto table = TableViews::Rummy51())
        table->StopDiscardHelpAnimation();
    ApplyOrder(hand, OptimalOrder(hand, aceRankMeldMode), std::move(arrangeDone), true);
}

void HandArranger::ArrangeOptimalHandAnimationEvent()
{
    TableViews::Hand()->UnlockHand(); // a locked hand would never report the end of its sort
    ArrangeOptimalHand(CurrentMeldMode(), LockHandAndReport("ArrangeOptimalHandAnimationEvent"));
}

void HandArranger::ArrangeHandForKnock(Action arrangeDone)
{
    const CardsList hand = ReadHand();
    CardsList order = hand;
    RummyHandTools::SortHandForKnock(order);
    if (order == hand)
        return arrangeDone();
    TableViews::Hand()->UnlockHand();
    ApplyOrder(hand, order, std::move(arrangeDone), false);
}

// The player's melds come first; everything that leaves the hand gathers on the right.
void HandArranger::ArrangeHandForLayoffs(Action arrangeDone)
{
    const EndGameData& data = TableViews::Animation()->meldManager->currGameEndGameData;
    const CardsList hand = ReadHand();
    CardsList rest = CardsOutside(hand, data.playerMelds);
    SortByRuns(rest, false);
    CardsList order = CardsOf(data.playerMelds);
    order += rest;
    TableViews::Hand()->UnlockHand();
    ApplyOrder(hand, order, std::move(arrangeDone), false);
}

void HandArranger::ArrangeHandForLayoffsAnimationEvent()
{
    ArrangeHandForLayoffs(LockHandAndReport("ArrangeHandForLayoffsAnimationEvent"));
}

bool HandArranger::IsOptimalHand()
{
    const CardsList hand = TableViews::Hand()->GetCardsInHand(false);
    return hand == OptimalOrder(hand, CurrentMeldMode());
}

void HandArranger::SortClientHand(Meld::MeldType meldType)
{
    if (TableViews::Hand()->HandArrangementAllowed())
        RummyHandTools::Sort(Game().GetPlayerHand(), meldType, false);
}

std::vector<CardsList> HandArranger::GetMelds()
{
    if (Game().currentGameType == GameType::Contract) {
        TableViews::Hand()->DetectMelds();
        const std::vector<Meld> melds = TableViews::Hand()->GetMeldList();
        return {melds.begin(), melds.end()};
    }
    const GinHand hand = GetMeldsInHand(TableViews::Hand()->GetCardsInHand(true), true);
    return {hand.melds.begin(), hand.melds.end()};
}

std::vector<CardsList> HandArranger::ReportMelds()
{
    const auto melds = GetMelds();
    TableViews::Hand()->UseMarkedCards(melds);
    return melds;
}

GinHand HandArranger::GetMeldsInHand(const CardsList& hand, bool updateModel)
{
    const bool isDiscarding = int(hand.size()) == Game().rummyRules->HandSize() + 1;
    const GinHand result = RummyHandTools::GetOptimalMeldsInGinHand(hand, isDiscarding);
    if (updateModel)
        Game().GetClientPlayer()->UpdateMelds(result.deadwood, result.melds);
    if (Game().currentGameType == GameType::Gin)
        OnHandSorted(result.deadwood);
    return result;
}

int HandArranger::GetMeldsInHand(const std::vector<Meld>& melds, int deadwood, bool updateModel)
{
    if (updateModel)
        Game().GetClientPlayer()->UpdateMelds(deadwood, melds);
    const int points = OptimalMeldsCalculator::CalcMeldsPoints(melds);
    OnHandSorted(points);
    return points;
}

std::pair<CardsList, Card> HandArranger::GetLeftOvers(const CardsList& hand, const std::vector<Meld>& melds)
{
    const int spare = int(hand.size()) - Game().rummyRules->HandSize();
    if (spare != 0 && spare != 1)
        throw ArgumentError(Format("Hand has illegal hand size of {0}", hand.size()));
    CardsList leftovers = CardsOutside(hand, melds);
    const Card discard = spare == 1 ? GetHighestValueCard(leftovers) : Card();
    leftovers.Remove(discard);
    return {leftovers, discard};
}

Card HandArranger::GetHighestValueCard(const CardsList& cards)
{
    const auto highest = std::ranges::max_element(cards, {}, [](Card card) {
        return RummyHandTools::GetCardValue(card.rank, AceRankMeldMode::AceLow);
    });
    return highest == cards.end() ? Card() : *highest;
}

AceRankMeldMode HandArranger::FindAceValue(const Meld& meld, int index)
{
    const bool followsKing = index > 0 && index + 1 == int(meld.size()) && meld[index - 1].rank == Card::King;
    return meld.type == Meld::SET || followsKing ? AceRankMeldMode::AceHigh : AceRankMeldMode::AceLow;
}

Card HandArranger::GetJokerValueInMeld(const CardsList& run, int index)
{
    return OptimalMeldsCalculator::FindJokerValue(run, index);
}

}
